/*
 * Sends HTTP requests through libcurl and keeps connections for reuse. SendOverNetwork takes an
 * idle Connection or makes one; Send sets its handle up afresh and drives it through a multi
 * handle, so that a stop request can interrupt the wait, while callbacks collect headers and body
 * straight into the answer. A Connection serves one request at a time and goes back to the pool
 * only after success. A failed transfer reaches the caller as HttpRequestException, a stop as
 * TaskCancelled.
 */
#include "backend/sdk/HttpMessage.h"
#include "engine/core/Task.h"

#include <curl/curl.h>
#include <functional>
#include <memory>
#include <mutex>

namespace
{
// 64 MiB, or 67,108,864 bytes, of body; TakeBody breaks off the transfer rather than exceed it.
constexpr std::size_t largestAnswer = 64u << 20;

/// One line to a server at a time; it stays open for the next request.
class Connection
{
public:
    Connection() : _request(curl_easy_init()), _loop(curl_multi_init())
    {
        if (!_request || !_loop)
            throw HttpRequestException("There is no memory for a connection");
    }
    ~Connection()
    {
        curl_easy_cleanup(_request);
        curl_multi_cleanup(_loop);
    }
    Connection(const Connection&) = delete;

    HttpResponse Send(const HttpRequest& request, std::stop_token stop)
    {
        HttpResponse answer;
        // Must outlive Run, because curl keeps a pointer to the list and doesn't copy it.
        const HeaderList headers(request.headers);
        // Forgets the options of the previous request but not the open line. Whatever a request
        // needs must therefore be set again below.
        curl_easy_reset(_request);
        Describe(request);
        Set(CURLOPT_HTTPHEADER, headers.list);
        Set(CURLOPT_HEADERFUNCTION, &TakeHeader);
        Set(CURLOPT_HEADERDATA, &answer);
        Set(CURLOPT_WRITEFUNCTION, &TakeBody);
        Set(CURLOPT_WRITEDATA, &answer);
        // Starts empty, so that a failure for which curl writes no text falls back to
        // curl_easy_strerror.
        char reason[CURL_ERROR_SIZE] = "";
        Set(CURLOPT_ERRORBUFFER, reason);

        if (const CURLcode result = Run(stop); result != CURLE_OK)
            throw HttpRequestException(*reason ? reason : curl_easy_strerror(result));
        // curl writes a long for this query, so the variable can't be an int; the value is
        // narrowed afterwards.
        long status = 0;
        curl_easy_getinfo(_request, CURLINFO_RESPONSE_CODE, &status);
        answer.status = int(status);
        return answer;
    }

private:
    struct HeaderList
    {
        curl_slist* list = nullptr;

        explicit HeaderList(const HttpHeaders& headers)
        {
            for (const auto& [name, value] : headers)
                Add(value.empty() ? name + ";"
                                  : name + ": " + value); // curl leaves out "name:" and sends "name;" empty
            Add("Expect:");                               // no round trip to ask whether a body is welcome
        }
        ~HeaderList() { curl_slist_free_all(list); }
        HeaderList(const HeaderList&) = delete;

        // curl copies the line, so the temporary strings made by the constructor may go.
        void Add(const std::string& line) { list = curl_slist_append(list, line.c_str()); }
    };

    template<class Value>
    void Set(CURLoption option, Value value)
    {
        if (const CURLcode result = curl_easy_setopt(_request, option, value); result != CURLE_OK)
            throw HttpRequestException(curl_easy_strerror(result));
    }

    void Describe(const HttpRequest& request)
    {
        Set(CURLOPT_URL, request.url.c_str());
        // curl also speaks file, FTP and more; a URL with such a scheme fails. Redirects aren't
        // followed, as that option is left at its default.
        Set(CURLOPT_PROTOCOLS_STR, "http,https");
        // Keeps curl from using signals for its timeouts, which doesn't go together with several
        // threads.
        Set(CURLOPT_NOSIGNAL, 1L);
        // GET and HEAD go out without request.body; other methods send it, even when it is empty.
        if (request.method == "GET")
            Set(CURLOPT_HTTPGET, 1L);
        else if (request.method == "HEAD")
            Set(CURLOPT_NOBODY, 1L);
        else
        {
            // With the size given, a body may contain zero bytes. curl doesn't copy the body, so
            // the request must live until Run returns.
            Set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
            Set(CURLOPT_POSTFIELDS, request.body.c_str());
            // POSTFIELDS alone would make this a POST. The custom name changes only the method
            // word, so PUT or DELETE carries its body the same way.
            Set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
        }
        // Left unset, curl's default of 0 applies, which puts no limit on the transfer.
        if (request.timeout != HttpRequest::noTimeout)
            Set(CURLOPT_TIMEOUT_MS, long(request.timeout.count()));
        if (!request.proxy.host.empty())
        {
            Set(CURLOPT_PROXY, request.proxy.host.c_str());
            Set(CURLOPT_PROXYPORT, long(request.proxy.port));
            // Otherwise the headers of the proxy's answer to CONNECT would reach TakeHeader as
            // well.
            Set(CURLOPT_SUPPRESS_CONNECT_HEADERS, 1L);
            if (!request.proxy.username.empty() || !request.proxy.password.empty())
            {
                Set(CURLOPT_PROXYUSERNAME, request.proxy.username.c_str());
                Set(CURLOPT_PROXYPASSWORD, request.proxy.password.c_str());
            }
        }
    }

    CURLcode Run(std::stop_token stop)
    {
        curl_multi_add_handle(_loop, _request);
        // Takes the handle out of the loop on every way out, a throw included. curl wants that
        // done before the handle is cleaned up or added again.
        const std::unique_ptr<CURL, std::function<void(CURL*)>> added(_request, [this](CURL* request)
                                                                      { curl_multi_remove_handle(_loop, request); });
        // Runs on the thread that requests the stop. curl_multi_wakeup may be called from another
        // thread; it ends the poll early, and the loop then sees the stop. Being declared last,
        // the callback is gone before the handle is removed.
        const std::stop_callback wake(stop, [this] { curl_multi_wakeup(_loop); });
        for (int running = 1; running;)
        {
            if (stop.stop_requested())
                throw TaskCancelled();
            curl_multi_perform(_loop, &running);
            // Waits for traffic or a wake-up, for a second at most.
            if (running)
                curl_multi_poll(_loop, nullptr, 0, 1000, nullptr);
        }
        int left = 0;
        const CURLMsg* end = curl_multi_info_read(_loop, &left);
        // Only one handle is in the loop, so the one message is its result. Without a message the
        // transfer counts as failed.
        return end ? end->data.result : CURLE_RECV_ERROR;
    }

    // curl passes one header line per call, with 1 for the unnamed argument, so size is the length
    // in bytes. The text isn't zero-terminated.
    static std::size_t TakeHeader(char* text, std::size_t, std::size_t size, void* data)
    {
        auto& answer = *static_cast<HttpResponse*>(data);
        const std::string_view line(text, size);
        if (line.starts_with("HTTP/"))
            answer.headers = {}; // an interim answer came before this one
        else if (const auto colon = line.find(':'); colon != line.npos)
        {
            const auto first = line.find_first_not_of(" \t", colon + 1);
            const auto last = line.find_last_not_of(" \t\r\n");
            // Trims the value: in "A: b\r\n" first and last are both 3, which gives "b". In
            // "A:\r\n" first is 2, the line ending, and last is 1, the colon, so the value is
            // empty.
            answer.headers.Add(line.substr(0, colon),
                               first > last ? std::string() : std::string(line.substr(first, last - first + 1)));
        }
        return size;
    }

    static std::size_t TakeBody(char* text, std::size_t, std::size_t size, void* data)
    {
        auto& body = static_cast<HttpResponse*>(data)->body;
        // Returning less than size makes curl end the transfer with a write error, which Send
        // turns into an exception.
        if (body.size() + size > largestAnswer)
            return 0;
        body.append(text, size);
        return size;
    }

    CURL* _request;
    CURLM* _loop;
};

/// The connections that nobody uses at the moment.
class IdleConnections
{
public:
    // curl's global setup has to come before the first handle. The static in SendOverNetwork makes
    // it run once, before a Connection exists.
    IdleConnections() { curl_global_init(CURL_GLOBAL_DEFAULT); }

    std::unique_ptr<Connection> Take()
    {
        std::scoped_lock guard(_lock);
        if (_idle.empty())
            return std::make_unique<Connection>();
        // The connection returned last goes out first, as its line is the likeliest to be still
        // open.
        auto connection = std::move(_idle.back());
        _idle.pop_back();
        return connection;
    }

    void GiveBack(std::unique_ptr<Connection> connection)
    {
        std::scoped_lock guard(_lock);
        _idle.push_back(std::move(connection));
    }

private:
    std::mutex _lock;
    // Grows no larger than the highest number of requests that ran at the same time, since a new
    // connection is made only when this is empty.
    std::vector<std::unique_ptr<Connection>> _idle;
};
}

HttpResponse SendOverNetwork(const HttpRequest& request, std::stop_token stop)
{
    static auto& connections = *new IdleConnections; // never freed: a call may end while the process does
    auto connection = connections.Take();
    HttpResponse answer = connection->Send(request, stop);
    connections.GiveBack(std::move(connection)); // a failed one is closed instead
    return answer;
}
