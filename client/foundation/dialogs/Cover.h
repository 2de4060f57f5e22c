#pragma once

#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"

namespace ulvar {

/// Covers the screen with a text, and returns a function that removes this cover. The function does nothing if another
/// cover has replaced this one. If the screen shows a message that must be read first, no cover appears.
///
/// After `patienceSeconds` a button `wayOut` appears, which removes the cover and calls `onLeave`. The cover also
/// disappears when the owner is deleted.
inline std::function<void()> Cover(const QObject* owner, const QString& text, std::function<void()> onLeave = {},
                                   double patienceSeconds = 15, const QString& wayOut = Translate("Generic/Cancel")) {
    ports::LoadingBlockerManager& blocker = ports::LoadingBlockerManager::Instance();
    const int before = blocker.Count();
    blocker.ShowBlock({text, wayOut, std::move(onLeave), patienceSeconds});
    const int cover = blocker.Count();
    const auto uncover = [=] {
        ports::LoadingBlockerManager& shown = ports::LoadingBlockerManager::Instance();
        if (cover != before && shown.Count() == cover) shown.HideBlock();
    };
    if (owner) QObject::connect(owner, &QObject::destroyed, uncover);
    return uncover;
}

/// Covers the screen until the platform has answered. After a few seconds the user can cancel: then the returned
/// promise is rejected, and a later answer is dropped. `reply` itself is rejected only after a failure, of which the
/// user has to be told.
///
///     CoverUntil(ports::LobbyHub::Instance().Join(id)).Done(this, [this](const Lobby& lobby) { Open(lobby); });
template <typename Reply>
Promise<Reply> CoverUntil(const Promise<Reply>& reply, const QString& text = Translate("Generic/Loading")) {
    if (reply.IsFulfilled()) return reply;
    const Deferred<Reply> answer;
    const std::function<void()> uncover = Cover(
        nullptr, text, [answer] { answer.Reject(); }, 4);
    const auto settle = [=](auto settled) {
        if (answer.IsFulfilled()) return;
        uncover();
        settled();
    };
    if constexpr (std::is_void_v<Reply>) {
        reply.Done([=] { settle([=] { answer.Resolve(); }); }).Fail([=] { settle([=] { answer.Reject(); }); });
    } else {
        reply.Done([=](const Reply& value) { settle([=] { answer.Resolve(value); }); }).Fail([=](const Reply& value) {
            settle([=] { answer.Reject(value); });
        });
    }
    return answer;
}

}  // namespace ulvar
