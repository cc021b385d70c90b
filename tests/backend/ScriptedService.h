#pragma once

#include "backend/services/MorvoQuillstoneClient.h"

#include <deque>

/// A client whose answers are given in advance; it waits for nothing and touches no network.
struct ScriptedService
{
    std::deque<HttpResponse> answers; // the last one comes again and again
    std::vector<HttpRequest> requests;
    std::vector<std::chrono::milliseconds> waits;
    Quillstone::MorvoQuillstoneConfig config;

    /// Retries of one address share a budget, so each test has an address of its own.
    explicit ScriptedService(std::deque<HttpResponse> script) : answers(std::move(script))
    {
        static int number = 0;
        config.serviceURL = "https://service" + std::to_string(++number) + ".invalid";
        config.appId = "fenwoble";
        config.transport = [this](const HttpRequest& request, std::stop_token)
        {
            requests.push_back(request);
            const HttpResponse answer = answers.front();
            if (answers.size() > 1)
                answers.pop_front();
            if (answer.status == 0)
                throw HttpRequestException("no connection");
            return answer;
        };
        config.wait = [this](std::chrono::milliseconds time, std::stop_token) { waits.push_back(time); };
    }

    Quillstone::DoActionsResponse Call()
    {
        return Quillstone::MorvoQuillstoneClient(config).DoActions({"SetGoldAction", {}, {}, {}, {}});
    }

    /// The text of the failure with which the call ends; empty when it succeeds.
    std::string Failure()
    {
        try
        {
            Call();
            return {};
        }
        catch (const std::exception& failure)
        {
            return failure.what();
        }
    }
};

inline HttpResponse Answer(int status, std::string body = {}, std::map<std::string, std::string> headers = {})
{
    HttpResponse answer{status, {}, std::move(body)};
    for (auto& [name, value] : headers)
        answer.headers.Add(name, value);
    return answer;
}
