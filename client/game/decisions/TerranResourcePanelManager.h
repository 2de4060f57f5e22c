#pragma once

#include "client/elements/EffectLine.h"
#include "client/foundation/widgets/Counter.h"
#include "client/game/decisions/QuestionPanel.h"
#include "client/ports/game/Decisions.h"

#include <array>

namespace ulvar {

/// Asks which resources the player takes for the power that comes back from the Vessa area. All of it has to be spent.
class TerranResourcePanelManager : public QuestionPanel<ports::TerranResourcePanelManager> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(int power MEMBER power_ NOTIFY changed)
    Q_PROPERTY(int left READ Left NOTIFY changed)
    Q_PROPERTY(QList<ulvar::Counter*> counters READ Counters CONSTANT)
    /// For each resource, its sign and the price of one.
    Q_PROPERTY(QList<ulvar::EffectPart> prices READ Prices NOTIFY changed)

public:
    TerranResourcePanelManager();

    void DoTerranResourceExchange(const Guid& playerId, int power) override;

    int Left() const;
    QList<Counter*> Counters() const { return {counters_.begin(), counters_.end()}; }
    QList<EffectPart> Prices() const;

    Q_INVOKABLE void confirm();

private:
    void SetBounds();

    int power_ = 0;
    /// The price of each resource in power, as in any other exchange.
    std::array<int, 4> costs_{1, 1, 1, 1};
    /// How much the player takes of credits, ore, knowledge and QIC, in the order of the answer.
    std::array<Counter*, 4> counters_{new Counter(this), new Counter(this), new Counter(this), new Counter(this)};
    /// The counters in the action bar, while the bar lists the choices.
    std::array<QPointer<Counter>, 4> inBar_;
};

}  // namespace ulvar
