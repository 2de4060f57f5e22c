/*
 * Asks the platform for the lobby numbers, keeps the last answer and passes its invitations on to
 * the menu's badge. Answers and sign-outs both end in Take, so the badge and the listeners of
 * changed follow last_.
 */
#include "client/menu/lobby/LobbyCounts.h"

#include "client/core/Db.h"
#include "client/ports/menu/Start.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"

namespace ulvar {

LobbyCounts::LobbyCounts() {
    ports::LPManager::Instance().AddListener<ports::SignedOut>(this, [this](const auto&) { Take({}); });
}

void LobbyCounts::Take(const std::optional<LobbysInfoReplySignal>& counts) {
    last_ = counts;
    ports::MenuScreenManager::Instance().SetCount(MenuTab::Lobbys, last_ ? last_->MyInvitesCount : 0);
    Q_EMIT changed();
}

void LobbyCounts::Load() {
    question_.Begin();
    ports::Platform::Instance()
        .Call(LobbyCalls::LobbysInfo)
        .Done(question_, [this](const LobbysInfoReplySignal& reply) { Take(reply); })
        .Fail(this, [](const LobbysInfoReplySignal& reply) {
            // A failed request leaves the last numbers as they are.
            Db::LogError("Lobbies could not be counted: " + reply.Error.value_or(""));
        });
}

}  // namespace ulvar
