/*
 * Lets a player swap resources, from a panel with a counter or straight from the action bar.
 * Exchanges can be made between DoAnyAction and AnyActionDone; outside that time the panel just
 * displays them. Choose stores a name in chosen_, and Arm then decides whether the exchange can be
 * made and how high the counter goes. The exchange is looked up by that name again at each use, so
 * it follows the player's present list. confirm turns it and the count into a list of ids, sends
 * that as the answer and clears the choice.
 */
#include "client/game/decisions/ExchangePanelManager.h"

#include "client/commands/core/MessageManager.h"
#include "client/core/Texts.h"
#include "client/elements/Effect.h"
#include "client/game/actions/WhyNot.h"
#include "client/game/decisions/Asked.h"
#include "client/game/decisions/Priced.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/game/Players.h"
#include "client/ports/tutorial/Tutorial.h"
#include "rules/economy/Expenses.h"
#include "rules/economy/Holdings.h"
#include "rules/economy/Power.h"

#include <algorithm>

namespace ulvar {

namespace {

using Exchanges::Exchange;

/// The player whose exchanges the panel shows: the one at this device who has the turn, otherwise the one in focus.
const Player* Trader() {
    const Player* asked = AskedPlayerOrNull();
    if (asked && Contains(GameHolder::Instance().CurrentGame().LocalPlayers, asked->Id)) return asked;
    const std::shared_ptr<const Game> game = ShownGame();
    return game ? game->Players.Find(ports::PlayerInfoManager::Instance().FocusPlayer()) : nullptr;
}

// Returns a copy, so the result outlives the list built here. A result also means that Trader()
// isn't null, which Description, Spent, Gained and Arm rely on when they dereference it.
std::optional<Exchange> FindExchange(const QString& name) {
    const Player* player = Trader();
    if (!player) return {};
    const std::vector<Exchange> all = Exchanges::Of(*player);
    const auto found = std::ranges::find(all, name, &Exchange::Name);
    return found == all.end() ? std::nullopt : std::optional(*found);
}

bool IsBurning(const Exchange& exchange, const Player& player) { return exchange.Action == player.BurnPowerAction; }

/// What an exchange takes from the player, and what it brings.
struct Trade {
    QList<EffectPart> Spent;
    QList<EffectPart> Gained;
    /// Whether the player has no room for everything that the exchange brings.
    bool IsLossy = false;
};

/// What burning power takes and brings. Both are power, because burning only moves tokens.
Trade BurningOf(int times) { return {{{"power", QString::number(2 * times)}}, {{"power", QString::number(times)}}}; }

// Works out the trade for so many times. An exchange that the player can't pay for even once is
// shown with its nominal cost and gain for a single time.
Trade TradeOf(const Exchange& exchange, int times, const Player& player) {
    if (IsBurning(exchange, player)) return BurningOf(times);
    const bool isPossible = PreconditionController::HasResources(player, exchange.Cost, true);
    if (!isPossible) return {AmountsOf(PlayerController::InWholeTokens(player, exchange.Cost)), GainsOf(exchange.Gain)};

    const PlayerController::Expense expense =
        PlayerController::ExpenseOf(player, Exchanges::Answer(exchange, times, player), {});
    Trade trade{.Spent = AmountsOf(expense.Taken)};
    if (expense.Brainstone) trade.Spent.push_back({"brainstone", {}});
    ResourceList gained = exchange.Gain;
    for (auto& [resource, amount] : gained) {
        const auto come = std::ranges::find(expense.Back, resource, &ResourceAndAmount::Resource);
        // std::exchange puts the amount that comes back into the list and hands out the old one
        // for the comparison. With a gain of 1, times 3 and room for 2, amount becomes 2 and most
        // 3, so the trade is lossy. A resource missing from Back counts as 0.
        const int most = std::exchange(amount, come == expense.Back.end() ? 0 : come->Amount) * times;
        trade.IsLossy |= amount < most;
    }
    trade.Gained = GainsOf(gained);
    return trade;
}

/// Leaves out the number 1, except beside power, which is spent by the piece.
QList<EffectPart> Brief(QList<EffectPart> parts) {
    for (EffectPart& part : parts) {
        if (part.Number == "1" && part.Sign != "power") part.Number.clear();
    }
    return parts;
}

}  // namespace

ExchangePanelManager::ExchangePanelManager() {
    counter_.MinValue = 1;
    CountFromOne(1);
    // Spent, Gained and Description depend on the count, so a change of it has to refresh the
    // view.
    connect(&counter_, &Counter::valueChanged, this, [this](int value) {
        ports::TutorialManager& guide = ports::TutorialManager::Instance();
        if (value == guide.AllowedIncreaseExchangeValue()) guide.Happened(Step::IncreaseExchange, value);
        UpdateView();
    });
}

void ExchangePanelManager::DoAnyAction(const Guid&) {
    isOpen_ = true;
    // An action since then may have used up what the exchange costs.
    if (const auto exchange = FindExchange(chosen_)) Arm(*exchange);
    UpdateView();
}

void ExchangePanelManager::AnyActionDone() {
    // chosen_ stays, so that DoAnyAction can arm the same exchange again.
    isOpen_ = false;
    UpdateView();
}

void ExchangePanelManager::Reset() {
    GamePanel::Reset();
    isOpen_ = false;
    Deselect();
}

bool ExchangePanelManager::Show() {
    // A panel already in view keeps its choice and its mark on the exchange made last; a fresh
    // opening clears both.
    if (Shown()) return true;
    if (!GamePanel::Show()) return false;
    made_.clear();
    Deselect();
    for (const char* sound : {"Exchange", "HALStart"}) ports::SoundManager::Instance().Play(sound);
    return true;
}

void ExchangePanelManager::Deselect() {
    chosen_.clear();
    isArmed_ = false;
    CountFromOne(1);
    UpdateView();
}

// Restarts the counter at 1 with a new upper limit. Validate is taken out meanwhile, because in
// the tutorial it answers a value that isn't higher with the present one, which would block the
// way back to 1. The value is set without a signal, so callers refresh the view themselves.
void ExchangePanelManager::CountFromOne(int most) {
    counter_.ValidateValue = [](int value) { return value; };
    counter_.MaxValue = most;
    counter_.SetValueWithoutNotify(1);
    counter_.ValidateValue = [this](int value) { return Validate(value); };
}

// What the panel shows

QList<ExchangeOffer> ExchangePanelManager::Offers() const {
    const Player* player = Trader();
    const std::shared_ptr<const Game> game = ShownGame();
    QList<ExchangeOffer> offers;
    if (!player || !game) return offers;
    // choose takes an index into this order, so both have to walk Exchanges::Of unsorted.
    for (const Exchange& exchange : Exchanges::Of(*player)) {
        const Trade trade = TradeOf(exchange, 1, *player);
        offers.push_back({.Name = exchange.Name,
                          .Spent = Brief(trade.Spent),
                          .Gained = Brief(trade.Gained),
                          .Open = isOpen_ && Exchanges::CanMake(exchange, *game, *player),
                          .Chosen = exchange.Name == chosen_,
                          .IsLast = exchange.Name == made_,
                          .Burns = IsBurning(exchange, *player)});
    }
    return offers;
}

QString ExchangePanelManager::Description() const {
    const auto exchange = FindExchange(chosen_);
    if (!exchange) return Translate("Exchanges/ChooseOne");
    const bool isLossy = TradeOf(*exchange, counter_.Value(), *Trader()).IsLossy;
    return Translate("Exchanges/" + (isLossy ? "NoRoom" : chosen_ + "Description"));
}

QList<EffectPart> ExchangePanelManager::Spent() const {
    const auto exchange = FindExchange(chosen_);
    return exchange ? TradeOf(*exchange, counter_.Value(), *Trader()).Spent : QList<EffectPart>();
}

QList<EffectPart> ExchangePanelManager::Gained() const {
    const auto exchange = FindExchange(chosen_);
    return exchange ? TradeOf(*exchange, counter_.Value(), *Trader()).Gained : QList<EffectPart>();
}

// What the player does

void ExchangePanelManager::choose(int offer) {
    const Player* player = Trader();
    const std::vector<Exchange> all = player ? Exchanges::Of(*player) : std::vector<Exchange>();
    // The turn may have gone on since the player saw the list, and not all factions have the same exchanges.
    if (offer < std::ssize(all)) Choose(all[static_cast<std::size_t>(offer)].Name);
}

void ExchangePanelManager::Choose(const QString& name) {
    const std::optional<Exchange> exchange = FindExchange(name);
    ports::TutorialManager& guide = ports::TutorialManager::Instance();
    if (!exchange || !guide.Allows(Step::SelectExchange, exchange->Action->EnumeratedId)) return;
    // An exchange that can't be made may still be chosen: the panel then describes it, but Arm
    // leaves isArmed_ false and confirm stops.
    chosen_ = name;
    Arm(*exchange);
    UpdateView();
    ports::Bar().Redraw();
    guide.Happened(Step::SelectExchange, exchange->Action->EnumeratedId);
}

void ExchangePanelManager::Arm(const Exchange& exchange) {
    const Player& player = *Trader();
    isArmed_ = isOpen_ && Exchanges::CanMake(exchange, AskedGame(), player);
    CountFromOne(isArmed_ ? Exchanges::MostTimes(exchange, player) : 1);
}

int ExchangePanelManager::Validate(int value) const {
    const Player* player = Trader();
    // A brainstone alone in bowl III buys three credits or one, never two.
    const bool isBrainstone = chosen_ == "Exch1pw1c" && value == 2 && player && player->Faction == Faction::Vazerod &&
                              player->Resources[Resource::Power3] == 0 && player->BrainstoneLocation == 2;
    // From 1, a step up to 2 becomes 3; from 3, a step down to 2 becomes 1.
    if (isBrainstone) return counter_.Value() < 3 ? 3 : 1;

    const ports::TutorialManager& guide = ports::TutorialManager::Instance();
    if (!guide.InTutorial()) return value;
    // In the tutorial the count can rise but not fall, and a value that the guide doesn't allow
    // leaves it as it is.
    return value > counter_.Value() && guide.Allows(Step::IncreaseExchange, value) ? value : counter_.Value();
}

void ExchangePanelManager::confirm() {
    const std::optional<Exchange> exchange = FindExchange(chosen_);
    // The answer must come from the player who is asked, so there is no fallback to the player in
    // focus as in Trader.
    const Player* player = AskedPlayerOrNull();
    ports::TutorialManager& guide = ports::TutorialManager::Instance();
    if (!exchange || !player || !CanConfirm() || !guide.Allows(Step::ConfirmExchange)) return;
    // The id and the answer are taken first: Deselect resets the counter, and nothing further down
    // reads through player any more.
    const Guid playerId = player->Id;
    const std::vector<Enumerated> answer = Exchanges::Answer(*exchange, counter_.Value(), *player);

    ports::GamePanelManager::Instance().AnyActionDone();
    MessageManager::Instance().RequestCompleteEnumList(playerId, answer, AskedGame().Id);
    made_ = exchange->Name;
    Deselect();
    ports::SoundManager::Instance().Play("HALConfirm");
    guide.Happened(Step::ConfirmExchange);
}

// The action bar lists the exchanges

std::vector<ports::ActionBar::Button> ExchangePanelManager::Choices(const std::vector<QString>& listed) {
    std::vector<ports::ActionBar::Button> choices;
    const Player* player = AskedPlayerOrNull();
    if (!player) return choices;
    const auto placeOf = [&](const Exchange& exchange) { return std::ranges::find(listed, exchange.Name); };
    std::vector<Exchange> exchanges = Exchanges::Of(*player);
    // Exchanges named in listed come first, in its order. The rest share the position
    // listed.end(), and the stable sort keeps them behind in the order of Exchanges::Of.
    std::ranges::stable_sort(exchanges, {}, placeOf);
    for (const Exchange& exchange : exchanges) {
        const bool isOpen = Exchanges::CanMake(exchange, AskedGame(), *player);
        // A listed exchange keeps its button when it can't be made, disabled and with the reason;
        // others are left out.
        if (!isOpen && placeOf(exchange) == listed.end()) continue;
        // The button can be pressed much later, so it keeps the name and Choose looks the exchange
        // up again. Arm sets the counter to 1, so a press makes the exchange once.
        const auto make = [this, name = exchange.Name] {
            Choose(name);
            confirm();
        };
        const ports::ActionBar::Button choice{.Text = Translate("Exchanges/" + exchange.Name + "Name"),
                                              .Act = make,
                                              .Name = exchange.Name,
                                              .Gain = exchange.Gain,
                                              .Enabled = isOpen,
                                              .WhyNot = WhyNot::Missing(*player, exchange.Cost)};
        const Enumerated id = exchange.Action->EnumeratedId;
        // An open exchange is priced by what making it once would take now; for a closed one the
        // nominal cost stands instead.
        choices.push_back(isOpen ? Priced(choice, PlayerController::ExpenseOf(*player, {{id}}, {}))
                                 : Priced(choice, *player, exchange.Cost));
    }
    return choices;
}

}  // namespace ulvar
