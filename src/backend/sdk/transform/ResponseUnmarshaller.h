#pragma once

#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/runtime/MorvoWebServiceResponse.h"
#include "backend/sdk/transform/JsonUnmarshallerContext.h"

namespace Morvo
{
/// Turns an operation's answers into its response or its failure. One serves many calls at once.
class ResponseUnmarshaller
{
public:
    virtual ~ResponseUnmarshaller() = default;

    std::unique_ptr<UnmarshallerContext> CreateContext(const std::shared_ptr<const WebResponseData>& response,
                                                       bool readEntireResponse, bool isException) const;

    /// With the answer's length and status.
    std::shared_ptr<MorvoWebServiceResponse> UnmarshallResponse(UnmarshallerContext& context) const;

    /// Gives a MorvoServiceException.
    virtual std::exception_ptr UnmarshallException(UnmarshallerContext& context, std::exception_ptr innerException,
                                                   int statusCode) const;

    /// Whether the response takes the body as a stream, which is still arriving when the call returns.
    virtual bool HasStreamingProperty() const { return false; }

protected:
    virtual std::shared_ptr<MorvoWebServiceResponse> Unmarshall(UnmarshallerContext& context) const = 0;
    virtual std::unique_ptr<UnmarshallerContext>
    ConstructUnmarshallerContext(const std::shared_ptr<const WebResponseData>& response, bool maintainResponseBody,
                                 bool isException) const = 0;
    virtual bool ShouldReadEntireResponse(const WebResponseData&, bool readEntireResponse) const
    {
        return readEntireResponse;
    }
};

/// The base of the readers of a service that speaks JSON.
class JsonResponseUnmarshaller : public ResponseUnmarshaller
{
public:
    std::exception_ptr UnmarshallException(UnmarshallerContext& context, std::exception_ptr innerException,
                                           int statusCode) const final;

protected:
    /// Whatever it throws becomes a MorvoUnmarshallingException that says where.
    virtual std::shared_ptr<MorvoWebServiceResponse> UnmarshallJson(JsonUnmarshallerContext& context) const = 0;
    /// The service's own kind of failure for a refusal. The context has been read; its ResponseBody is whole.
    virtual std::exception_ptr FailureOf(const ErrorResponse& error, JsonUnmarshallerContext& context) const;

private:
    std::shared_ptr<MorvoWebServiceResponse> Unmarshall(UnmarshallerContext& context) const final;
    std::unique_ptr<UnmarshallerContext>
    ConstructUnmarshallerContext(const std::shared_ptr<const WebResponseData>& response, bool maintainResponseBody,
                                 bool isException) const final;
    bool ShouldReadEntireResponse(const WebResponseData& response, bool readEntireResponse) const override;
};
}
