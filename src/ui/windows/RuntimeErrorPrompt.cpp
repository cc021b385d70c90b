/*
 * Queues logged errors and shows the oldest until it is dismissed. Enable starts listening; an
 * entry then goes from the logging thread by MainThread::Post to Add, which can so touch the queue
 * and the labels on the main thread. Each change of the queue ends in ShowFirst, which hides the
 * window once nothing is left.
 */
#include "ui/windows/RuntimeErrorPrompt.h"

#include "engine/core/MainThread.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"

REGISTER_TYPE(RuntimeErrorPrompt)

void RuntimeErrorPrompt::Enable()
{
    if (_listening)
        return;
    // Any thread may log.
    _listening = Log::Listen(
        [self = Ref<RuntimeErrorPrompt>(this)](const LogEntry& entry)
        {
            if (entry.level >= LogLevel::Error)
                MainThread::Post(
                    [self, entry]
                    {
                        if (self)
                            self->Add(entry);
                    });
        });
}

void RuntimeErrorPrompt::Disable()
{
    _listening = nullptr;
    DismissAll();
}

void RuntimeErrorPrompt::Add(const LogEntry& entry)
{
    // Entries posted before Disable may arrive after it, and the check of _listening turns them
    // away. While 100 errors wait, new ones are dropped.
    constexpr std::size_t maxLogs = 100; // an error in each frame must not fill the memory
    if (!_listening || _logs.size() >= maxLogs)
        return;
    _logs.push_back(entry);
    ShowFirst();
}

void RuntimeErrorPrompt::Dismiss()
{
    if (!_logs.empty())
        _logs.pop_front();
    ShowFirst();
}

void RuntimeErrorPrompt::DismissAll()
{
    _logs.clear();
    ShowFirst();
}

void RuntimeErrorPrompt::ShowFirst()
{
    window->SetActive(!_logs.empty());
    if (_logs.empty())
        return;
    const LogEntry& first = _logs.front();
    // The place stays 1, since the front entry is the one shown: after one of three is dismissed
    // it reads "1 / 2".
    title->SetText(fmt::format("Error < 1 / {} >", _logs.size()));
    message->SetText(fmt::format("{}: {}", first.level == LogLevel::Exception ? "Exception" : "Error", first.message));
    stackTrace->SetText(first.stackTrace);
    scrollView->SetNormalizedPosition({0, 1});
}
