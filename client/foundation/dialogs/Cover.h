#pragma once

#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"

namespace ulvar {

/// Covers the screen until the platform has answered, and uncovers it. After a few seconds people may cancel: then the
/// promise is rejected, and the answer that comes late is dropped.
///
///     CoverUntil(ports::LobbyHub::Instance().Join(id)).Done(this, [this](const Lobby& lobby) { Open(lobby); });
template <typename Reply>
Promise<Reply> CoverUntil(const Promise<Reply>& reply, const QString& text = Translate("Generic/Loading")) {
    constexpr double patienceSeconds = 4;
    if (reply.IsFulfilled()) return reply;
    const Deferred<Reply> answer;
    const auto settle = [answer](auto settled) {
        // Once people have cancelled, the cover is somebody else's.
        if (answer.IsFulfilled()) return;
        ports::LoadingBlockerManager::Instance().HideBlock();
        settled();
    };
    ports::LoadingBlockerManager::Instance().ShowBlock(
        text, Translate("Generic/Cancel"), [answer] { answer.Reject(); }, patienceSeconds);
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
