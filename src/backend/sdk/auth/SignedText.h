#pragma once

#include "backend/sdk/runtime/RequestMetrics.h"

namespace Morvo
{
class DefaultRequest;
struct Uri;

/// Notes in the metrics what a signature covers, with the request's tokens blanked: metrics go into the log.
void RecordSignedText(RequestMetrics& metrics, Metric metric, std::string text, const DefaultRequest& request);

/// Throws when no handler has given the request one yet.
const Uri& EndpointToSign(const DefaultRequest& request);
}
