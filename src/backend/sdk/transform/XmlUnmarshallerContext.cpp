#include "backend/sdk/transform/XmlUnmarshallerContext.h"

#include "backend/sdk/util/text/Text.h"

#include <expat.h>
#include <fmt/format.h>

namespace Morvo
{
class XmlUnmarshallerContext::Recorder
{
public:
    TokenTape Record(std::string_view body)
    {
        XML_Parser parser = _parser.get();
        XML_SetUserData(parser, this);
        XML_SetElementHandler(
            parser,
            [](void* self, const char* name, const char** attributes)
            { static_cast<Recorder*>(self)->Start(name, attributes); },
            [](void* self, const char*) { static_cast<Recorder*>(self)->End(); });
        XML_SetCharacterDataHandler(parser, [](void* self, const char* text, int size)
                                    { static_cast<Recorder*>(self)->_text.append(text, std::size_t(size)); });
        // A document type could declare entities and default attributes that make a small document huge.
        XML_SetStartDoctypeDeclHandler(parser,
                                       [](void* self, const char*, const char*, const char*, int declares)
                                       {
                                           if (declares)
                                               static_cast<Recorder*>(self)->GiveUp(
                                                   "The body declares things for itself.");
                                       });
        if (XML_Parse(parser, body.data(), int(body.size()), true) != XML_STATUS_OK && _tape.mistake.empty())
            _tape.mistake =
                fmt::format("The body is no whole XML text: {}.", XML_ErrorString(XML_GetErrorCode(parser)));
        return std::move(_tape);
    }

private:
    void Start(std::string_view name, const char** attributes)
    {
        RecordStart();
        if (++_depth > TokenTape::deepestNesting)
            return GiveUp("The body is nested too deeply.");
        _names = {std::string(name.substr(name.rfind(':') + 1))};
        while (*attributes)
            _names.emplace_back(*attributes++);
    }

    void End()
    {
        RecordStart();
        --_depth;
        if (_tape.mistake.empty())
            _tape.Append(int(Kind::End));
    }

    /// The latest start waits until its text is known.
    void RecordStart()
    {
        for (std::size_t i = 0; i < _names.size(); ++i)
        {
            _tape.Append(int(i == 0 ? Kind::Start : i % 2 ? Kind::Attribute : Kind::Text), _names[i]);
            if (i == 0)
                _tape.Append(int(Kind::Text), Trim(_text).empty() ? std::string_view() : _text);
        }
        _names.clear();
        _text.clear();
    }

    void GiveUp(const char* mistake)
    {
        _tape.mistake = mistake;
        XML_StopParser(_parser.get(), false);
    }

    const std::unique_ptr<XML_ParserStruct, decltype(&XML_ParserFree)> _parser{XML_ParserCreate(nullptr),
                                                                               &XML_ParserFree};
    TokenTape _tape;
    int _depth = 0;
    std::vector<std::string> _names; // of the element, then each attribute's name and value
    std::string _text;
};

TokenTape XmlUnmarshallerContext::Parse(Stream& body)
{
    const std::string text = body.ReadToEnd();
    return Trim(text).empty() ? TokenTape() : Recorder().Record(Trim(text));
}

bool XmlUnmarshallerContext::Read()
{
    if (_kind == Kind::Attribute)
        _path.resize(_path.rfind('/'));
    _kind.reset();
    _text = {};
    const auto token = NextToken();
    if (!token)
        return false;

    _kind = Kind(token->kind);
    if (_kind == Kind::End)
    {
        _path.resize(_path.rfind('/'));
        --_depth;
        return true;
    }
    _path.append(_kind == Kind::Start ? "/" : "/@").append(token->text);
    _depth += _kind == Kind::Start;
    _text = NextToken()->text;
    return true;
}
}
