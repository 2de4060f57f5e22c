#include "client/core/ScreenSaver.h"

#include <QDBusConnection>
#include <QDBusMessage>

namespace ulvar {

void KeepScreenOn() {
    // Without a session there is no bus, and asking for one would start it.
    if (!qEnvironmentVariableIsSet("DBUS_SESSION_BUS_ADDRESS")) return;
    QDBusMessage request = QDBusMessage::createMethodCall("org.freedesktop.ScreenSaver", "/org/freedesktop/ScreenSaver",
                                                          "org.freedesktop.ScreenSaver", "Inhibit");
    request.setArguments({"Ulvar", "A game is open"});
    // The desktop forgets it when the program has left the bus.
    QDBusConnection::sessionBus().send(request);
}

}  // namespace ulvar
