/*
 * Shows notifications through the desktop's service from a thread of its own, so that scheduling
 * and dismissing don't wait for the bus. Open starts a Courier; later calls leave it errands,
 * which its loop runs in the order they came. What is scheduled or shown is touched by that thread
 * alone. Only the errands, the tapped notification and the service flag are shared, the first two
 * under a lock. Without an address there is no Courier, and the calls do nothing.
 */
#include "reports/notifications/DesktopNotifications.h"

#include "engine/platform/Window.h"
#include "reports/notifications/NotificationBus.h"

#include <atomic>
#include <gio/gio.h>

REGISTER_TYPE(DesktopNotifications)

/// The thread, and what it keeps. The game leaves it errands.
class DesktopNotifications::Courier
{
public:
    using Errand = std::function<void(Courier&)>;
    using WallClock = std::chrono::system_clock; // it goes on while the computer sleeps

    Courier(std::string address, NotificationStyle style) : _style(style), _thread(&Courier::Work, this, address) {}
    ~Courier()
    {
        // The cancel ends the loop's condition and breaks off a call that waits for its answer;
        // the wakeup rouses an iteration that sleeps. The thread uses both objects until its end,
        // so they are let go only after the join.
        g_cancellable_cancel(_stop);
        g_main_context_wakeup(_context);
        _thread.join();
        g_main_context_unref(_context);
        g_object_unref(_stop);
    }

    // For the game's thread.
    void Send(Errand errand)
    {
        const std::scoped_lock guard(_lock);
        _errands.push_back(std::move(errand));
        g_main_context_wakeup(_context);
    }
    std::optional<GameNotification> TakeTapped()
    {
        const std::scoped_lock guard(_lock);
        return std::exchange(_tapped, {});
    }
    // Written by the thread and read by the game. It stays false until the thread has connected
    // and asked, so right after Open the answer may still be no.
    std::atomic<bool> hasService = false;

    // For errands.
    void LookForService() { hasService = _bus->HasService(); }
    void Dismiss(std::optional<int> id);
    std::multimap<WallClock::time_point, GameNotification> scheduled;

private:
    void Work(const std::string& address);
    std::vector<Errand> TakeErrands();
    void DeliverOneThatIsDue();
    void HearClick(std::uint32_t number);

    const NotificationStyle _style;
    GMainContext* const _context = g_main_context_new();
    GCancellable* const _stop = g_cancellable_new();
    std::optional<NotificationBus> _bus;
    std::map<std::uint32_t, GameNotification> _shown;

    std::mutex _lock; // of these two
    std::vector<Errand> _errands;
    std::optional<GameNotification> _tapped;

    std::thread _thread; // the last: it begins when all else is there
};

void DesktopNotifications::Courier::Work(const std::string& address)
{
    // GIO delivers a signal to the context that was the thread's default when it was subscribed,
    // so this must come before the bus is made.
    g_main_context_push_thread_default(_context);
    // The tick does no work of its own. It ends the blocking iteration once a second, so that the
    // loop looks at the clock again.
    GSource* tick = g_timeout_source_new_seconds(1);
    g_source_set_callback(
        tick, [](void*) -> gboolean { return G_SOURCE_CONTINUE; }, nullptr, nullptr);
    g_source_attach(tick, _context);
    _bus.emplace(address, _stop, [this](std::uint32_t number) { HearClick(number); });
    LookForService();

    while (!g_cancellable_is_cancelled(_stop))
    {
        for (const Errand& errand : TakeErrands())
            errand(*this);
        DeliverOneThatIsDue();
        g_main_context_iteration(_context, true);
    }

    _bus.reset();
    g_source_destroy(tick);
    g_source_unref(tick);
    g_main_context_pop_thread_default(_context);
}

std::vector<DesktopNotifications::Courier::Errand> DesktopNotifications::Courier::TakeErrands()
{
    const std::scoped_lock guard(_lock);
    // Taken out under the lock but run without it, so the game can leave more while an errand
    // waits for the bus.
    return std::exchange(_errands, {});
}

void DesktopNotifications::Courier::DeliverOneThatIsDue()
{
    // The map is sorted by time, so the first entry tells whether anything is due. One goes out in
    // each round: three that are due together take three rounds, and a cancel can still come
    // between them.
    if (scheduled.empty() || scheduled.begin()->first > WallClock::now())
        return;
    const GameNotification due = scheduled.extract(scheduled.begin()).mapped();
    // By now it has left the schedule, so one that the service refuses is not tried again.
    if (const auto number = _bus->Notify(due, _style))
        _shown[*number] = due;
}

void DesktopNotifications::Courier::Dismiss(std::optional<int> id)
{
    // Walks a copy, because erasing from _shown would break the iteration. A notification without
    // an Id matches no given id and goes only when all go.
    for (const auto& [number, notification] : std::map(_shown))
        if (!id || notification.Id == id)
        {
            _bus->Close(number);
            _shown.erase(number);
        }
}

void DesktopNotifications::Courier::HearClick(std::uint32_t number)
{
    const auto clicked = _shown.find(number);
    if (clicked == _shown.end())
        return; // another application's
    const std::scoped_lock guard(_lock);
    _tapped = clicked->second;
    Window::ComeForward();
}

// ---- The game's side

DesktopNotifications::DesktopNotifications() = default;
DesktopNotifications::~DesktopNotifications() = default;

void DesktopNotifications::Open(const NotificationChannel& channel)
{
    const std::string address =
        busAddress.Get().empty() && Window::IsOpen() ? NotificationBus::SessionAddress() : busAddress.Get();
    _courier = address.empty() ? nullptr : std::make_unique<Courier>(address, channel.style);
}

bool DesktopNotifications::IsEnabled() const
{
    return _courier && _courier->hasService;
}

/// The player may have been away to start one.
void DesktopNotifications::OnApplicationFocus(bool focused)
{
    if (focused && _courier)
        _courier->Send(&Courier::LookForService);
}

void DesktopNotifications::Schedule(const GameNotification& notification, TimeSpan delay)
{
    // There are 10,000 ticks to a millisecond, so a minute of 600,000,000 ticks becomes 60,000.
    // The moment is fixed here and not in the errand, so time spent in the queue delays nothing.
    const auto due = Courier::WallClock::now() + std::chrono::milliseconds(delay.ticks / 10'000);
    if (_courier)
        _courier->Send([=](Courier& courier) { courier.scheduled.emplace(due, notification); });
}

void DesktopNotifications::CancelAllScheduled()
{
    if (_courier)
        _courier->Send([](Courier& courier) { courier.scheduled.clear(); });
}

void DesktopNotifications::Dismiss(std::optional<int> id)
{
    if (_courier)
        _courier->Send([id](Courier& courier) { courier.Dismiss(id); });
}

std::optional<GameNotification> DesktopNotifications::TakeLastTapped()
{
    return _courier ? _courier->TakeTapped() : std::nullopt;
}
