#pragma once

#include <QObject>
#include <QPointer>

namespace ulvar {

/// The owner of callbacks for one thing on a screen: a profile, a lobby, a list. When the screen shows something else,
/// it calls `Begin`, and the callbacks for the last thing are dropped:
///
///     list_.Begin();
///     ports::Platform::Instance().Call(LobbyCalls::MyLobbys).Done(list_, [this](const auto& reply) { Show(reply); });
///
/// Every Manager has a visit of its own; its callbacks take `this` as their owner.
class Visit {
public:
    /// A visit within another, `whole`, also ends when that one ends.
    explicit Visit(const Visit* whole = nullptr) : whole_(whole) {}
    ~Visit() { delete life_; }
    Visit(const Visit&) = delete;
    Visit& operator=(const Visit&) = delete;

    void Begin() { delete life_; }
    void BeWithin(const Visit& whole) {
        Begin();
        whole_ = &whole;
    }
    operator const QObject*() const { return Life(); }

private:
    QObject* Life() const {
        if (!life_) life_ = new QObject(whole_ ? whole_->Life() : nullptr);
        return life_;
    }

    const Visit* whole_;
    mutable QPointer<QObject> life_;
};

}  // namespace ulvar
