#pragma once

#include "client/elements/EffectLine.h"
#include "client/foundation/widgets/Counter.h"
#include "client/game/decisions/QuestionPanel.h"
#include "client/ports/game/Decisions.h"

#include <array>

namespace ulvar {

/// Power that comes back from the Vessa area buys resources, and all of it has to be spent.
class TerranResourcePanelManager : public QuestionPanel<ports::TerranResourcePanelManager> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(int power MEMBER power_ NOTIFY changed)
    Q_PROPERTY(int left READ Left NOTIFY changed)
    Q_PROPERTY(QList<ulvar::Counter*> counters READ Counters CONSTANT)
    /// What one of each costs, and its sign.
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
    /// In power, as in any other exchange.
    std::array<int, 4> costs_{1, 1, 1, 1};
    /// Credits, ore, knowledge and QIC, as in the answer.
    std::array<Counter*, 4> counters_{new Counter(this), new Counter(this), new Counter(this), new Counter(this)};
    /// The bar's, while it lists them.
    std::array<QPointer<Counter>, 4> inBar_;
};

}  // namespace ulvar
