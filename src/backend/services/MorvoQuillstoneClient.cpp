#include "backend/services/MorvoQuillstoneClient.h"

#include "backend/services/WirePaths.h"
#include "engine/core/Types.h"

using namespace Quillstone;

REGISTER_TYPE(Quillstone::DoActionResult)

namespace
{
constexpr auto badRequest = FailureKind::Of<BadRequestException>("BadRequest");
constexpr auto forbidden = FailureKind::Of<ForbiddenException>("Forbidden");
constexpr auto internalFailure = FailureKind::Of<InternalFailureException>("InternalFailure");
constexpr auto invalidInput = FailureKind::Of<InvalidInputException>("InvalidInput");
constexpr auto notFound = FailureKind::Of<NotFoundException>("NotFound");
constexpr auto sessionExpired = FailureKind::Of<SessionExpiredException>("SessionExpired");
constexpr auto unauthorized = FailureKind::Of<UnauthorizedException>("Unauthorized");

constexpr FailureKind ofDoActions[] = {badRequest, forbidden, internalFailure, invalidInput, notFound, unauthorized};
constexpr FailureKind ofAdminDoActions[] = {badRequest,   forbidden, internalFailure,
                                            invalidInput, notFound,  sessionExpired};
constexpr FailureKind ofUploadModule[] = {badRequest, internalFailure, invalidInput};

constexpr Operation<DoActionsRequest, DoActionsResponse> doActions{"DoActions", WirePaths::doActions, ofDoActions};
constexpr Operation<AdminDoActionsRequest, DoActionsResponse> adminDoActions{
    "AdminDoActions", WirePaths::adminDoActions, ofAdminDoActions};
constexpr Operation<UploadModuleRequest, UploadModuleResponse> uploadModule{"UploadModule", WirePaths::uploadModule,
                                                                            ofUploadModule};
}

MorvoQuillstoneClient::MorvoQuillstoneClient(const ClientConfig& config)
    : BackendClient(typeid(MorvoQuillstoneClient), config, "Morvo.Quillstone",
                    FailureKind::Of<MorvoQuillstoneException>())
{
}

MorvoQuillstoneClient::MorvoQuillstoneClient(std::string serverVersion, std::string appId)
    : MorvoQuillstoneClient(WithServer(MorvoQuillstoneConfig(), std::move(serverVersion), std::move(appId)))
{
}

DoActionsResponse MorvoQuillstoneClient::DoActions(const DoActionsRequest& request, std::stop_token stop) const
{
    return Invoke(doActions, request, stop);
}

Task<DoActionsResponse> MorvoQuillstoneClient::DoActionsAsync(DoActionsRequest request, std::stop_token stop) const
{
    return InvokeAsync(*this, doActions, std::move(request), stop);
}

AdminDoActionsResponse MorvoQuillstoneClient::AdminDoActions(const AdminDoActionsRequest& request,
                                                             std::stop_token stop) const
{
    return Invoke(adminDoActions, request, stop);
}

Task<AdminDoActionsResponse> MorvoQuillstoneClient::AdminDoActionsAsync(AdminDoActionsRequest request,
                                                                        std::stop_token stop) const
{
    return InvokeAsync(*this, adminDoActions, std::move(request), stop);
}

UploadModuleResponse MorvoQuillstoneClient::UploadModule(const UploadModuleRequest& request, std::stop_token stop) const
{
    return Invoke(uploadModule, request, stop);
}

Task<UploadModuleResponse> MorvoQuillstoneClient::UploadModuleAsync(UploadModuleRequest request,
                                                                    std::stop_token stop) const
{
    return InvokeAsync(*this, uploadModule, std::move(request), stop);
}
