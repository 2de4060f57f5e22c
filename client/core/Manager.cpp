#include "client/core/Manager.h"

#include "client/core/Guard.h"

#include <QMetaMethod>
#include <QQmlEngine>

namespace ulvar {

Manager::Manager(QObject* parent) : QObject(parent) { QQmlEngine::setObjectOwnership(this, QQmlEngine::CppOwnership); }

// Every class asks its base first and leaves off when the base has dealt with the call. So the call is made a second
// time from in here, inside the guard, and then finds its way past this function.
int Manager::qt_metacall(QMetaObject::Call call, int id, void** arguments) {
    if (call != QMetaObject::InvokeMetaMethod || guarded_) {
        guarded_ = false;
        return QObject::qt_metacall(call, id, arguments);
    }
    const QByteArray method = metaObject()->method(id).name();
    Guard(method, [&] {
        guarded_ = true;
        qt_metacall(call, id, arguments);
    });
    return -1;
}

}  // namespace ulvar
