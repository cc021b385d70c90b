/*
 * Speaks to the desktop's notification service over D-Bus. The constructor connects and listens
 * for clicks; Notify gives the number by which Close and the clicks refer to a message. Requests
 * go through Call, which blocks until an answer, the time limit or the cancellable ends it, and
 * which gives nothing when the connection failed. HasService should come before Notify, since it
 * learns whether the service reads bodies as markup.
 */
#include "reports/notifications/NotificationBus.h"

#include <gio/gio.h>

namespace
{
constexpr const char* serviceName = "org.freedesktop.Notifications";
constexpr const char* servicePath = "/org/freedesktop/Notifications";
constexpr const char* applicationName = "Fenwoble";
constexpr int answerMilliseconds = 5000;

// Takes over a string that GLib has allocated and frees it. The text must not be null.
std::string TakeText(char* text)
{
    const std::string copy = text;
    g_free(text);
    return copy;
}

void HearAction(GDBusConnection*, const char*, const char*, const char*, const char*, GVariant* arguments,
                void* clicked)
{
    // The signal carries a number and the name of an action. The name is passed over, since Notify
    // offers a single action.
    if (!g_variant_is_of_type(arguments, G_VARIANT_TYPE("(us)")))
        return;
    std::uint32_t number = 0;
    g_variant_get_child(arguments, 0, "u", &number);
    (*static_cast<const NotificationBus::Clicked*>(clicked))(number);
}
}

std::string NotificationBus::SessionAddress()
{
    // GIO's own search would start a bus where there is none.
    if (const char* address = std::getenv("DBUS_SESSION_BUS_ADDRESS"))
        return address;
    // With /run/user/1000 this gives unix:path=/run/user/1000/bus. The folder is escaped because
    // some characters have a meaning of their own in a D-Bus address.
    const char* folder = std::getenv("XDG_RUNTIME_DIR");
    return folder ? fmt::format("unix:path={}/bus", TakeText(g_dbus_address_escape_value(folder))) : "";
}

NotificationBus::NotificationBus(const std::string& address, GCancellable* stop, Clicked clicked)
    : _stop(stop), _clicked(std::move(clicked))
{
    // The second flag makes GIO greet the bus with Hello, without which a message bus accepts no
    // other calls.
    const auto flags = GDBusConnectionFlags(G_DBUS_CONNECTION_FLAGS_AUTHENTICATION_CLIENT |
                                            G_DBUS_CONNECTION_FLAGS_MESSAGE_BUS_CONNECTION);
    _connection = g_dbus_connection_new_for_address_sync(address.c_str(), flags, nullptr, stop, nullptr);
    // GIO keeps the bare address of _clicked. That holds because the object can't be copied and
    // the destructor ends the subscription.
    if (_connection)
        _subscription = g_dbus_connection_signal_subscribe(_connection, serviceName, serviceName, "ActionInvoked",
                                                           servicePath, nullptr, G_DBUS_SIGNAL_FLAGS_NONE, HearAction,
                                                           const_cast<Clicked*>(&_clicked), nullptr);
}

NotificationBus::~NotificationBus()
{
    if (!_connection)
        return;
    g_dbus_connection_signal_unsubscribe(_connection, _subscription);
    g_object_unref(_connection);
}

std::shared_ptr<GVariant> NotificationBus::Call(const char* method, GVariant* arguments, const char* answerType)
{
    // A new GVariant has a floating reference, which the call would take over. Sinking it here
    // frees the arguments even when there is no connection and no call is made.
    const std::shared_ptr<GVariant> held(g_variant_ref_sink(arguments), g_variant_unref);
    GVariant* answer = _connection
                           ? g_dbus_connection_call_sync(_connection, serviceName, servicePath, serviceName, method,
                                                         arguments, G_VARIANT_TYPE(answerType), G_DBUS_CALL_FLAGS_NONE,
                                                         answerMilliseconds, _stop, nullptr)
                           : nullptr;
    return answer ? std::shared_ptr<GVariant>(answer, g_variant_unref) : nullptr;
}

bool NotificationBus::HasService()
{
    const auto answer = Call("GetCapabilities", g_variant_new("()"), "(as)");
    if (!answer)
        return false;
    const char** capabilities = nullptr;
    // This format allocates only the array; the strings in it still belong to the answer. So the
    // array alone is freed, and the answer must outlive its use.
    g_variant_get(answer.get(), "(^a&s)", &capabilities);
    _readsMarkup = g_strv_contains(capabilities, "body-markup");
    g_free(capabilities);
    return true;
}

std::optional<std::uint32_t> NotificationBus::Notify(const GameNotification& notification, NotificationStyle style)
{
    constexpr unsigned char low = 0, normal = 1;
    GVariantDict hints;
    g_variant_dict_init(&hints, nullptr);
    g_variant_dict_insert(&hints, "urgency", "y", style == NotificationStyle::None ? low : normal);
    // None and NoSound lie below Default and are silent; Default and Popup may sound. Only None
    // lowers the urgency.
    g_variant_dict_insert(&hints, "suppress-sound", "b", gboolean(style < NotificationStyle::Default));

    const std::string title = notification.Title.empty() ? applicationName : notification.Title;
    // D-Bus carries only valid UTF-8, and the escaping expects it too, so the repair comes first.
    // Escaping is left to services that read markup, as others would show the escapes as plain
    // text.
    std::string body = TakeText(g_utf8_make_valid(notification.Body.c_str(), -1));
    if (_readsMarkup)
        body = TakeText(g_markup_escape_text(body.c_str(), -1));
    const char* const actions[] = {"default", applicationName, nullptr}; // a click anywhere on it
    constexpr int usualTime = -1;
    // The 0 after the name means that no earlier notification is replaced, so each call shows a
    // new one.
    const auto answer = Call("Notify",
                             g_variant_new("(susss^as@a{sv}i)", applicationName, 0u, "", title.c_str(), body.c_str(),
                                           actions, g_variant_dict_end(&hints), usualTime),
                             "(u)");
    if (!answer)
        return {};
    std::uint32_t number = 0;
    g_variant_get(answer.get(), "(u)", &number);
    return number;
}

void NotificationBus::Close(std::uint32_t number)
{
    Call("CloseNotification", g_variant_new("(u)", number), "()");
}
