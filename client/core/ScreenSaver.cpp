#include "client/core/ScreenSaver.h"

#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusPendingCallWatcher>
#include <QGuiApplication>
#include <limits>
#include <optional>

namespace ulvar {

namespace {

QDBusMessage Call(const QString& method, const QVariantList& arguments) {
    QDBusMessage call = QDBusMessage::createMethodCall("org.freedesktop.ScreenSaver", "/org/freedesktop/ScreenSaver",
                                                       "org.freedesktop.ScreenSaver", method);
    call.setArguments(arguments);
    return call;
}

/// Ends a request by the number in its answer, however late the answer comes.
void End(const QDBusPendingCall& request) {
    auto* wait = new QDBusPendingCallWatcher(request, qGuiApp);
    QObject::connect(wait, &QDBusPendingCallWatcher::finished, [](QDBusPendingCallWatcher* answer) {
        if (!answer->isError()) QDBusConnection::sessionBus().send(Call("UnInhibit", answer->reply().arguments()));
        answer->deleteLater();
    });
}

}  // namespace

void KeepScreenOn() {
    // Without this variable there is no desktop session, and Qt would start a message bus of its own.
    if (!qEnvironmentVariableIsSet("DBUS_SESSION_BUS_ADDRESS")) return;
    const auto follow = [request = std::optional<QDBusPendingCall>()](Qt::ApplicationState state) mutable {
        if (request) End(*request);
        request.reset();
        if (state != Qt::ApplicationActive) return;
        // The answer may take any time: without the number in it, the request couldn't be ended.
        request = QDBusConnection::sessionBus().asyncCall(Call("Inhibit", {"Ulvar", "A game is open"}),
                                                          std::numeric_limits<int>::max());
    };
    QObject::connect(qGuiApp, &QGuiApplication::applicationStateChanged, follow);
}

}  // namespace ulvar
