#include "client/game/history/Deeds.h"

#include "client/game/history/EntryKinds.h"
#include "rules/economy/PlayerController.h"

#include <ranges>

namespace ulvar {

namespace {

/// Whether the entry concerns everybody, and no single player.
bool IsEvent(const GameHistoryEntry& entry) { return EntryKindOf(entry).Role == EntryRole::Event; }

/// Whether the entry is complete. A payment or gain always is, because it waits for no answer.
bool IsSettled(const GameHistoryEntry& entry) {
    return entry.Completed || EntryKindOf(entry).Role == EntryRole::Amounts;
}

bool IsFreeExchange(const GameHistoryEntry& entry) {
    return ChoiceIn(entry) == Enumerated::PlayerBurn || KindOfChoice(entry) == ChoiceKind::Exchange;
}

/// Whether the entry belongs to the player's last deed: as its price, as what it brings, or as the same deed once more.
bool BelongsTo(const GameHistoryEntry& entry, const GameHistoryEntry& deed) {
    const EntryKind& kind = EntryKindOf(entry);
    if (kind.Role == EntryRole::Deed) return kind.Completes && kind.Completes(deed);
    if (IsFreeExchange(entry)) return ChoiceIn(entry) == ChoiceIn(deed);
    return kind.Role == EntryRole::Aside || (!IsChosen(entry) && !PaysForResearch(entry));
}

/// Whether the entry is the price of an earlier deed. The player may have made exchanges for it first.
bool IsPrice(const GameHistoryEntry& entry) {
    if (ChoiceIn(entry) != Enumerated::None) return false;
    if (entry.Action->Type == ActionType::MovePower)
        return As<MovePowerAction>(entry.Action).FromArea == Resource::PowerToken;
    return Is<SpendResourceHistoryEntry>(entry) && !PaysForResearch(entry);
}

/// Whether the next entry belongs to the same exchange. An exchange that is made several times at once has an entry for
/// each time, and another for what it brings.
bool GoesOn(const GameHistoryEntry& exchange, const GameHistoryEntry& next) {
    return IsFreeExchange(exchange) && next.ActivePlayer == exchange.ActivePlayer && BelongsTo(next, exchange) &&
           !IsPrice(next);
}

/// The kinds of action for which a tile gives this gain. Between the action and the gain, the player may have done what
/// the action brought.
std::vector<ActionType> RewardedBy(const Game& game, const GameHistoryEntry& entry, int round) {
    if (!Is<GainResourceHistoryEntry>(entry)) return {};
    if (entry.Action->Source == Source::RoundScoring && round >= 0)
        return game.AllRoundScorings[game.RoundScorings[round]]->TriggerActionTypes;
    std::vector<ActionType> kinds;
    if (entry.Action->Source != Source::AdvancedTechTile) return kinds;
    // Some advanced tiles bring their gain at once, when they cover another tile. Others bring it again and again.
    kinds.push_back(ActionType::GainTechTile);
    for (const auto& tile : game.AllAdvancedTechTiles) {
        if (tile->ActionWhenTaken->Type == ActionType::AddTrigger)
            kinds.push_back(As<AddTriggerAction>(tile->ActionWhenTaken).Trigger);
    }
    return kinds;
}

/// The kind of action for which tiles reward this entry. Placing the lost planet, for example, counts as a mine.
ActionType KindOfDeed(const GameHistoryEntry& entry) {
    switch (entry.Action->Type) {
    case ActionType::PlaceLostPlanet: return ActionType::BuildMine;
    case ActionType::DowngradeResearchLab: return ActionType::UpgradeToTradingStation;
    case ActionType::UpgradeLowestResearch: return ActionType::AdvanceResearch;
    default: return entry.Action->Type;
    }
}

// Prices and gains

int TokensIn(const Stocks& stocks) {
    int tokens = stocks.BrainstoneLocation != Player::NoBrainstone;
    for (int bowl = +Resource::Power1; bowl <= +Resource::PowerVessa; bowl++) tokens += stocks.Resources[bowl];
    return tokens;
}

/// The tokens in the Vessa area, which come back when the next round begins.
int TokensAway(const Stocks& stocks) {
    return stocks.Resources[Resource::PowerVessa] + (stocks.BrainstoneLocation == Player::BrainstoneInVessaArea);
}

/// How far the player's power has been charged: each token counts the bowls that it has passed.
int ChargeOf(const Stocks& stocks) {
    return stocks.Resources[Resource::Power2] + 2 * stocks.Resources[Resource::Power3] +
           std::max(0, stocks.BrainstoneLocation);
}

void Count(Deed& deed, Resource resource, int change) {
    if (change > 0) PlayerController::AddResourceAndAmounts(deed.Gained, {{resource, change}});
    if (change < 0) PlayerController::AddResourceAndAmounts(deed.Paid, {{resource, -change}});
}

/// Counts what has changed between this entry and the player's next one.
void Count(Deed& deed, const GameHistoryEntry& entry, const Player& player, const Stocks& before, const Stocks& after) {
    const Resource last = IsFreeExchange(entry) ? Resource::Vessaformer : Resource::QIC;
    for (int resource = +Resource::Credits; resource <= +last; resource++) {
        Count(deed, static_cast<Resource>(resource), after.Resources[resource] - before.Resources[resource]);
    }
    Count(deed, Resource::PowerToken, TokensIn(after) - TokensIn(before));
    const int sent = TokensAway(after) - TokensAway(before);
    if (sent > 0) Count(deed, Resource::PowerVessa, -sent);
    if (Is<GainResourceHistoryEntry>(entry)) Count(deed, Resource::PowerAmount, ChargeOf(after) - ChargeOf(before));
    if (const auto* payment = Is<SpendResourceHistoryEntry>(entry)) {
        // The payment counts in power, because the number of tokens for it depends on the faction. Where fewer tokens
        // went than the price says, each was worth more, and together they may have been worth more than the price.
        const int tokens = before.Resources[Resource::Power3] - after.Resources[Resource::Power3];
        for (const auto& [resource, amount] : payment->resourceAndAmounts) {
            const int worth = tokens < amount ? tokens * player.SpendPowerValue : 0;
            if (resource == Resource::PowerAmount) Count(deed, resource, -std::max(amount, worth));
        }
    }
    Count(deed, Resource::Score, after.Score - before.Score);
}

/// Counts what the entry itself tells. Needed for games that were stored without the players' stocks.
void CountListed(Deed& deed, const GameHistoryEntry& entry) {
    if (const auto* gain = Is<GainResourceHistoryEntry>(entry))
        PlayerController::AddResourceAndAmounts(deed.Gained, gain->resourceAndAmounts);
    if (const auto* payment = Is<SpendResourceHistoryEntry>(entry))
        PlayerController::AddResourceAndAmounts(deed.Paid, payment->resourceAndAmounts);
}

/// The player's next entry after this one, or nothing.
const GameHistoryEntry* NextOf(const Game& game, const Guid& player, int number) {
    const auto entries = std::ranges::subrange(game.GameHistory.begin() + number + 1, game.GameHistory.end());
    const auto next = std::ranges::find_if(
        entries, [&](const auto& entry) { return entry->ActivePlayer == player && !IsEvent(*entry); });
    return next == entries.end() ? nullptr : next->get();
}

void CountAll(Deed& deed, const Game& game) {
    deed.Paid.clear();
    deed.Gained.clear();
    const GameHistoryEntry& main = *game.GameHistory[deed.Main];
    const Player* player = game.Players.Find(main.ActivePlayer);
    if (!player) return;
    if (Is<SelectFactionHistoryEntry>(main)) {
        // What a faction begins with is no gain. In an auction the player pays the bid.
        const int bid = -player->ScoreDetail.AuctionScore;
        if (bid > 0 && !IsNomination(main)) deed.Paid = {{Resource::Score, bid}};
        return;
    }
    for (const int number : deed.Entries) {
        const GameHistoryEntry& entry = *game.GameHistory[number];
        const GameHistoryEntry* following = NextOf(game, player->Id, number);
        const std::optional<Stocks> after = following ? following->Before : Stocks::Of(*player);
        entry.Before&& after ? Count(deed, entry, *player, *entry.Before, *after) : CountListed(deed, entry);
    }
    for (ResourceList* amounts : {&deed.Paid, &deed.Gained}) {
        std::erase_if(*amounts, [](const ResourceAndAmount& entry) { return entry.Amount == 0; });
        std::ranges::stable_sort(*amounts, {}, &ResourceAndAmount::Resource);
    }
}

}  // namespace

std::set<std::size_t> Deeds::Read(const Game& game, std::size_t entries) {
    const bool wasTakenBack = std::ssize(game.GameHistory) < read_;
    if (wasTakenBack) *this = {};
    const auto& history = game.GameHistory;
    int end = static_cast<int>(std::min(entries, history.size()));
    while (end > 0 && end < std::ssize(history) && GoesOn(*history[end - 1], *history[end])) end++;
    for (; read_ < end && IsSettled(*history[read_]); read_++) Add(game, read_);
    for (const Latest& latest : latest_ | std::views::values) {
        const Deed before = deeds_[latest.Counted];
        CountAll(deeds_[latest.Counted], game);
        if (deeds_[latest.Counted].Paid != before.Paid || deeds_[latest.Counted].Gained != before.Gained)
            changed_.insert(latest.Counted);
    }
    return std::exchange(changed_, {});
}

void Deeds::Add(const Game& game, int number) {
    const GameHistoryEntry& entry = *game.GameHistory[number];
    if (Is<RoundStartHistoryEntry>(entry)) roundStart_ = number;
    if (IsEvent(entry)) return Begin(number);
    const auto known = latest_.find(entry.ActivePlayer);
    if (known == latest_.end()) {
        latest_[entry.ActivePlayer] = {deeds_.size(), deeds_.size()};
        return Begin(number);
    }
    Latest& latest = known->second;
    // The player's new entry shows what the entry before has cost or brought.
    CountAll(deeds_[latest.Counted], game);
    changed_.insert(latest.Counted);
    if (IsPrice(entry)) PutBehindExchanges(game, latest.Deed);
    const GameHistoryEntry& main = *game.GameHistory[deeds_[latest.Deed].Main];
    const bool othersWereFirst = game.GameHistory[number - 1]->ActivePlayer != entry.ActivePlayer;
    const bool isOver =
        EntryKindOf(entry).Role != EntryRole::Aside && (othersWereFirst || deeds_[latest.Deed].Main < roundStart_);
    if (isOver || !BelongsTo(entry, main)) {
        latest = {deeds_.size(), deeds_.size()};
        return Begin(number);
    }
    latest.Counted = RewardedDeed(game, number).value_or(latest.Deed);
    changed_.insert(latest.Counted);
    Deed& deed = deeds_[latest.Counted];
    deed.Entries.push_back(number);
    if (PaysForResearch(main) && Is<AdvanceResearchHistoryEntry>(entry)) deed.Main = number;
    if (ChoiceIn(entry) != Enumerated::None && ChoiceIn(entry) == ChoiceIn(main)) deed.Times++;
}

void Deeds::PutBehindExchanges(const Game& game, std::size_t latest) {
    const auto mainOf = [&](std::size_t place) -> const GameHistoryEntry& {
        return *game.GameHistory[deeds_[place].Main];
    };
    std::size_t paid = latest;
    while (paid > 0 && IsFreeExchange(mainOf(paid))) paid--;
    if (paid == latest || mainOf(paid).ActivePlayer != mainOf(latest).ActivePlayer) return;
    std::rotate(deeds_.begin() + paid, deeds_.begin() + paid + 1, deeds_.begin() + latest + 1);
    for (std::size_t place = paid; place <= latest; place++) changed_.insert(place);
}

std::optional<std::size_t> Deeds::RewardedDeed(const Game& game, int number) const {
    const GameHistoryEntry& reward = *game.GameHistory[number];
    const auto* round = roundStart_ < 0 ? nullptr : Is<RoundStartHistoryEntry>(*game.GameHistory[roundStart_]);
    const std::vector<ActionType> kinds = RewardedBy(game, reward, round ? round->NewRoundIndex : -1);
    if (kinds.empty()) return {};
    for (std::size_t place = deeds_.size(); place-- > 0;) {
        const Deed& deed = deeds_[place];
        // The reward comes in the same turn, so the search ends at another player's deed.
        if (game.GameHistory[deed.Main]->ActivePlayer != reward.ActivePlayer) return {};
        const auto isRewarded = [&](int entry) { return Contains(kinds, KindOfDeed(*game.GameHistory[entry])); };
        if (std::ranges::any_of(deed.Entries, isRewarded)) return place;
    }
    return {};
}

void Deeds::Begin(int number) {
    changed_.insert(deeds_.size());
    deeds_.push_back({.Entries = {number}, .Main = number});
}

}  // namespace ulvar
