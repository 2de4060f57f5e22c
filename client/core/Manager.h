#pragma once

#include <QObject>

namespace ulvar {

/// Base of every object that QML draws and clicks. It guards each slot and invokable that QML calls: what one throws
/// is logged and ends here.
///
///     class YesNoPanel : public Manager {
///         Q_OBJECT
///         Q_PROPERTY(bool shown READ Shown NOTIFY Changed)
///     public:
///         Q_INVOKABLE void confirm();
///
/// What reads a property is not guarded and must not throw: it asks `InstanceOrNull`, not `Instance`. Managers belong
/// to C++; QML never deletes one.
class Manager : public QObject {
public:
    explicit Manager(QObject* parent = nullptr);

    int qt_metacall(QMetaObject::Call call, int id, void** arguments) override;

private:
    bool guarded_ = false;
};

}  // namespace ulvar
