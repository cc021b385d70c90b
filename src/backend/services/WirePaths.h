/*
 * Holds the request paths of backend operations as inline constants, so that files including it
 * share one copy of each. MorvoUserIDClient.cpp pairs the /userid ones with operation names and
 * record types.
 */
#pragma once

/// Where on the backend each operation is found.
namespace WirePaths
{
inline constexpr char doActions[] = "/quillstone/doActions";
inline constexpr char adminDoActions[] = "/quillstone/adminDoActions";
inline constexpr char uploadModule[] = "/quillstone/uploadModule";

inline constexpr char login[] = "/userid/login";
inline constexpr char logout[] = "/userid/logout";
// The last part of this path is getLogin, although the operation that uses it is called
// CheckLoginType.
inline constexpr char checkLoginType[] = "/userid/getLogin";
inline constexpr char getSupportCode[] = "/userid/supportCode/get";
inline constexpr char changePassword[] = "/userid/email/password/change";
inline constexpr char requestLinkEmail[] = "/userid/email/link/start";
inline constexpr char resetPasswordRequest[] = "/userid/email/password/reset/request";
inline constexpr char linkFacebookAccount[] = "/userid/facebook/link";
}
