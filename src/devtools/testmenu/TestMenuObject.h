#pragma once

#include <functional>
#include <string>

/// One entry of a test menu: a button when it has an action, else a line to read.
class TestMenuObject
{
public:
    using Action = std::function<void()>;

    TestMenuObject(std::string name, Action action = {}) : _testAction(std::move(action)), _name(std::move(name)) {}
    /// Its text follows what it tells of.
    TestMenuObject(std::function<std::string()> name, Action action = {})
        : _testAction(std::move(action)), _nameAction(std::move(name))
    {
    }

    std::string Name() const { return _nameAction ? _nameAction() : _name; }
    bool IsLive() const { return bool(_nameAction); }
    bool IsExecutableTest() const { return bool(_testAction); }
    void ExecuteTest() const;

private:
    Action _testAction;
    std::string _name;
    std::function<std::string()> _nameAction;
};
