/*
 * Gives each header name one spelling, shared by the code that writes requests and the code that
 * reads answers. A changed constant changes what goes over the wire, so the other side must know
 * the new name too.
 */
#pragma once

/// The names of the HTTP headers that mean something between a client and the backend.
namespace Morvo::WireHeaders
{
inline constexpr char application[] = "X-App";
inline constexpr char userId[] = "X-Uid";
inline constexpr char token[] = "X-Token";
inline constexpr char securityToken[] = "x-mrv-security-token";
inline constexpr char label[] = "x-config-label";
inline constexpr char apiVersion[] = "x-mrv-api-version";

inline constexpr char requestId[] = "x-mrvn-RequestId";
inline constexpr char errorType[] = "x-mrvn-ErrorType";
inline constexpr char errorMessage[] = "x-mrvn-error-message";
inline constexpr char crc32[] = "x-mrv-crc32";

inline constexpr char acceptEncoding[] = "Accept-Encoding";
inline constexpr char contentEncoding[] = "Content-Encoding";
inline constexpr char contentLength[] = "Content-Length";
inline constexpr char contentType[] = "Content-Type";
inline constexpr char date[] = "Date";
inline constexpr char location[] = "Location";
// With "chunked" as its value, HttpHandler sends no Content-Length.
inline constexpr char transferEncoding[] = "Transfer-Encoding";
inline constexpr char userAgent[] = "User-Agent";
}
