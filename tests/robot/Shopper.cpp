/*
 * Finds out whether a player can have something on a hex, and at what price, by playing it on
 * copies of the game. Try() copies the game, makes the choice and lets Pay() answer the questions
 * about payment. Shopper first does this with the real stocks. If that fails, it reads the price
 * from a copy with rich stocks, and Exchanger searches copy after copy for exchanges that cover
 * it. payable_ keeps the result for each price, so a Shopper is of use only while game_ stays as
 * it is.
 */
#include "tests/robot/Shopper.h"

#include "client/game/decisions/Exchanges.h"
#include "rules/engine/GameLogicController.h"

#include <algorithm>
#include <set>

namespace ulvar {

namespace {

/// Before each payment the rules offer exchanges, and want to know about the brainstone. The player pays with what is
/// there.
void Pay(Game& game, const Guid& player, UlvarDummyMessageManager& port) {
    using enum ActionType;
    // One answer may bring up the next question, so this goes on until there is none, or one that
    // isn't about paying, which stays open. The empty list declines the exchanges, and so Try()
    // fails when the payment needs one.
    while (const ActionPtr asked = game.RoundDescription.ActionToComplete) {
        if (asked->Type == SpendResource || asked->Type == MovePower) {
            GameLogicController::RequestCompleteEnumList(game, player, port, {});
        } else if (asked->Type == UseBrainstoneOnPowerSpend || asked->Type == UseBrainstoneAsTokenLost) {
            GameLogicController::RequestCompleteBoolean(game, player, port, true);
        } else {
            return;
        }
    }
}

// The bowls are added up, because a token can be taken from any of them: 2, 4 and 1 tokens and a
// brainstone make 8. A negative location means that there is no brainstone.
Price PurseOf(const Stocks& stocks) {
    using enum Resource;
    const auto& has = stocks.Resources;
    const int tokens = has[Power1] + has[Power2] + has[Power3] + (stocks.BrainstoneLocation >= 0);
    return {has[Credits], has[Ore], has[QIC], tokens, has[Vessaformer]};
}

// An academy needs its kind as a second number. Kind 0 is tried first, and kind 1 only when that
// is refused.
std::unique_ptr<Game> TryOn(const Game& game, const Guid& player, Enumerated choice, int hex) {
    if (choice != Enumerated::PlayerBuildAcademy) return Try(game, player, choice, {hex});
    auto done = Try(game, player, choice, {hex, 0});
    return done ? std::move(done) : Try(game, player, choice, {hex, 1});
}

/// Whether exchanges bring what is missing. None may take what the price needs as well: that is how the rules reckon.
class Exchanger {
public:
    // Tokens are reckoned from bowl 1 first, and bowl 2 has to keep the rest. For a price of 5
    // tokens with 3 in bowl 1 and 4 in bowl 2, that is min(4, 5 - 3) = 2. Zero or less sets no
    // limit to burning.
    Exchanger(const Player& player, const Price& price)
        : player_(player.Id),
          price_(price),
          keptInBowl2_(
              std::min(player.Resources[Resource::Power2], price[Tokens] - player.Resources[Resource::Power1])) {}

    // Searches depth first: each exchange that helps is made on a copy, and the search goes on
    // from there. If 2 credits and 1 ore are wanted and only 3 ore are there, two exchanges of ore
    // for a credit lead to success.
    bool CanPay(const Game& game) {
        const Player& player = game.Players[player_];
        const Price covered = CoveredBy(player);
        if (covered == price_) return true;
        // Stocks that have been seen before are not searched again, which also ends circles of
        // exchanges.
        if (!tried_.insert(Stocks::Of(player).Resources.values).second) return false;
        std::vector<Enumerated> exchanges{Enumerated::PlayerBurn};
        for (const auto& exchange : player.ExchangeActions) exchanges.push_back(exchange->EnumeratedId);
        for (const auto& exchange : Exchanges::Of(player)) exchanges.push_back(exchange.Action->EnumeratedId);
        return std::ranges::any_of(exchanges, [&](Enumerated exchange) {
            const auto after = Try(game, player_, exchange);
            if (!after) return false;
            const Player& richer = after->Players[player_];
            if (exchange == Enumerated::PlayerBurn && richer.Resources[Resource::Power2] < keptInBowl2_) return false;
            const Price next = CoveredBy(richer);
            // CoveredBy() cuts each stock down to the price, so what is left over may shrink. With
            // 3 ore for a price of 1, two may go, but the third may not.
            const bool isWorse = !std::ranges::equal(next, covered, std::ranges::greater_equal());
            // What is burnt makes power that can be spent, and ore makes tokens.
            const bool bringsOre = richer.Resources[Resource::Ore] > player.Resources[Resource::Ore];
            const bool leadsOn = exchange == Enumerated::PlayerBurn || (bringsOre && covered[Tokens] < price_[Tokens]);
            return !isWorse && (next != covered || leadsOn) && CanPay(*after);
        });
    }

private:
    static constexpr std::size_t Tokens = 3;

    Price CoveredBy(const Player& player) const {
        Price covered = PurseOf(Stocks::Of(player));
        for (std::size_t i = 0; i < covered.size(); i++) covered.at(i) = std::min(covered.at(i), price_.at(i));
        return covered;
    }

    Guid player_;
    Price price_;
    /// Tokens that the price takes from there are not burnt.
    int keptInBowl2_;
    std::set<std::array<int, +Resource::PowerVessa + 1>> tried_;
};

}  // namespace

// The rules may ignore a choice without throwing, so stocks that haven't changed count as a
// refusal too. The length of place decides what follows the choice: nothing, one integer or a
// list.
std::unique_ptr<Game> Try(const Game& game, const Guid& player, Enumerated choice, const std::vector<int>& place) {
    auto copy = std::make_unique<Game>(game, false, false);
    // Its history tells payments from gains.
    copy->Copy = false;
    UlvarDummyMessageManager port;
    try {
        GameLogicController::RequestCompleteEnumList(*copy, player, port, {choice});
        if (place.size() == 1) GameLogicController::RequestCompleteInteger(*copy, player, port, place[0]);
        if (place.size() > 1) GameLogicController::RequestCompleteIntegerList(*copy, player, port, place);
        Pay(*copy, player, port);
        // What can't be chosen is passed over without a word.
        return Stocks::Of(copy->Players[player]) != Stocks::Of(game.Players[player]) ? std::move(copy) : nullptr;
    } catch (const RulesError&) {
        return nullptr;
    }
}

QString InWords(const Price& price) {
    // The loop runs over the signs, which are one fewer than the entries of Price, and so the last
    // entry is left out. A price of nothing gives an empty text.
    constexpr std::array signs{"credits", "ore", "qic", "power-token"};
    QStringList words;
    for (std::size_t i = 0; i < signs.size(); i++)
        if (price.at(i) != 0) words << QString("%1 %2").arg(price.at(i)).arg(signs.at(i));
    return words.join(", ");
}

QString InWords(Payable payable) {
    constexpr std::array words{"impossible", "possible after an exchange", "possible"};
    return words.at(static_cast<std::size_t>(payable));
}

// game_ is only a reference, so the game has to outlive the Shopper. What costs more than these
// stocks looks refused to PriceOf().
Shopper::Shopper(const Game& game, const Guid& player) : game_(game), rich_(game, false, false), player_(player) {
    auto& has = rich_.Players[player].Resources;
    has[Resource::Credits] = 30;
    has[Resource::Ore] = has[Resource::QIC] = has[Resource::Power1] = 15;
}

// No exchange is considered as long as one of the choices can be paid at once. Many hexes have the
// same price, and payable_ spares them a second search.
Payable Shopper::HowToPay(const std::vector<Enumerated>& choices, int hex) {
    const auto isPossible = [&](Enumerated choice) { return TryOn(game_, player_, choice, hex) != nullptr; };
    if (std::ranges::any_of(choices, isPossible)) return Payable::AtOnce;
    const auto isAfterExchange = [&](Enumerated choice) {
        const std::optional<Price> price = PriceOf(choice, hex);
        if (!price) return false;
        const auto [known, isNew] = payable_.emplace(*price, false);
        if (isNew) known->second = Exchanger(game_.Players[player_], *price).CanPay(game_);
        return known->second;
    };
    return std::ranges::any_of(choices, isAfterExchange) ? Payable::AfterExchange : Payable::Not;
}

// Adds up each fall between one state in the history and the next, and leaves out the rises.
// Credits that go from 30 to 26 and then to 29 make a price of 4, not 1.
std::optional<Price> Shopper::PriceOf(Enumerated choice, int hex) const {
    const auto after = TryOn(rich_, player_, choice, hex);
    if (!after) return {};
    Price price{};
    Price before = PurseOf(Stocks::Of(rich_.Players[player_]));
    const auto count = [&](const Stocks& stocks) {
        const Price left = PurseOf(stocks);
        // What it brings at once is no part of the price.
        for (std::size_t i = 0; i < price.size(); i++) price.at(i) += std::max(0, before.at(i) - left.at(i));
        before = left;
    };
    // The copies' history begins here.
    for (const auto& entry : after->GameHistory)
        if (entry->ActivePlayer == player_ && entry->Before) count(*entry->Before);
    count(Stocks::Of(after->Players[player_]));
    return price;
}

}  // namespace ulvar
