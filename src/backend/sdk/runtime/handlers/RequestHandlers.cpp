/*
 * Builds the wire request in the context, finds the keys, signs the request and adds the label,
 * each in a handler that does its part and then calls the next one. Marshaller has to run before
 * Signer and LabelConfigHandler, since both use context.request without a check.
 * CredentialsRetriever has to run before Signer, which passes the request on unsigned when it
 * finds no keys in the context.
 */
#include "backend/sdk/runtime/handlers/RequestHandlers.h"

#include "backend/sdk/auth/AbstractMorvoSigner.h"
#include "backend/sdk/runtime/MorvoServiceClient.h"
#include "backend/sdk/runtime/WireHeaders.h"

namespace Morvo
{
namespace
{
void AddSecurityToken(DefaultRequest& request, ClientProtocol protocol, const std::string& token)
{
    if (protocol == ClientProtocol::QueryStringProtocol)
        request.parameters.Add("SecurityToken", token);
    else if (protocol == ClientProtocol::RestProtocol)
        request.headers.Set(WireHeaders::securityToken, token);
    else
        throw InvalidDataException("Cannot determine protocol");
}

void SignRequest(ExecutionContext& context, const ImmutableCredentials& keys)
{
    const auto timing = context.metrics.StartEvent(Metric::RequestSigningTime);
    // Held in a variable of its own because `signer` may refer to it until Sign returns.
    const auto ownSigner = context.originalRequest.CreateSigner();
    const AbstractMorvoSigner& signer = ownSigner ? *ownSigner : context.client.Signer();
    // The token has to be in the request before Sign runs, or the signature could not cover it.
    // The signer's protocol decides whether it travels as a parameter or as a header.
    if (keys.UseToken())
        AddSecurityToken(*context.request, signer.Protocol(), keys.Token());
    signer.Sign(*context.request, context.clientConfig, context.metrics, keys.AccessKey(), keys.SecretKey());
}
}

void Marshaller::InvokeSync(ExecutionContext& context)
{
    // emplace destroys any request the context held before, so references to an older one must not
    // be kept across this call.
    DefaultRequest& request = context.request.emplace(context.options.requestMarshaller(context.originalRequest));
    request.authenticationRegion = context.clientConfig.authenticationRegion;

    request.headers.Set(WireHeaders::userAgent, fmt::format("{} {}{}", context.clientConfig.userAgent,
                                                            context.isAsync ? "ClientAsync" : "ClientSync",
                                                            context.originalRequest.userAgentAddition));
    // A content type set by the operation's marshaller is kept; this is only the default for
    // requests that may have a body.
    if (request.MayContainRequestBody() && !request.headers.Contains(WireHeaders::contentType))
        request.headers.Set(WireHeaders::contentType, request.useQueryString
                                                          ? "application/x-mrv-json-1.0"
                                                          : "application/x-www-form-urlencoded; charset=utf-8");
    InvokeInner(context);
}

void CredentialsRetriever::InvokeSync(ExecutionContext& context)
{
    // With null or anonymous credentials immutableCredentials stays as it was.
    if (_credentials && !dynamic_cast<AnonymousMorvoCredentials*>(_credentials.get()))
    {
        const auto timing = context.metrics.StartEvent(Metric::CredentialsRequestTime);
        context.immutableCredentials = _credentials->GetCredentials();
    }
    InvokeInner(context);
}

void Signer::InvokeSync(ExecutionContext& context)
{
    // A retry finds isSigned still true and sends the same signature again, unless resignRetries
    // is set or RetryPolicy::IsClockskew has cleared the flag after correcting the clock.
    if (context.immutableCredentials && (!context.isSigned || context.clientConfig.resignRetries))
    {
        SignRequest(context, *context.immutableCredentials);
        context.isSigned = true;
    }
    InvokeInner(context);
}

void LabelConfigHandler::InvokeSync(ExecutionContext& context)
{
    // Read anew on each pass, so a changed label takes effect without a new client.
    if (const std::string label = MorvoConfigs::Snapshot()->labelConfig; !label.empty())
        context.request->headers.Set(WireHeaders::label, label);
    InvokeInner(context);
}
}
