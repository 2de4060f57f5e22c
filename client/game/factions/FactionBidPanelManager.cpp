#include "client/game/factions/FactionBidPanelManager.h"

#include "client/core/Texts.h"
#include "client/game/factions/FactionSelectorManager.h"

#include <QPointer>

namespace ulvar {

namespace {

constexpr int HighestBid = 99;

}  // namespace

FactionBidPanelManager::FactionBidPanelManager() {
    for (Counter*& bid : bids_) {
        bid = new Counter(this);
        bid->MaxValue = HighestBid;
    }
}

void FactionBidPanelManager::DoFactionBid(const Guid& playerId, const std::vector<Faction>& factions) {
    factions_ = factions;
    for (Counter* bid : bids_) bid->SetValue(0);
    Ask(playerId, Translate("CallToAction/FactionBid"));

    // The same in the bar, for when the panel is out of the way
    ports::ActionBar& bar = ports::ActionBar::Instance();
    std::vector<QPointer<Counter>> counters;
    for (const Faction faction : factions) {
        counters.push_back(bar.AddCounter(ProfileOf(faction).Name, 0, 0, HighestBid));
    }
    bar.AddAction({.Text = Translate("Factions/SendBids"),
                   .Act =
                       [this, counters] {
                           for (std::size_t i = 0; i < counters.size(); i++) {
                               if (counters[i]) bids_.at(i)->SetValue(counters[i]->Value());
                           }
                           confirm();
                       },
                   .Sign = "check"});
    Show();
}

QList<int> FactionBidPanelManager::Factions() const {
    QList<int> factions;
    for (const Faction faction : factions_) factions.push_back(+faction);
    return factions;
}

void FactionBidPanelManager::confirm() {
    const Guid playerId = std::exchange(playerId_, {});
    if (playerId.IsEmpty()) return;
    std::vector<int> bids;
    for (std::size_t i = 0; i < factions_.size(); i++) bids.push_back(bids_.at(i)->Value());
    Close();
    MessageManager::Instance().RequestCompleteIntegerList(playerId, bids, gameId_);
    MessageManager::Instance().RequestEndTurn(playerId, gameId_);
}

void FactionBidPanelManager::viewBoard(int index) {
    ports::FactionBoardPanelManager& board = ports::FactionBoardPanelManager::Instance();
    board.SetSelectedPlayerId(playerId_);
    board.Preview(factions_.at(static_cast<std::size_t>(index)));
}

void FactionBidPanelManager::openRules() { OpenBiddingRules(); }

}  // namespace ulvar
