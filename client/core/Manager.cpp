#include "client/core/Manager.h"

#include "client/core/Guard.h"
#include "client/core/Texts.h"

#include <QMetaMethod>
#include <QQmlEngine>

namespace ulvar {

Manager::Manager(QObject* parent) : Changing(parent) {
    QQmlEngine::setObjectOwnership(this, QQmlEngine::CppOwnership);
    // The properties that QML has read may contain texts.
    connect(&SpokenLanguage::Instance(), &SpokenLanguage::changed, this, &Manager::changed);
}

// Every class's qt_metacall asks its base class first, and does nothing when the base returns a negative number. So
// this function makes the whole call a second time inside the guard; `guarded_` lets that second call pass.
int Manager::qt_metacall(QMetaObject::Call call, int id, void** arguments) {
    if (call != QMetaObject::InvokeMetaMethod || guarded_) {
        guarded_ = false;
        return Changing::qt_metacall(call, id, arguments);
    }
    const QByteArray method = metaObject()->method(id).name();
    Guard(method, [&] {
        guarded_ = true;
        qt_metacall(call, id, arguments);
    });
    return -1;
}

}  // namespace ulvar
