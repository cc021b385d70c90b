#pragma once

#include "backend/sdk/runtime/HttpMessage.h"

#include <atomic>
#include <curl/curl.h>

namespace Morvo
{
/// One line to a server, for one exchange at a time. As a stream it is the body of the current answer.
class HttpConnection : public Stream
{
public:
    using Moment = std::chrono::steady_clock::time_point;
    /// Never, for a time-out that isn't positive.
    static Moment After(Moment start, std::chrono::milliseconds timeout);

    HttpConnection();
    ~HttpConnection() override;
    HttpConnection(const HttpConnection&) = delete;

    /// Sends the request and waits for the answer's status and headers.
    HttpResponse Begin(const HttpRequest& request, Moment deadline, std::stop_token stop);
    std::size_t Read(std::span<char> buffer) override;
    void Interrupt() override;
    /// The rest of the body may take as long as it likes.
    void DropDeadline() { _exchange.deadline = Moment::max(); }
    /// The line stays open when the exchange was whole.
    void End();

private:
    struct Exchange
    {
        std::stop_token stop;
        Moment deadline;
        Moment lastMove;
        std::chrono::milliseconds readWriteTimeout{};

        std::shared_ptr<curl_slist> headerLines;
        std::shared_ptr<Stream> upload;
        std::int64_t uploadStart = 0;
        std::exception_ptr uploadFailure;

        HttpResponse answer;
        int headerLinesTaken = 0;
        bool hasHeaders = false;
        std::string received;
        std::size_t handedOut = 0;
        bool isOver = false;
        char reason[CURL_ERROR_SIZE] = "";
    };

    template<class Option>
    void Set(CURLoption option, Option value);
    void SetBody(const HttpRequest& request);
    void SetHeaders(const HttpRequest& request);
    void SetProxy(const HttpRequest& request);
    void RunUntil(const std::function<bool()>& isEnough);
    void Conclude();

    static std::size_t GiveBody(char* bytes, std::size_t, std::size_t size, void* self);
    static int RewindBody(void* self, curl_off_t offset, int);
    static std::size_t TakeHeader(char* text, std::size_t, std::size_t size, void* self);
    static std::size_t TakeBody(char* bytes, std::size_t, std::size_t size, void* self);

    CURL* _handle;
    CURLM* _loop;
    Exchange _exchange;
    std::atomic<bool> _isInterrupted = false;
};
}
