#pragma once

#include "client/commands/core/GameHolder.h"
#include "client/commands/core/Lifecycle.h"
#include "client/foundation/dialogs/Cover.h"

namespace ulvar {

/// Covers the game until the platform has answered, so that the user can't play on or take moves back meanwhile. After
/// a few seconds the cover offers the way to the menu.
template <typename Reply>
Promise<Reply> WaitForPlatform(const Promise<Reply>& reply, const QString& text, const Guid& gameId) {
    if (reply.IsFulfilled()) return reply;
    const std::function<void()> uncover = Cover(
        nullptr, text, [] { Lifecycle::RequestBackToMenu(false); }, 4, Translate("Generic/ToMenu"));
    return reply.Always([=] {
        if (GameHolder::Instance().CurrentGameGuid() == gameId) uncover();
    });
}

}  // namespace ulvar
