#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <variant>
#include <vector>

struct OpaqueJSContext;
struct OpaqueJSValue;

/// What went wrong in a script, and where.
struct ScriptError : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

/// A value of the scripts, kept for as long as someone holds it. It may not outlive its engine.
class JsValue
{
public:
    using Text = std::optional<std::string>;
    using Function = std::function<Text(const std::vector<Text>& arguments)>;
    /// What the game can hand to a script.
    using Argument = std::variant<Text, Function, JsValue>;

    JsValue() = default;
    JsValue(const OpaqueJSContext* context, const OpaqueJSValue* value);
    const OpaqueJSValue* Get() const { return _value.get(); }

    JsValue operator[](const char* member) const;
    void Set(const char* member, const Argument& value) const;
    /// What the script left to promises has happened when this returns. Throws ScriptError.
    JsValue operator()(const std::vector<Argument>& arguments) const;
    /// None for undefined and null.
    Text ToText() const;

private:
    const OpaqueJSContext* _context = nullptr;
    std::shared_ptr<const OpaqueJSValue> _value;
};

/// A JavaScript engine. Texts and functions of texts cross its border, so data travels as JSON.
/// One thread at a time may use it. Nobody outside this class knows which engine it is.
class JsEngine
{
public:
    JsEngine();

    /// `name` stands for the script in failures.
    JsValue Evaluate(const std::string& script, const std::string& name);
    JsValue MakeObject(const std::vector<std::pair<const char*, JsValue::Argument>>& members = {});

private:
    std::shared_ptr<OpaqueJSContext> _context;
};
