#include "client/core/DeviceId.h"

#include "client/core/Preferences.h"

#include <QUuid>

namespace ulvar {

QString DeviceId() {
    constexpr auto preference = "halvexanalyticsdeviceid";
    QString id = Prefs().GetString(preference, "null");
    if (id == "null") {
        id = QUuid::createUuid().toString(QUuid::WithoutBraces);
        Prefs().SetString(preference, id);
    }
    return id;
}

}  // namespace ulvar
