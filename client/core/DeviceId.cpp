#include "client/core/DeviceId.h"

#include "client/core/Preferences.h"

#include <QUuid>

namespace ulvar {

QString DeviceId() {
    QString id = Prefs().GetString(pref::DeviceId, "null");
    if (id == "null") {
        id = QUuid::createUuid().toString(QUuid::WithoutBraces);
        Prefs().SetString(pref::DeviceId, id);
    }
    return id;
}

}  // namespace ulvar
