#pragma once

#include "client/foundation/widgets/Counter.h"
#include "client/game/decisions/QuestionPanel.h"
#include "client/ports/game/Factions.h"

#include <array>

namespace ulvar {

/// Asks how many points the player would pay for each faction on offer.
class FactionBidPanelManager : public QuestionPanel<ports::FactionBidPanelManager> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(QList<int> factions READ Factions NOTIFY changed)

public:
    FactionBidPanelManager();

    void DoFactionBid(const Guid& playerId, const std::vector<Faction>& factions) override;

    QList<int> Factions() const;
    Q_INVOKABLE ulvar::Counter* bid(int index) { return bids_.at(static_cast<std::size_t>(index)); }
    Q_INVOKABLE void confirm();
    Q_INVOKABLE void viewBoard(int index);
    Q_INVOKABLE void openRules();

private:
    std::vector<Faction> factions_;
    /// Child objects, so that the counters outlive the panel that shows them.
    std::array<Counter*, 4> bids_;
};

}  // namespace ulvar
