#include "backend/sdk/runtime/HttpConnection.h"

#include "backend/sdk/runtime/WireHeaders.h"
#include "backend/sdk/util/http/Uri.h"
#include "backend/sdk/util/text/Text.h"

#include <algorithm>

namespace Morvo
{
namespace
{
constexpr int mostHeaderLines = 500;

bool IsLocalHost(const std::string& host)
{
    const bool isNumeric = host.find_first_not_of("0123456789.") == host.npos;
    return host == "[::1]" || (isNumeric && host.starts_with("127.")) || host.find_first_of(".:") == host.npos;
}
}

HttpConnection::Moment HttpConnection::After(Moment start, std::chrono::milliseconds timeout)
{
    return timeout <= timeout.zero() ? start.max() : start + timeout;
}

HttpConnection::HttpConnection()
{
    [[maybe_unused]] static const CURLcode once = curl_global_init(CURL_GLOBAL_DEFAULT);
    _handle = curl_easy_init();
    _loop = curl_multi_init();
    if (!_handle || !_loop)
        throw HttpRequestException("There is no memory for a connection");
}

HttpConnection::~HttpConnection()
{
    curl_easy_cleanup(_handle);
    curl_multi_cleanup(_loop);
}

template<class Option>
void HttpConnection::Set(CURLoption option, Option value)
{
    if (const CURLcode result = curl_easy_setopt(_handle, option, value); result != CURLE_OK)
        throw HttpRequestException(curl_easy_strerror(result));
}

HttpResponse HttpConnection::Begin(const HttpRequest& request, Moment deadline, std::stop_token stop)
{
    _exchange.stop = std::move(stop);
    _exchange.deadline = deadline;
    _exchange.readWriteTimeout = request.readWriteTimeout;

    Set(CURLOPT_URL, request.url.c_str());
    Set(CURLOPT_PROTOCOLS_STR, "http,https");
    Set(CURLOPT_NOSIGNAL, 1L);
    Set(CURLOPT_QUICK_EXIT, 1L); // who asks a silent name server is left behind, not waited for
    Set(CURLOPT_PATH_AS_IS, 1L); // a ".." in a key is part of the key, not a way to another resource
    Set(CURLOPT_ERRORBUFFER, _exchange.reason);
    Set(CURLOPT_HEADERFUNCTION, &TakeHeader);
    Set(CURLOPT_HEADERDATA, this);
    Set(CURLOPT_WRITEFUNCTION, &TakeBody);
    Set(CURLOPT_WRITEDATA, this);
    SetBody(request);
    SetHeaders(request);
    SetProxy(request);

    curl_multi_add_handle(_loop, _handle);
    RunUntil([this] { return _exchange.hasHeaders; });
    return _exchange.answer;
}

std::size_t HttpConnection::Read(std::span<char> buffer)
{
    if (_exchange.handedOut == _exchange.received.size())
    {
        _exchange.received.clear();
        _exchange.handedOut = 0;
        RunUntil([this] { return !_exchange.received.empty(); });
    }
    const std::size_t count = _exchange.received.copy(buffer.data(), buffer.size(), _exchange.handedOut);
    _exchange.handedOut += count;
    return count;
}

void HttpConnection::Interrupt()
{
    _isInterrupted = true;
    curl_multi_wakeup(_loop);
}

void HttpConnection::End()
{
    _isInterrupted = false;
    curl_multi_remove_handle(_loop, _handle);
    curl_easy_reset(_handle);
    _exchange = Exchange();
}

void HttpConnection::SetBody(const HttpRequest& request)
{
    if (request.method == "HEAD")
        return Set(CURLOPT_NOBODY, 1L);
    if (request.method == "GET")
        return;
    Set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
    if (!request.bodyStream)
    {
        Set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
        return Set(CURLOPT_COPYPOSTFIELDS, request.body.c_str());
    }
    _exchange.upload = request.bodyStream;
    _exchange.uploadStart = request.bodyStream->CanSeek() ? request.bodyStream->Position() : 0;
    Set(CURLOPT_POST, 1L);
    Set(CURLOPT_POSTFIELDSIZE_LARGE,
        TryParseNumber<curl_off_t>(request.headers.Get(WireHeaders::contentLength)).value_or(-1));
    Set(CURLOPT_READFUNCTION, &GiveBody);
    Set(CURLOPT_READDATA, this);
    Set(CURLOPT_SEEKFUNCTION, &RewindBody);
    Set(CURLOPT_SEEKDATA, this);
}

void HttpConnection::SetHeaders(const HttpRequest& request)
{
    // For curl "name:" takes away a header of its own, and "name;" is one without a value.
    curl_slist* lines = curl_slist_append(nullptr, request.expect100Continue ? "Expect: 100-continue" : "Expect:");
    if (!request.headers.Contains(WireHeaders::contentType))
        lines = curl_slist_append(lines, "Content-Type:");
    for (const auto& [name, value] : request.headers)
        if (!EqualsIgnoringCase(name, WireHeaders::contentLength))
            lines = curl_slist_append(lines, (value.empty() ? name + ";" : name + ": " + value).c_str());
    _exchange.headerLines.reset(lines, curl_slist_free_all);
    Set(CURLOPT_HTTPHEADER, lines);
}

void HttpConnection::SetProxy(const HttpRequest& request)
{
    Set(CURLOPT_SUPPRESS_CONNECT_HEADERS, 1L);
    const ProxyConfig& proxy = request.proxy;
    if (proxy.host.empty())
        return Set(CURLOPT_PROXY, request.usesSystemProxy ? nullptr : "");
    const auto uri = Uri::TryParse(request.url);
    Set(CURLOPT_PROXY, proxy.host.c_str());
    Set(CURLOPT_PROXYPORT, long(proxy.port));
    Set(CURLOPT_NOPROXY,
        proxy.bypassOnLocal && uri && IsLocalHost(uri->host) ? "*" : Join(proxy.bypassList, ",").c_str());
    if (!proxy.username.empty() || !proxy.password.empty())
    {
        Set(CURLOPT_PROXYUSERNAME, proxy.username.c_str());
        Set(CURLOPT_PROXYPASSWORD, proxy.password.c_str());
    }
}

void HttpConnection::RunUntil(const std::function<bool()>& isEnough)
{
    using namespace std::chrono;
    const std::stop_callback wake(_exchange.stop, [this] { curl_multi_wakeup(_loop); });
    _exchange.lastMove = steady_clock::now();
    while (!_exchange.isOver)
    {
        if (_exchange.stop.stop_requested() || _isInterrupted)
            throw OperationCanceledException();
        const Moment end = std::min(_exchange.deadline, After(_exchange.lastMove, _exchange.readWriteTimeout));
        if (steady_clock::now() >= end)
            throw HttpRequestException("The server took too long");
        int running = 0;
        curl_multi_perform(_loop, &running);
        if (isEnough())
            return;
        if (!running)
            return Conclude();
        const auto left = ceil<milliseconds>(end - steady_clock::now()).count();
        curl_multi_poll(_loop, nullptr, 0, int(std::clamp<std::int64_t>(left, 0, 1000)), nullptr);
    }
}

void HttpConnection::Conclude()
{
    if (_exchange.uploadFailure)
        std::rethrow_exception(_exchange.uploadFailure);
    int left = 0;
    const CURLMsg* end = curl_multi_info_read(_loop, &left);
    if (const CURLcode result = end ? end->data.result : CURLE_RECV_ERROR; result != CURLE_OK)
        throw HttpRequestException(*_exchange.reason ? _exchange.reason : curl_easy_strerror(result));
    if (!_exchange.hasHeaders)
        throw HttpRequestException("The answer ended within its headers");
    _exchange.isOver = true;
}

std::size_t HttpConnection::GiveBody(char* bytes, std::size_t, std::size_t size, void* self)
{
    Exchange& exchange = static_cast<HttpConnection*>(self)->_exchange;
    try
    {
        const std::size_t count = exchange.upload->Read({bytes, size});
        exchange.lastMove = std::chrono::steady_clock::now();
        return count;
    }
    catch (...)
    {
        exchange.uploadFailure = std::current_exception();
        return CURL_READFUNC_ABORT;
    }
}

int HttpConnection::RewindBody(void* self, curl_off_t offset, int)
{
    Exchange& exchange = static_cast<HttpConnection*>(self)->_exchange;
    try
    {
        exchange.upload->Seek(exchange.uploadStart + offset);
        return CURL_SEEKFUNC_OK;
    }
    catch (...)
    {
        return CURL_SEEKFUNC_FAIL;
    }
}

std::size_t HttpConnection::TakeHeader(char* text, std::size_t, std::size_t size, void* self)
{
    auto& connection = *static_cast<HttpConnection*>(self);
    Exchange& exchange = connection._exchange;
    HttpHeaders& headers = exchange.answer.headers;
    exchange.lastMove = std::chrono::steady_clock::now();
    const std::string_view line = Trim({text, size});
    if (line.starts_with("HTTP/"))
        headers = {}; // an interim answer came before this one
    else if (const auto colon = line.find(':'); colon != line.npos)
        headers.Add(line.substr(0, colon), std::string(Trim(line.substr(colon + 1))));
    else if (line.empty())
    {
        long status = 0;
        curl_easy_getinfo(connection._handle, CURLINFO_RESPONSE_CODE, &status);
        exchange.answer.status = int(status);
        exchange.hasHeaders = status >= 200;
    }
    return ++exchange.headerLinesTaken <= mostHeaderLines ? size : 0;
}

std::size_t HttpConnection::TakeBody(char* bytes, std::size_t, std::size_t size, void* self)
{
    Exchange& exchange = static_cast<HttpConnection*>(self)->_exchange;
    exchange.lastMove = std::chrono::steady_clock::now();
    exchange.received.append(bytes, size);
    return size;
}
}
