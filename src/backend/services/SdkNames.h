#pragma once

#include "backend/sdk/runtime/ClientConfig.h"
#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/runtime/MorvoWebServiceResponse.h"

// The few names of the SDK that the game's services use everywhere.
using Morvo::ClientConfig;
using Morvo::FailureName;
using Morvo::HttpRequest;
using Morvo::HttpRequestException;
using Morvo::HttpResponse;
using Morvo::HttpStatusName;
using Morvo::MorvoClientException;
using Morvo::MorvoConfigs;
using Morvo::MorvoServiceException;
using Morvo::MorvoUnmarshallingException;
using Morvo::MorvoWebServiceResponse;
using Morvo::RequestRetryMode;
