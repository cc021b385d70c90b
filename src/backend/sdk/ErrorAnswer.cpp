#include "backend/sdk/ErrorAnswer.h"

#include "backend/sdk/WireHeaders.h"

#include <boost/algorithm/string/predicate.hpp>
#include <nlohmann/json.hpp>

namespace
{
using Json = nlohmann::ordered_json;

/// Picks the error's words out of a JSON body, wherever they stand. A body that breaks off gives what came before.
class ErrorWords : public nlohmann::json_sax<Json>
{
public:
    std::string type;
    std::string code;
    std::string message;

    bool key(string_t& name) override
    {
        _wanted = boost::iends_with(name, "__type")    ? &type
                  : boost::iends_with(name, "message") ? &message
                  : boost::iends_with(name, "code")    ? &code
                                                       : nullptr;
        return true;
    }
    bool string(string_t& value) override { return Take(value); }
    bool number_integer(number_integer_t value) override { return Take(std::to_string(value)); }
    bool number_unsigned(number_unsigned_t value) override { return Take(std::to_string(value)); }
    bool number_float(number_float_t, const string_t& text) override { return Take(text); }
    bool boolean(bool value) override { return Take(value ? "True" : "False"); }
    bool null() override { return Take({}); }

    bool start_object(std::size_t) override { return PassOver(); }
    bool end_object() override { return PassOver(); }
    bool start_array(std::size_t) override { return PassOver(); }
    bool end_array() override { return PassOver(); }
    bool binary(binary_t&) override { return PassOver(); }
    bool parse_error(std::size_t, const std::string&, const nlohmann::detail::exception&) override { return false; }

private:
    bool Take(std::string value)
    {
        if (_wanted)
            *_wanted = std::move(value);
        return PassOver();
    }
    bool PassOver()
    {
        _wanted = nullptr;
        return true;
    }

    std::string* _wanted = nullptr;
};

/// A gateway's own page or an older service's answer: <Error><Type>, <Code>, <Message> and <RequestId> are known.
ErrorResponse ReadXml(const std::string& body)
{
    const auto element = [&](std::string_view name, std::size_t from) -> std::string
    {
        const std::size_t start = body.find(fmt::format("<{}>", name), from);
        const std::size_t end = body.find(fmt::format("</{}>", name), start);
        if (start == body.npos || end == body.npos)
            return {};
        return body.substr(start + name.size() + 2, end - start - name.size() - 2);
    };

    ErrorResponse error;
    error.requestId = element("RequestId", 0);
    if (const std::size_t start = body.find("<Error>"); start != body.npos)
    {
        const std::string type = element("Type", start);
        if (boost::iequals(type, "Sender"))
            error.type = ErrorType::Sender;
        else if (boost::iequals(type, "Receiver"))
            error.type = ErrorType::Receiver;
        error.code = element("Code", start);
        error.message = element("Message", start);
    }
    if (error.message.value_or("").empty())
        error.message = error.code.empty()
                            ? "The service returned an error. See inner exception for details."
                            : "The service returned an error with Error Code " + error.code + " and HTTP Body: ";
    return error;
}

std::string Describe(const std::string& code, const std::string& body)
{
    std::string text = "The service returned an error";
    if (!code.empty())
        text += " with Error Code " + code;
    if (!body.empty())
        return text + (code.empty() ? " with" : " and") + " HTTP Body: " + LoggableBody(body);
    return text + (code.empty() ? ". See inner exception for details." : ".");
}

ErrorResponse ReadJson(const HttpResponse& answer)
{
    ErrorWords words;
    Json::sax_parse(answer.body, &words);

    ErrorResponse error;
    error.requestId = answer.headers.Get(WireHeaders::requestId);
    error.code = words.type;
    if (error.code.empty())
        error.code = answer.headers.Get(WireHeaders::errorType);
    error.code = error.code.substr(0, words.type.empty() ? error.code.find(':') : error.code.npos);
    if (error.code.empty())
        error.code = words.code;
    error.code.erase(0, error.code.rfind('#') + 1);

    error.message = answer.headers.Get(WireHeaders::errorMessage);
    if (error.message->empty())
        error.message = words.message.empty() ? Describe(error.code, answer.body) : words.message;
    return error;
}
}

ErrorResponse ReadErrorAnswer(const HttpResponse& answer)
{
    const std::size_t start = answer.body.find_first_not_of(" \t\r\n");
    ErrorResponse error =
        start != answer.body.npos && answer.body[start] == '<' ? ReadXml(answer.body) : ReadJson(answer);
    error.statusCode = answer.status;
    return error;
}
