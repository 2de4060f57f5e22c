#pragma once

#include "client/core/Visit.h"

namespace ulvar {

/// An object whose properties QML reads again after each signal `changed`.
class Changing : public QObject {
    Q_OBJECT

public:
    using QObject::QObject;

Q_SIGNALS:
    void changed();
};

/// Base of every object that QML draws and clicks. It guards each slot and invokable that QML calls: an exception is
/// logged and doesn't reach Qt.
///
///     class YesNoPanel : public Manager {
///         Q_OBJECT
///         Q_PROPERTY(bool shown READ Shown NOTIFY changed)
///     public:
///         Q_INVOKABLE void confirm();
///
/// Functions that read a property are not guarded and must not throw: they ask `InstanceOrNull`, not `Instance`.
/// Managers belong to C++; QML never deletes one.
///
/// A manager's visit is the time for which it shows one thing, such as a lobby. A callback that is given to a promise
/// with `this` runs only during the same visit. The menu begins another visit whenever the user leaves the manager's
/// page. A callback that is given with `Anywhere()` runs as long as the manager lives:
///
///     hub.Call(LobbyCalls::Lobby, id).Done(this, [this](const LobbyReplySignal& reply) { Show(reply); });
///     hub.Call(LobbyCalls::CloseLobby, id).Fail(Anywhere(), [] { Say("The lobby is still open."); });
class Manager : public Changing {
public:
    explicit Manager(QObject* parent = nullptr);

    /// Begins another visit, because the manager shows something else or loads it anew. Old callbacks are dropped.
    void BeginVisit() { visit_.Begin(); }
    const Visit& CurrentVisit() const { return visit_; }
    /// Makes this manager part of a page: its visit ends whenever the page's visit ends.
    void BePartOf(const Manager& page) { visit_.BeWithin(page.visit_); }

    int qt_metacall(QMetaObject::Call call, int id, void** arguments) override;

protected:
    /// The owner for callbacks that must run whatever the manager shows by then.
    const QObject* Anywhere() const { return anywhere_; }

private:
    bool guarded_ = false;
    Visit visit_;
    Visit anywhere_;
};

}  // namespace ulvar
