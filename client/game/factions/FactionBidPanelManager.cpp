/*
 * Collects a bid for each faction on offer and sends them together as one answer. DoFactionBid
 * sets the counters to zero, ties each to a twin in the action bar and opens the panel; confirm
 * reads the panel's counters, closes it and ends the turn. On phones, the panel steps aside while
 * a faction's board is being viewed.
 */
#include "client/game/factions/FactionBidPanelManager.h"

#include "client/core/Texts.h"
#include "client/game/factions/FactionSelectorManager.h"
#include "client/game/panels/ToWhom.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/foundation/Widgets.h"

namespace ulvar {

namespace {

constexpr int HighestBid = 99;

}  // namespace

FactionBidPanelManager::FactionBidPanelManager() {
    // On phones viewBoard puts this panel aside in favour of the board, so the board has to go
    // when the panel comes back.
    connect(this, &FactionBidPanelManager::asideChanged, this, [this] {
        if (!IsAside() && ports::IsOnPhone()) ports::FactionBoardPanelManager::Instance().Hide();
    });
    for (Counter*& bid : bids_) {
        bid = new Counter(this);
        bid->MaxValue = HighestBid;
    }
}

void FactionBidPanelManager::DoFactionBid(const Guid& playerId, const std::vector<Faction>& factions) {
    factions_ = factions;
    // The counters are reused for each question, so without this the bids of an earlier one would
    // still stand.
    for (Counter* bid : bids_) bid->SetValue(0);
    const QString question = Translate("CallToAction/FactionBid");
    Ask(playerId, question);

    // The action bar has the same counters, for when the panel is out of the way.
    ports::ActionBar& bar = ports::Bar();
    for (std::size_t i = 0; i < factions.size(); i++) {
        Counter* const inBar = bar.AddCounter(ProfileOf(factions[i]).Name, 0, HighestBid);
        if (!inBar) continue;
        // Linked both ways, the two counters follow each other, so confirm can read bids_ alone,
        // wherever the player entered the bid.
        connect(inBar, &Counter::valueChanged, bids_.at(i), &Counter::SetValue);
        connect(bids_.at(i), &Counter::valueChanged, inBar, &Counter::SetValue);
    }
    bar.AddAction({.Text = Translate("Factions/SendBids"), .Act = [this] { confirm(); }, .Sign = "check"});
    Show();

    // Bids are secret, so people who share the device hand it over first.
    if (const QString next = ToWhom(question); next != question)
        ports::YesNoActionPanelManager::Instance().Show({.Text = next, .OnlyTells = true});
}

QList<int> FactionBidPanelManager::Factions() const {
    QList<int> factions;
    for (const Faction faction : factions_) factions.push_back(+faction);
    return factions;
}

void FactionBidPanelManager::confirm() {
    // Taking the id out lets a question be confirmed once; a repeated call finds it empty and
    // sends nothing.
    const Guid playerId = std::exchange(playerId_, {});
    if (playerId.IsEmpty()) return;
    std::vector<int> bids;
    for (std::size_t i = 0; i < factions_.size(); i++) bids.push_back(bids_.at(i)->Value());
    Close();
    // The next player at this device hasn't opened the faction's board.
    ports::FactionBoardPanelManager::Instance().Hide();
    MessageManager::Instance().RequestCompleteIntegerList(playerId, bids, gameId_);
    MessageManager::Instance().RequestEndTurn(playerId, gameId_);
}

void FactionBidPanelManager::viewBoard(int index) {
    ports::FactionBoardPanelManager& board = ports::FactionBoardPanelManager::Instance();
    // This has to come before Preview, because selecting a player clears the preview.
    board.SetSelectedPlayerId(playerId_);
    board.Preview(factions_.at(static_cast<std::size_t>(index)));
    if (ports::IsOnPhone()) PutAside(true);
}

void FactionBidPanelManager::openRules() { ExplainBidding(); }

}  // namespace ulvar
