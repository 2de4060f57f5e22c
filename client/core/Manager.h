#pragma once

#include "client/core/Visit.h"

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
///
/// What a manager waits for ends with what it shows. The callbacks that it gives to promises with `this` are those of
/// its visit, and the menu begins another one whenever people leave its page:
///
///     hub.Call(LobbyCalls::Lobby, id).Done(this, [this](const LobbyReplySignal& reply) { Show(reply); });
///     hub.Call(LobbyCalls::CloseLobby, id).Fail(Anywhere(), [] { Say("The lobby is still open."); });
class Manager : public QObject {
public:
    explicit Manager(QObject* parent = nullptr);

    /// Something else is shown from now on, or the same anew: what was asked before comes to nothing.
    void BeginVisit() { visit_.Begin(); }
    const Visit& CurrentVisit() const { return visit_; }
    /// What it shows is part of a page, and ends with that.
    void BePartOf(const Manager& page) { visit_.BeWithin(page.visit_); }

    int qt_metacall(QMetaObject::Call call, int id, void** arguments) override;

protected:
    /// Owns callbacks that matter wherever people are by then.
    const QObject* Anywhere() const { return anywhere_; }

private:
    bool guarded_ = false;
    Visit visit_;
    Visit anywhere_;
};

}  // namespace ulvar
