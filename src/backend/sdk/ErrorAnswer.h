#pragma once

#include "backend/sdk/Failures.h"
#include "backend/sdk/HttpMessage.h"

/// What a refusal says, whatever its body is: the status counts even when nothing else can be read.
ErrorResponse ReadErrorAnswer(const HttpResponse& answer);
