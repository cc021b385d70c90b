#pragma once

#include "engine/core/Log.h"
#include "engine/scene/Component.h"

#include <deque>

class Label;
class ScrollView;

/// Covers the screen with each error that is logged, one after the other, so that whoever tests the game sees it.
class RuntimeErrorPrompt : public Component
{
public:
    Ref<SceneObject> window;
    Ref<Label> title, message, stackTrace;
    Ref<ScrollView> scrollView;

    void Enable();
    void Disable();

    void Dismiss();
    void DismissAll();

    DESCRIBE(RuntimeErrorPrompt, (Component),
             (window, title, message, stackTrace, scrollView, Enable, Disable, Dismiss, DismissAll))

private:
    void OnStart() override { Enable(); }
    void Add(const LogEntry& entry);
    void ShowFirst();

    std::shared_ptr<void> _listening;
    std::deque<LogEntry> _logs;
};
