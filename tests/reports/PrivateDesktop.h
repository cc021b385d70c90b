/*
 * Runs a dbus-daemon as a child process and, on a thread of its own, a small notification service
 * whose state tests can read. With a service, the constructor returns once the bus name has been
 * requested, so a game can connect right away. The service thread changes the map of shown texts
 * under a lock, and Shown hands out a copy under the same lock. Click plays the user and sends the
 * signal back to the game. The destructor ends the thread before the daemon, because the thread
 * works on that bus.
 */
#pragma once

#include "engine/content/Content.h"

#include <atomic>
#include <gio/gio.h>
#include <mutex>
#include <thread>

/// A bus of its own with a service for notifications on it, which notes what it shows.
class PrivateDesktop
{
public:
    // Without a service the bus runs but nobody owns the name on it. _connection then stays null,
    // so Click needs a desktop that has a service.
    explicit PrivateDesktop(bool hasService = true)
    {
        const std::string rules = Content::Folder() / "../tests/reports/bus.conf";
        // --nofork keeps the daemon in this very process, which the destructor later signals and
        // waits for.
        _daemon = g_subprocess_new(G_SUBPROCESS_FLAGS_STDOUT_PIPE, nullptr, "dbus-daemon", "--nofork",
                                   "--print-address", "--config-file", rules.c_str(), nullptr);
        if (!_daemon)
            throw std::runtime_error("dbus-daemon can't be started");
        // Read byte by byte up to the newline, since the daemon keeps the pipe open and waiting
        // for its end would block. A daemon that quits early ends the loop too.
        for (char letter;
             g_input_stream_read(g_subprocess_get_stdout_pipe(_daemon), &letter, 1, nullptr, nullptr) == 1 &&
             letter != '\n';)
            address += letter;
        if (!hasService)
            return;
        _thread = std::thread([this] { Serve(); });
        // Blocks until Serve sets the flag. By then _connection is filled in, which Click relies
        // on.
        _isServing.wait(false);
    }
    ~PrivateDesktop()
    {
        // The flag comes before the wake-up: the loop in Serve may be blocked in an iteration, and
        // when it is woken it has to find the flag set.
        _isOver = true;
        g_main_context_wakeup(_context);
        if (_thread.joinable())
            _thread.join();
        g_main_context_unref(_context);
        g_subprocess_send_signal(_daemon, SIGTERM);
        g_subprocess_wait(_daemon, nullptr, nullptr);
        g_object_unref(_daemon);
    }

    std::string address;

    /// By their numbers, which count from 1.
    std::map<std::uint32_t, std::string> Shown() const
    {
        const std::scoped_lock guard(_lock);
        return _shown;
    }
    void Click(std::uint32_t number) const
    {
        // Without a destination the signal goes to whoever listens. "default" is the action for a
        // click on the notification itself. A GDBusConnection may be used from several threads, so
        // the test's thread can send on it.
        g_dbus_connection_emit_signal(_connection, nullptr, path, name, "ActionInvoked",
                                      g_variant_new("(us)", number, "default"), nullptr);
    }

private:
    static constexpr const char* name = "org.freedesktop.Notifications";
    static constexpr const char* path = "/org/freedesktop/Notifications";

    void Serve()
    {
        // GDBus delivers calls to the context that is the thread's default when the object is
        // registered. This must therefore come first, and Answer then runs in the loop below.
        g_main_context_push_thread_default(_context);
        _connection =
            g_dbus_connection_new_for_address_sync(address.c_str(),
                                                   GDBusConnectionFlags(G_DBUS_CONNECTION_FLAGS_AUTHENTICATION_CLIENT |
                                                                        G_DBUS_CONNECTION_FLAGS_MESSAGE_BUS_CONNECTION),
                                                   nullptr, nullptr, nullptr);
        GDBusNodeInfo* node = g_dbus_node_info_new_for_xml(R"(<node><interface name="org.freedesktop.Notifications">
            <method name="GetCapabilities"><arg type="as" direction="out"/></method>
            <method name="CloseNotification"><arg type="u"/></method>
            <method name="Notify"><arg type="s"/><arg type="u"/><arg type="s"/><arg type="s"/><arg type="s"/>
                <arg type="as"/><arg type="a{sv}"/><arg type="i"/><arg type="u" direction="out"/></method>
            </interface></node>)",
                                                           nullptr);
        static const GDBusInterfaceVTable methods{&Answer, nullptr, nullptr, {}};
        const unsigned object =
            g_dbus_connection_register_object(_connection, path, node->interfaces[0], &methods, this, nullptr, nullptr);
        // Requested after the object is registered, so whoever sees the name finds an object that
        // answers.
        g_variant_unref(g_dbus_connection_call_sync(_connection, "org.freedesktop.DBus", "/", "org.freedesktop.DBus",
                                                    "RequestName", g_variant_new("(su)", name, 0u), nullptr,
                                                    G_DBUS_CALL_FLAGS_NONE, -1, nullptr, nullptr));
        _isServing = true;
        _isServing.notify_one();
        while (!_isOver)
            g_main_context_iteration(_context, true);
        g_dbus_connection_unregister_object(_connection, object);
        g_dbus_node_info_unref(node);
        g_object_unref(_connection);
        g_main_context_pop_thread_default(_context);
    }

    // GDBus turns away methods that the XML above doesn't list, so the last branch can only be
    // CloseNotification.
    static void Answer(GDBusConnection*, const char*, const char*, const char*, const char* method, GVariant* arguments,
                       GDBusMethodInvocation* call, void* self)
    {
        auto& desktop = *static_cast<PrivateDesktop*>(self);
        const std::scoped_lock guard(desktop._lock);
        GVariant* answer = nullptr;
        if (method == std::string_view("GetCapabilities"))
            answer = g_variant_new_parsed("(['actions', 'body-markup'],)");
        else if (method == std::string_view("Notify"))
        {
            // The body is the fifth argument, after application, number to replace, icon and
            // title. "&s" borrows the text from the arguments, and the map makes its own copy. The
            // number to replace isn't looked at, so every Notify gets a new one.
            const char* body = nullptr;
            g_variant_get_child(arguments, 4, "&s", &body);
            desktop._shown[++desktop._lastNumber] = body;
            answer = g_variant_new("(u)", desktop._lastNumber);
        }
        else
        {
            std::uint32_t number = 0;
            g_variant_get(arguments, "(u)", &number);
            desktop._shown.erase(number);
        }
        // After a close the answer is still null, which sends an empty reply.
        g_dbus_method_invocation_return_value(call, answer);
    }

    GSubprocess* _daemon = nullptr;
    // Made even without a service, since the destructor wakes and releases it in either case.
    GMainContext* const _context = g_main_context_new();
    GDBusConnection* _connection = nullptr;
    std::atomic<bool> _isServing = false, _isOver = false;
    mutable std::mutex _lock;
    std::map<std::uint32_t, std::string> _shown;
    std::uint32_t _lastNumber = 0;
    std::thread _thread;
};
