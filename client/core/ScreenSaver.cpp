#include "client/core/ScreenSaver.h"

#include <QDBusConnection>
#include <QDBusMessage>

namespace ulvar {

void KeepScreenOn() {
    // Without this variable there is no desktop session, and Qt would start a message bus of its own.
    if (!qEnvironmentVariableIsSet("DBUS_SESSION_BUS_ADDRESS")) return;
    QDBusMessage request = QDBusMessage::createMethodCall("org.freedesktop.ScreenSaver", "/org/freedesktop/ScreenSaver",
                                                          "org.freedesktop.ScreenSaver", "Inhibit");
    request.setArguments({"Ulvar", "A game is open"});
    // The desktop ends the request by itself when the program has ended.
    QDBusConnection::sessionBus().send(request);
}

}  // namespace ulvar
