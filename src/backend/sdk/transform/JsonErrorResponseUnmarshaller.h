#pragma once

#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/transform/JsonUnmarshallerContext.h"

namespace Morvo
{
struct JsonErrorResponseUnmarshaller
{
    /// What a refusal says, whatever its body is: JSON, XML, a gateway's page or half of one. The context must be one
    /// for a refusal. Status and inner failure are the caller's to fill in.
    static ErrorResponse Unmarshall(JsonUnmarshallerContext& context);
};
}
