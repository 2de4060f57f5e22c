/*
 * Lets the player divide an amount of power among four purchases. The counters of the panel hold
 * the choice, and those in the action bar mirror it in both directions. Each change sets new
 * bounds from the power that is left. confirm() answers only when nothing is left.
 */
#include "client/game/decisions/TerranResourcePanelManager.h"

#include "client/core/Texts.h"
#include "client/elements/Effect.h"
#include "client/game/decisions/Asked.h"

#include <algorithm>

namespace ulvar {

namespace {

struct Purchase {
    Resource resource;
    Enumerated exchange;
};
// The index of a row is also the index in costs_, counters_ and inBar_, and the counts are sent in
// this order. Reordering the rows alone would change the answer's meaning.
constexpr std::array<Purchase, 4> Purchases{{{Resource::Credits, Enumerated::Exch1pw1c},
                                             {Resource::Ore, Enumerated::Exch3pw1o},
                                             {Resource::Knowledge, Enumerated::Exch4pw1k},
                                             {Resource::QIC, Enumerated::Exch4pw1q}}};

// The price is the first amount of the player's own exchange action, so it has to be looked up for
// each question.
int CostOf(Enumerated exchange, const Player& player) {
    const auto found =
        std::ranges::find(player.ExchangeActions, exchange, [](const auto& action) { return action->EnumeratedId; });
    if (found == player.ExchangeActions.end()) throw std::runtime_error("The player lacks an exchange");
    return (*found)->ResourcesAndAmounts.front().Amount;
}

}  // namespace

TerranResourcePanelManager::TerranResourcePanelManager() {
    // These counters belong to the panel and are connected once. Those of the action bar are new
    // for each question and are connected there.
    for (const Counter* counter : counters_) {
        connect(counter, &Counter::valueChanged, this, [this] {
            SetBounds();
            UpdateView();
        });
    }
}

int TerranResourcePanelManager::Left() const {
    int left = power_;
    for (std::size_t i = 0; i < Purchases.size(); i++) left -= counters_[i]->Value() * costs_[i];
    return left;
}

QList<EffectPart> TerranResourcePanelManager::Prices() const {
    QList<EffectPart> prices;
    for (std::size_t i = 0; i < Purchases.size(); i++) {
        prices.push_back({SignOf(Purchases[i].resource), QString::number(costs_[i])});
    }
    return prices;
}

/// Limits each counter to what the rest of the power can pay.
void TerranResourcePanelManager::SetBounds() {
    for (std::size_t i = 0; i < Purchases.size(); i++) {
        // With 7 power and one ore taken at a price of 3, 4 power is left. Ore may then go up to 1
        // + 4 / 3 = 2, and a resource that costs 4 up to 1.
        const int most = counters_[i]->Value() + Left() / costs_[i];
        for (Counter* counter : {counters_[i], inBar_[i].data()}) {
            if (!counter) continue;
            counter->MaxValue = most;
            Q_EMIT counter->changed();
        }
    }
}

void TerranResourcePanelManager::DoTerranResourceExchange(const Guid& playerId, int power) {
    power_ = power;
    const Player& player = AskedGame().Players[playerId];
    // The prices come first, because SetBounds() divides by them.
    for (std::size_t i = 0; i < Purchases.size(); i++) costs_[i] = CostOf(Purchases[i].exchange, player);
    // Set silently, since valueChanged would compute bounds while some counters still hold the
    // last answer.
    for (Counter* counter : counters_) counter->SetValueWithoutNotify(0);
    SetBounds();
    Ask(playerId, Translate("CallToAction/GainTerranResource").arg(power));
    ports::ActionBar& bar = ports::ActionBar::Instance();
    for (std::size_t i = 0; i < Purchases.size(); i++) {
        const QString label = QString("<power> %1 <right> <%2>").arg(costs_[i]).arg(SignOf(Purchases[i].resource));
        inBar_[i] = bar.AddCounter(label, 0, power / costs_[i]);
        if (!inBar_[i]) continue;
        connect(inBar_[i], &Counter::valueChanged, counters_[i], &Counter::SetValue);
        connect(counters_[i], &Counter::valueChanged, inBar_[i], &Counter::SetValue);
    }
    bar.AddAction(
        {.Text = Translate("Actions/Confirm"), .Act = [this] { confirm(); }, .Sign = "check", .Name = "ConfirmCounts"});
    Show();
}

void TerranResourcePanelManager::confirm() {
    // The panel shows how much is left.
    if (Left() != 0) return PutAside(false);
    std::vector<int> counts;
    for (const Counter* counter : counters_) counts.push_back(counter->Value());
    if (!Close()) return;
    MessageManager::Instance().RequestCompleteIntegerList(playerId_, counts, gameId_);
}

}  // namespace ulvar
