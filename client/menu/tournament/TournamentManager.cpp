#include "client/menu/tournament/TournamentManager.h"

#include "client/ports/identity/People.h"

namespace ulvar {

void TournamentManager::Init(const std::optional<KoTournament>& tournament) {
    tournament_ = tournament;
    if (!isOpen_) ports::MenuScreenManager::Instance().Bring(*this);
    Q_EMIT changed();
}

int TournamentManager::CurrentStage() const {
    if (!tournament_) return New;
    return tournament_->CompetitionState == CompetitionState::Open ? Players : Matches;
}

Guid TournamentManager::HostedTournament() const {
    const Guid account = ports::HalvexIdentityManager::Instance().HalvexId();
    const bool isHost = tournament_ && tournament_->PlayGroup && tournament_->PlayGroup->Owner == account;
    return isHost ? tournament_->Id : Guid();
}

void TournamentManager::back() {
    ports::MenuScreenManager& menu = ports::MenuScreenManager::Instance();
    menu.GoToTab(menu.Tab());
}

}  // namespace ulvar
