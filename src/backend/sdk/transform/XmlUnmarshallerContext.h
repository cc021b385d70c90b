#pragma once

#include "backend/sdk/transform/UnmarshallerContext.h"

namespace Morvo
{
/// The tokens are the starts and ends of elements, and attributes: "/Error/Code", "/Error/Code/@lang". Entities that a
/// document declares for itself aren't expanded, and nothing outside it is fetched.
class XmlUnmarshallerContext : public UnmarshallerContext
{
public:
    using UnmarshallerContext::UnmarshallerContext;

    bool Read() override;
    /// An attribute's value, or at an element's start the text before its first child.
    std::optional<std::string> ReadText() const override { return std::string(_text); }
    bool IsStartElement() const override { return _kind == Kind::Start; }
    bool IsEndElement() const override { return _kind == Kind::End; }

private:
    /// On the tape, a start and an attribute are followed by their text.
    enum class Kind
    {
        Start,
        Attribute,
        Text,
        End
    };
    class Recorder;

    TokenTape Parse(Stream& body) override;

    std::optional<Kind> _kind;
    std::string_view _text;
};
}
