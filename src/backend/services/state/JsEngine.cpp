/*
 * Wraps JavaScriptCore so that the game and its scripts exchange texts, functions of texts and
 * script values. Arguments go through Make into the scripts' form, and results come back through
 * ReadText. A failure in a script passes through Check and becomes a ScriptError, while an
 * exception in a host function becomes a script error in CallHost. JsValue protects what it holds
 * from the garbage collector, and its context must still exist when the last copy lets go.
 */
#include "backend/services/state/JsEngine.h"

#include <JavaScriptCore/JavaScript.h>
#include <csignal>
#include <fmt/format.h>

// Part of the library, though of none of its headers.
extern "C" void JSContextGroupSetExecutionTimeLimit(JSContextGroupRef group, double seconds,
                                                    bool (*mustEnd)(JSContextRef, void*), void* data);

namespace
{
// Rules take microseconds: whoever needs longer hangs.
constexpr double secondsForAScript = 2;

using String = std::unique_ptr<OpaqueJSString, decltype(&JSStringRelease)>;

String MakeString(const char* text)
{
    return {JSStringCreateWithUTF8CString(text), JSStringRelease};
}

std::string ReadString(const String& string)
{
    std::string text(JSStringGetMaximumUTF8CStringSize(string.get()), '\0');
    // The returned size counts the closing zero: "Gold" gives 5, and the text is cut to 4.
    text.resize(JSStringGetUTF8CString(string.get(), text.data(), text.size()) - 1);
    return text;
}

// Other values are converted as JavaScript's String does: 5 gives "5", but a plain object gives
// "[object Object]", so scripts must turn objects into JSON themselves. A conversion that fails
// gives none.
JsValue::Text ReadText(JSContextRef context, JSValueRef value)
{
    if (JSValueIsUndefined(context, value) || JSValueIsNull(context, value))
        return {};
    const String string(JSValueToStringCopy(context, value, nullptr), JSStringRelease);
    return string ? ReadString(string) : JsValue::Text();
}

JSValueRef CallHost(JSContextRef context, JSObjectRef function, JSObjectRef, std::size_t count,
                    const JSValueRef arguments[], JSValueRef* failure)
{
    // A C++ exception must not unwind through the library's own frames. As an Error object it can
    // be caught by the script, or reaches Check as for example "Error: no gold".
    try
    {
        std::vector<JsValue::Text> texts;
        for (std::size_t i = 0; i < count; ++i)
            texts.push_back(ReadText(context, arguments[i]));
        const auto& host = *static_cast<JsValue::Function*>(JSObjectGetPrivate(function));
        const JsValue::Text result = host(texts);
        return result ? JSValueMakeString(context, MakeString(result->c_str()).get()) : JSValueMakeUndefined(context);
    }
    catch (const std::exception& exception)
    {
        const JSValueRef message = JSValueMakeString(context, MakeString(exception.what()).get());
        *failure = JSObjectMakeError(context, 1, &message, nullptr);
        return JSValueMakeUndefined(context);
    }
}

JSClassRef HostFunctionClass()
{
    static const JSClassRef hostFunction = []
    {
        JSClassDefinition definition = kJSClassDefinitionEmpty;
        definition.className = "HostFunction";
        definition.callAsFunction = CallHost;
        // The object owns the copy of the function that Make allocated, and frees it when it is
        // collected. What the function captures must stay valid until then.
        definition.finalize = [](JSObjectRef function)
        { delete static_cast<JsValue::Function*>(JSObjectGetPrivate(function)); };
        return JSClassCreate(&definition);
    }();
    return hostFunction;
}

/// The scripts' form of what the game hands over.
JsValue Make(JSContextRef context, const JsValue::Argument& argument)
{
    if (const auto* value = std::get_if<JsValue>(&argument))
        return *value;
    if (const auto* function = std::get_if<JsValue::Function>(&argument))
        return {context, JSObjectMake(context, HostFunctionClass(), new JsValue::Function(*function))};
    const auto& text = std::get<JsValue::Text>(argument);
    return {context,
            text ? JSValueMakeString(context, MakeString(text->c_str()).get()) : JSValueMakeUndefined(context)};
}

// Appends the place if the thrown value has one, as in "Error: no gold (Rules.js:12)". A thrown
// string is no object and gives its text alone.
void Check(JSContextRef context, JSValueRef failure)
{
    if (!failure)
        return;
    std::string message = ReadText(context, failure).value_or("unknown failure");
    if (const JSObjectRef error =
            JSValueIsObject(context, failure) ? JSValueToObject(context, failure, nullptr) : nullptr)
    {
        const auto read = [&](const char* name)
        { return ReadText(context, JSObjectGetProperty(context, error, MakeString(name).get(), nullptr)); };
        if (const auto file = read("sourceURL"))
            message += fmt::format(" ({}:{})", *file, read("line").value_or("?"));
    }
    throw ScriptError(message);
}

/// The library takes over the signal of a stack that has run over, and wants to be told on that very stack: the process
/// would end without a word.
void TellOfFaultsOnSpareStack()
{
    // The present action is read and written back with one more flag, so the handler and its mask
    // stay as they are.
    struct sigaction action = {};
    sigaction(SIGSEGV, nullptr, &action);
    action.sa_flags |= SA_ONSTACK;
    sigaction(SIGSEGV, &action, nullptr);
}
}

// Copies share one protection, which ends with the last of them.
JsValue::JsValue(const OpaqueJSContext* context, const OpaqueJSValue* value) : _context(context)
{
    JSValueProtect(context, value);
    _value = {value, [context](JSValueRef kept) { JSValueUnprotect(context, kept); }};
}

// Throws if this value is undefined or null, as neither can become an object. A member that
// doesn't exist gives undefined, whose ToText is none.
JsValue JsValue::operator[](const char* member) const
{
    JSValueRef failure = nullptr;
    const JSObjectRef object = JSValueToObject(_context, Get(), &failure);
    Check(_context, failure);
    return {_context, JSObjectGetProperty(_context, object, MakeString(member).get(), nullptr)};
}

void JsValue::Set(const char* member, const Argument& value) const
{
    const JSObjectRef object = JSValueToObject(_context, Get(), nullptr);
    JSObjectSetProperty(_context, object, MakeString(member).get(), Make(_context, value).Get(),
                        kJSPropertyAttributeNone, nullptr);
}

JsValue JsValue::operator()(const std::vector<Argument>& arguments) const
{
    // Holds the new values until the call is over. The collector doesn't look into the heap memory
    // of a vector, so the bare pointers in `handed` alone would not keep them alive.
    std::vector<JsValue> kept;
    std::vector<JSValueRef> handed;
    for (const Argument& argument : arguments)
        handed.push_back(kept.emplace_back(Make(_context, argument)).Get());

    const JSObjectRef function = JSValueToObject(_context, Get(), nullptr);
    if (!function || !JSObjectIsFunction(_context, function))
        throw ScriptError("The scripts have no such function");
    JSValueRef failure = nullptr;
    // No object is given for `this`, so a function taken from an object by operator[] runs without
    // that object and must not rely on it.
    const JSValueRef result =
        JSObjectCallAsFunction(_context, function, nullptr, handed.size(), handed.data(), &failure);
    Check(_context, failure);
    return {_context, result};
}

JsValue::Text JsValue::ToText() const
{
    return ReadText(_context, Get());
}

JsEngine::JsEngine()
{
    const JSContextGroupRef group = JSContextGroupCreate();
    // The limit belongs to the group and so covers both Evaluate and later calls of functions.
    // Returning true ends the script that has used up its time.
    JSContextGroupSetExecutionTimeLimit(
        group, secondsForAScript, [](JSContextRef, void*) { return true; }, nullptr);
    _context = {JSGlobalContextCreateInGroup(group, nullptr), JSGlobalContextRelease};
    // The context holds its own reference to the group, so the one from the creation can go.
    JSContextGroupRelease(group);
    // Must follow the creation of the context: done earlier, it would flag a handler that the
    // library then replaces.
    TellOfFaultsOnSpareStack();
}

JsValue JsEngine::Evaluate(const std::string& script, const std::string& name)
{
    JSValueRef failure = nullptr;
    const JSValueRef value = JSEvaluateScript(_context.get(), MakeString(script.c_str()).get(), nullptr,
                                              MakeString(name.c_str()).get(), 1, &failure);
    Check(_context.get(), failure);
    return {_context.get(), value};
}

// Members are set in their order, so a name given twice keeps the later value.
JsValue JsEngine::MakeObject(const std::vector<std::pair<const char*, JsValue::Argument>>& members)
{
    const JsValue object(_context.get(), JSObjectMake(_context.get(), nullptr, nullptr));
    for (const auto& [name, value] : members)
        object.Set(name, value);
    return object;
}
