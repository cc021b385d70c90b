/*
 * Turns authored lines into calls by name and makes them when the hook is raised. Reading splits a
 * line into target, operation and argument and holds them against the type information, so a wrong
 * name or argument is reported then, not at the first press. Raising tells the listeners in code
 * first, then the authored calls in their order.
 */
#include "engine/ui/Hook.h"

#include "engine/core/NumberText.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"

namespace
{
/// The first part of a text up to a blank; the rest stays in `text`.
std::string NextWord(std::string_view& text)
{
    // Without a blank, the whole text is the word and nothing stays. In "SetActive true" the end
    // is 9, so ten characters go and "true" is left.
    const std::size_t end = std::min(text.find(' '), text.size());
    std::string word(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
    return word;
}

/// As the operation wants it, since values are never converted.
Value ReadArgument(const std::type_info& wanted, const std::string& text, JsonReader& reader)
{
    // Strings and sprites are settled first, so for them even a leading '@' or "true" stays plain
    // text.
    if (wanted == typeid(std::string))
        return text;
    if (wanted == typeid(Sprite))
        return Sprite{text};
    if (text.starts_with('@'))
        return ObjectRef(dynamic_cast<Referable*>(reader.Resolve(text, [](const Described&) { return true; })));
    if (wanted == typeid(bool) && (text == "true" || text == "false"))
        return text == "true";
    const auto number = ParseNumber<double>(text);
    if (!number)
        reader.Fail(fmt::format("'{}' is not what this operation takes", text));
    // Whatever is neither float nor double gets a whole number, cut towards zero: 2.7 gives 2.
    return wanted == typeid(float) || wanted == typeid(double) ? Value(*number) : Value(std::int64_t(*number));
}
}

void Hook::Read(const Json& json, JsonReader& reader)
{
    if (!json.is_array())
        reader.Fail("a list of calls is wanted here, like [\"@/ CloseMenu\"]");
    _calls.clear();
    for (const Json& entry : json)
    {
        const std::string text = entry.is_string() ? entry.get<std::string>() : "";
        std::string_view rest = text;
        const std::string reference = NextWord(rest);
        Call call;
        call.operation = NextWord(rest);
        const Member* operation = nullptr;
        // The test also keeps the member it finds, because its type decides below how the argument
        // is read.
        Described* target = reader.Resolve(
            reference, [&](const Described& candidate)
            { return operation = TypeInfo::Of(candidate).FindMember(call.operation, Member::Kind::Operation); });
        if (!target)
            reader.Fail(fmt::format("{} has no operation '{}'", reference, call.operation));
        call.target = dynamic_cast<Referable*>(target);
        // All that follows the second blank is one argument, further blanks included.
        call.hasArgument = !rest.empty();
        if (call.hasArgument && !operation->type)
            reader.Fail(fmt::format("the operation '{}' takes nothing", call.operation));
        if (call.hasArgument)
            call.argument = ReadArgument(*operation->type->type, std::string(rest), reader);
        _calls.push_back(std::move(call));
    }
}

void Hook::Write(Json& json) const
{
    json = nullptr; // what lives in a scene is not data
}

void Hook::Raise(const Value& argument) const
{
    // A call may end the object that holds this hook.
    const auto calls = _calls;
    // Copied as well, since the argument is a reference that a listener could leave dangling.
    const Value raised = argument;
    Raised.Raise();
    for (const Call& call : calls)
        if (Referable* target = call.target)
            Guarded("An authored call failed",
                    [&] { CallByName(*target, call.operation, call.hasArgument ? call.argument : raised); });
}
