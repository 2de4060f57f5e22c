#pragma once

#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"

namespace ulvar {

/// Covers the screen, and gives what takes this cover away again: only this one, whatever lies there by then. Where
/// something lies that people have to read first, there is no other cover.
///
/// People may leave after `patienceSeconds`, which does `onLeave`. It goes with its owner, too, as callbacks do:
/// whoever is led away meanwhile waits for nothing.
inline std::function<void()> Cover(const QObject* owner, const QString& text, const QString& wayOut,
                                   std::function<void()> onLeave, double patienceSeconds = 4) {
    ports::LoadingBlockerManager& blocker = ports::LoadingBlockerManager::Instance();
    const int before = blocker.Count();
    blocker.ShowBlock(text, wayOut, std::move(onLeave), patienceSeconds);
    const int cover = blocker.Count();
    const auto uncover = [=] {
        ports::LoadingBlockerManager& shown = ports::LoadingBlockerManager::Instance();
        if (cover != before && shown.Count() == cover) shown.HideBlock();
    };
    if (owner) QObject::connect(owner, &QObject::destroyed, uncover);
    return uncover;
}

/// Covers the screen until the platform has answered, and uncovers it. After a few seconds people may cancel: then the
/// promise is rejected, and the answer that comes late is dropped.
///
///     CoverUntil(ports::LobbyHub::Instance().Join(id)).Done(this, [this](const Lobby& lobby) { Open(lobby); });
template <typename Reply>
Promise<Reply> CoverUntil(const Promise<Reply>& reply, const QString& text = Translate("Generic/Loading")) {
    if (reply.IsFulfilled()) return reply;
    const Deferred<Reply> answer;
    const std::function<void()> uncover =
        Cover(nullptr, text, Translate("Generic/Cancel"), [answer] { answer.Reject(); });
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
