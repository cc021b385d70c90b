#include "backend/sdk/transform/ResponseUnmarshaller.h"

#include "backend/sdk/runtime/WireHeaders.h"
#include "backend/sdk/transform/JsonErrorResponseUnmarshaller.h"

namespace Morvo
{
namespace
{
JsonUnmarshallerContext& AsJson(UnmarshallerContext& context)
{
    auto* json = dynamic_cast<JsonUnmarshallerContext*>(&context);
    if (!json)
        throw InvalidOperationException("Unsupported UnmarshallerContext");
    return *json;
}
}

std::unique_ptr<UnmarshallerContext>
ResponseUnmarshaller::CreateContext(const std::shared_ptr<const WebResponseData>& response, bool readEntireResponse,
                                    bool isException) const
{
    if (!response)
        throw MorvoServiceException("The Web Response for a successful request is null!");
    return ConstructUnmarshallerContext(response, ShouldReadEntireResponse(*response, readEntireResponse), isException);
}

std::shared_ptr<MorvoWebServiceResponse> ResponseUnmarshaller::UnmarshallResponse(UnmarshallerContext& context) const
{
    const auto response = Unmarshall(context);
    if (context.responseData)
    {
        response->contentLength = context.responseData->ContentLength();
        response->httpStatusCode = context.responseData->statusCode;
    }
    return response;
}

std::exception_ptr ResponseUnmarshaller::UnmarshallException(UnmarshallerContext&, std::exception_ptr, int) const
{
    throw NotImplementedException("The operation can't read a refusal");
}

std::shared_ptr<MorvoWebServiceResponse> JsonResponseUnmarshaller::Unmarshall(UnmarshallerContext& context) const
{
    JsonUnmarshallerContext& json = AsJson(context);
    const std::string requestId = json.Header(WireHeaders::requestId);
    const auto where = [&]() -> UnreadableAnswer
    {
        return {.requestId = requestId,
                .lastKnownLocation = json.CurrentPath(),
                .statusCode = json.responseData ? json.responseData->statusCode : 0};
    };
    try
    {
        const auto response = UnmarshallJson(json);
        // A reader that has found all it wants must not take half an answer for a whole one.
        while (json.IsParsed() && json.Read())
            ;
        response->responseMetadata.requestId = requestId;
        return response;
    }
    catch (const MorvoDateTimeUnmarshallingException& failure)
    {
        throw MorvoDateTimeUnmarshallingException(where(), failure.invalidDateTimeToken, failure.innerException);
    }
    catch (const std::exception& failure)
    {
        if (IsOfTheLine(failure))
            throw;
        throw MorvoUnmarshallingException(where(), std::current_exception());
    }
}

std::exception_ptr JsonResponseUnmarshaller::UnmarshallException(UnmarshallerContext& context,
                                                                 std::exception_ptr innerException,
                                                                 int statusCode) const
{
    JsonUnmarshallerContext& json = AsJson(context);
    ErrorResponse error = JsonErrorResponseUnmarshaller::Unmarshall(json);
    error.innerException = std::move(innerException);
    error.statusCode = statusCode;
    if (const std::string requestId = json.Header(WireHeaders::requestId); !requestId.empty())
        error.requestId = requestId;
    return FailureOf(error, json);
}

std::exception_ptr JsonResponseUnmarshaller::FailureOf(const ErrorResponse& error, JsonUnmarshallerContext&) const
{
    return std::make_exception_ptr(MorvoServiceException(error));
}

std::unique_ptr<UnmarshallerContext>
JsonResponseUnmarshaller::ConstructUnmarshallerContext(const std::shared_ptr<const WebResponseData>& response,
                                                       bool maintainResponseBody, bool isException) const
{
    return std::make_unique<JsonUnmarshallerContext>(response->OpenResponse(), maintainResponseBody, response,
                                                     isException);
}

bool JsonResponseUnmarshaller::ShouldReadEntireResponse(const WebResponseData& response, bool readEntireResponse) const
{
    return readEntireResponse && response.ContentType() != "application/octet-stream";
}
}
