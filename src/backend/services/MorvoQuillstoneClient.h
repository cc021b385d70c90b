#pragma once

#include "backend/services/BackendClient.h"
#include "engine/core/OrderedMap.h"

/// The client of the game-state service. Requests and answers are named member by member as on the wire.
namespace Quillstone
{
struct DoActionsRequest
{
    std::optional<std::string> action;
    std::optional<std::string> creationTimestamp;
    std::optional<std::string> deduplicationId;
    std::vector<std::string> inputs; // each one is a JSON text of its own
    std::optional<std::string> version;

    DESCRIBE(DoActionsRequest, (), (action, creationTimestamp, deduplicationId, inputs, version))
};

struct AdminDoActionsRequest
{
    std::optional<std::string> action;
    std::optional<std::string> creationTimestamp;
    std::optional<std::string> deduplicationId;
    std::vector<std::string> inputs;
    std::optional<std::string> uid;
    std::optional<std::string> version;

    DESCRIBE(AdminDoActionsRequest, (), (action, creationTimestamp, deduplicationId, inputs, uid, version))
};

struct DoActionResult
{
    std::optional<std::string> result;
    std::optional<std::string> seed;

    DESCRIBE(DoActionResult, (), (result, seed))
};

struct DoActionsResponse : MorvoWebServiceResponse
{
    std::vector<std::optional<DoActionResult>> results;

    DESCRIBE(DoActionsResponse, (), (results))
};

using AdminDoActionsResponse = DoActionsResponse;

struct UploadModuleRequest
{
    std::optional<std::string> content;
    OrderedMap<std::string, std::string> tags;

    DESCRIBE(UploadModuleRequest, (), (content, tags))
};

struct UploadModuleResponse : MorvoWebServiceResponse
{
    std::optional<std::string> version;

    DESCRIBE(UploadModuleResponse, (), (version))
};

/// Every failure that the game-state service reports; the kinds below are those that it names.
struct MorvoQuillstoneException : MorvoServiceException
{
    using MorvoServiceException::MorvoServiceException;
};
struct BadRequestException : MorvoQuillstoneException
{
    using MorvoQuillstoneException::MorvoQuillstoneException;
};
struct ForbiddenException : MorvoQuillstoneException
{
    using MorvoQuillstoneException::MorvoQuillstoneException;
};
struct InternalFailureException : MorvoQuillstoneException
{
    using MorvoQuillstoneException::MorvoQuillstoneException;
};
struct InvalidInputException : MorvoQuillstoneException
{
    using MorvoQuillstoneException::MorvoQuillstoneException;
};
struct NotFoundException : MorvoQuillstoneException
{
    using MorvoQuillstoneException::MorvoQuillstoneException;
};
struct SessionExpiredException : MorvoQuillstoneException
{
    using MorvoQuillstoneException::MorvoQuillstoneException;
};
struct UnauthorizedException : MorvoQuillstoneException
{
    using MorvoQuillstoneException::MorvoQuillstoneException;
};

struct MorvoQuillstoneConfig : ClientConfig
{
    MorvoQuillstoneConfig() : ClientConfig("quillstone", "2021-01-15", "1.0.5.0") {}
};

/// Speaks for the player who was logged in when it was made. Any thread may use it.
class MorvoQuillstoneClient : public BackendClient
{
public:
    explicit MorvoQuillstoneClient(const ClientConfig& config = MorvoQuillstoneConfig());
    MorvoQuillstoneClient(std::string serverVersion, std::string appId);

    DoActionsResponse DoActions(const DoActionsRequest& request, std::stop_token stop = {}) const;
    AdminDoActionsResponse AdminDoActions(const AdminDoActionsRequest& request, std::stop_token stop = {}) const;
    UploadModuleResponse UploadModule(const UploadModuleRequest& request, std::stop_token stop = {}) const;

    Task<DoActionsResponse> DoActionsAsync(DoActionsRequest request, std::stop_token stop = {}) const;
    Task<AdminDoActionsResponse> AdminDoActionsAsync(AdminDoActionsRequest request, std::stop_token stop = {}) const;
    Task<UploadModuleResponse> UploadModuleAsync(UploadModuleRequest request, std::stop_token stop = {}) const;
};
}
