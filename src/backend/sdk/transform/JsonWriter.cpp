#include "backend/sdk/transform/JsonWriter.h"

#include <nlohmann/json.hpp>

namespace Morvo
{
void JsonWriter::WritePropertyName(std::string_view name)
{
    Write(name);
    _text += ':';
    _needsComma = false;
}

void JsonWriter::Write(std::string_view text)
{
    WriteToken(nlohmann::json(text).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace));
}

void JsonWriter::Write(double number)
{
    WriteToken(nlohmann::json(number).dump());
}

void JsonWriter::WriteToken(std::string_view token)
{
    _text.append(_needsComma ? "," : "").append(token);
    _needsComma = true;
}

void JsonWriter::Open(char bracket)
{
    WriteToken({&bracket, 1});
    _needsComma = false;
}

void JsonWriter::Close(char bracket)
{
    _text += bracket;
    _needsComma = true;
}
}
