#pragma once

#include "client/commands/core/GameHolder.h"
#include "client/commands/core/Lifecycle.h"
#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"

namespace ulvar {

/// Covers the game until the platform has answered, so that nobody plays on or takes moves back meanwhile. After a few
/// seconds people may leave instead.
template <typename Reply>
Promise<Reply> WaitForPlatform(const Promise<Reply>& reply, const QString& text, const Guid& gameId) {
    constexpr double patienceSeconds = 4;
    if (reply.IsFulfilled()) return reply;
    ports::LoadingBlockerManager::Instance().ShowBlock(
        text, Translate("Generic/ToMenu"), [] { Lifecycle::RequestBackToMenu(false); }, patienceSeconds);
    return reply.Always([gameId] {
        const bool isOnScreen = GameHolder::Instance().CurrentGameGuid() == gameId;
        if (isOnScreen) ports::LoadingBlockerManager::Instance().HideBlock();
    });
}

}  // namespace ulvar
