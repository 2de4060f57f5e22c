#pragma once

#include <QObject>
#include <QPointer>

namespace ulvar {

/// Owns callbacks as long as people look at the same thing: a person's profile, a lobby, a list. Whoever shows
/// something else begins anew, and answers to what was asked before come to nothing, as those for an object that is
/// gone:
///
///     list_.Begin();
///     ports::Platform::Instance().Call(LobbyCalls::MyLobbys).Done(list_, [this](const auto& reply) { Show(reply); });
///
/// Every Manager has one of its own, for whose callbacks `this` is enough.
class Visit {
public:
    /// One within another ends with that, too.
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
