#pragma once

#include "backend/sdk/runtime/DefaultRequest.h"
#include "backend/sdk/transform/JsonWriter.h"

namespace Morvo
{
/// What the marshaller of a payload writes to.
struct JsonMarshallerContext
{
    DefaultRequest& request;
    JsonWriter& writer;
};
}
