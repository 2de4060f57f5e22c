/*
 * Carries out gains of resources, points, power charges and power tokens, and lets a player trade
 * an amount of power for resources. A GainStep works on its own copy of the gains: it puts charges
 * first, may queue a choice about the order of charges and tokens, takes what remains and reports
 * it. New tokens wait in a counter until a charge needs them or the step ends. The trade checks
 * the price of the reply and queues an ordinary gain, so the same limits apply.
 */
#include "rules/actions/ActionSteps.h"
#include "rules/actions/ExchangeReports.h"
#include "rules/actions/PowerTokens.h"
#include "rules/content/ContentBuilder.h"
#include "rules/economy/PlayerController.h"
#include "rules/model/RulesVersion.h"

namespace ulvar::ActionController {

using content::Do;
using content::Gain;
using GameLogicController::IsMinimumVersion;
using PlayerController::MaxPowerGain;

namespace {

// Returns a reference, so that the caller can add to the right column. Sources without a column
// throw, but only when they bring points, since other gains don't come here.
int& ScoreOf(UlvarScoreDetail& detail, Source source) {
    switch (source) {
    case Source::StandardTechTile: return detail.StandardTechScore;
    case Source::AdvancedTechTile: return detail.AdvancedTechScore;
    case Source::VessaTrack: return detail.VessaTrackScore;
    case Source::RoundScoring: return detail.RoundBonusScore;
    case Source::RoundBooster: return detail.RoundBoosterScore;
    case Source::Faction: return detail.FactionScore;
    case Source::Federation: return detail.FederationsScore;
    case Source::PassiveCharge: return detail.PassiveChargeScore;
    case Source::QICAction: return detail.QICActionScore;
    case Source::Challenge: return detail.ChallengeScore;
    case Source::None:
    case Source::EconTrack:
    case Source::ScienceTrack:
    case Source::PlanetaryInstitute:
    case Source::Academy:
    case Source::Handicap: break;
    }
    throw RulesError("No source for score gain");
}

/// One gain of several resources. New power tokens go to bowl 1 last of all, unless charged power needs them earlier.
class GainStep {
public:
    GainStep(const GainResourceAction& action, Game& game, Player& player, IUlvarMessageManager& messageManager)
        : game_(game),
          player_(player),
          messageManager_(messageManager),
          source_(action.Source),
          isSpecialAction_(action.Exhaustable),
          gains_(action.ResourcesAndAmounts),
          before_(Stocks::Of(player)) {
        // Tokens are only counted here; Take passes over their entries, which stay in the list for
        // the report.
        for (const ResourceAndAmount& gain : gains_) {
            if (gain.Resource != Resource::PowerToken) continue;
            newTokens_ += gain.Amount;
            tokensComeInPairs_ |= gain.Amount >= 2;
        }
        // Sorting takes memory of its own, even for a single gain.
        if (gains_.size() < 2) return;
        // Ore 1, charge 2, charge 4 becomes charge 4, charge 2, ore 1. The sort is stable, so
        // gains without power keep their order. StartsWithPower relies on this by looking at the
        // first entry alone.
        std::stable_sort(gains_.begin(), gains_.end(), [](const ResourceAndAmount& a, const ResourceAndAmount& b) {
            return PowerIn(a) > PowerIn(b);
        });
    }

    void Run() {
        if (OrderMatters()) OfferOrder();
        if (StartsWithPower()) messageManager_.DisplayInGameHelp(player_.Id, InGameHelpType::GainPower);
        TakeGains();
        // These are the tokens no charge called for, or none if they went into a choice.
        player_.Resources[Resource::Power1] += newTokens_;
        ShowGains();
    }

private:
    static int PowerIn(const ResourceAndAmount& gain) {
        return gain.Resource == Resource::PowerAmount ? gain.Amount : 0;
    }

    bool StartsWithPower() const { return !gains_.empty() && gains_[0].Resource == Resource::PowerAmount; }

    /// Tokens that arrive before the power is charged can be charged themselves; those that come later keep the power
    /// for the older ones.
    bool OrderMatters() const {
        if (!StartsWithPower()) return false;
        const bool alwaysChooses = player_.Faction == Faction::Zivav || player_.Faction == Faction::Vazerod;
        if (alwaysChooses && newTokens_ >= 1) return true;
        // Three single tokens don't qualify, but an entry of 2 with one of 1 does.
        return newTokens_ >= 3 && tokensComeInPairs_ && IsMinimumVersion(game_, 33);
    }

    /// Leaves charges and new tokens to the player, who chooses which of them comes first.
    void OfferOrder() {
        const ResourceList choices = TakeOutChargesAndTokens();
        ActionList options;
        // Each entry has its turn as the first. A token and a charge of 4 give two options: token
        // then charge, and charge then token.
        for (std::size_t first = 0; first < choices.size(); ++first) {
            ResourceList others = choices;
            others.erase(others.begin() + static_cast<std::ptrdiff_t>(first));
            options.push_back(Gain({choices[first]}).Then(Gain(std::move(others))));
        }

        if (game_.GamePhase == GamePhase::PassiveCharging) {
            if (choices.size() != 2) throw RulesError("How did I get here with more than 2 choices?");
            // The entries come in reverse, so the charge is last and options.back() is the option
            // that takes it first.
            const ResourceAndAmount& charge = choices.back();
            // Measured before the new token arrives. With a charge of 4 and room for 2, the option
            // to charge first returns 2 points.
            const int chargeable = MaxPowerGain(player_);
            if (chargeable == 0 && IsMinimumVersion(game_, 32)) {
                // There is nothing to charge but the new token, so that must come first.
                gains_.push_back(charge);
                // The counter keeps the token, so Charge can bring it forward.
                return;
            }
            // Power was bought with points. Who charges first gets back what was paid for the part that is lost.
            if (chargeable < charge.Amount && charge.Amount >= 2)
                options.back()->FollowUpActions.push_back(
                    Gain({{Resource::Score, charge.Amount - chargeable}}).From(Source::PassiveCharge));
        }
        // The options bring the tokens now; left in the counter, they would arrive a second time
        // in Run.
        newTokens_ = 0;
        QueueChoice(std::move(options));
    }

    /// Last ones first, so that the largest charge ends up last.
    ResourceList TakeOutChargesAndTokens() {
        const auto isTakenOut = [](const ResourceAndAmount& gain) {
            return gain.Resource == Resource::PowerAmount || gain.Resource == Resource::PowerToken;
        };
        ResourceList takenOut;
        std::copy_if(gains_.rbegin(), gains_.rend(), std::back_inserter(takenOut), isTakenOut);
        std::erase_if(gains_, isTakenOut);
        return takenOut;
    }

    void QueueChoice(ActionList options) {
        ActionQueue& queue = game_.RoundDescription.EnqueuedActions;
        queue.PushFront(Do<SelectActionAction>().With(&SelectActionAction::ActionsToSelectFrom, std::move(options)));
        if (game_.GamePhase != GamePhase::IncomePhase || !IsMinimumVersion(game_, 39)) return;
        const bool turnEndsAnyway =
            IsMinimumVersion(game_, 42) && queue.size() > 1 && queue[1]->Type == ActionType::EndTurn;
        // Position 1 is right behind the choice just pushed, so the turn ends once that is dealt
        // with.
        if (!turnEndsAnyway) queue.InsertAt(1, Do<EndTurnAction>());
    }

    void TakeGains() {
        // The list grows on the way: what a player may not take as QIC comes as ore in the end.
        for (std::size_t i = 0; i < gains_.size();) {
            // A copy, because erase and push_back below would leave a reference dangling.
            const ResourceAndAmount gain = gains_[i];
            if (gain.Resource == Resource::QIC && player_.UnableToGainQIC) {
                messageManager_.DisplayUnableToGainQIC(player_.Id);
                gains_.erase(gains_.begin() + static_cast<std::ptrdiff_t>(i));
                gains_.push_back({Resource::Ore, gain.Amount});
                // The index stays, as the next entry has moved into this place. QIC 1, credits 2
                // becomes credits 2, ore 1, and the loop ends because ore isn't exchanged again.
                continue;
            }
            Take(gain);
            ++i;
        }
    }

    void Take(const ResourceAndAmount& gain) {
        if (gain.Resource < Resource::COUNT) return Store(gain);
        switch (gain.Resource) {
        case Resource::Score:
            ScoreOf(player_.ScoreDetail, source_) += gain.Amount;
            player_.Score += gain.Amount;
            return;
        case Resource::PowerAmount: return Charge(gain.Amount);
        case Resource::PowerToken: return;
        default: throw RulesError("Unknown resource " + NameOf(gain.Resource));
        }
    }

    void Store(const ResourceAndAmount& gain) {
        int& amount = player_.Resources[gain.Resource];
        amount += gain.Amount;
        // If the maximum is 15, a stock of 14 and a gain of 3 make an excess of 2, which is lost
        // and reported. From Mines on, an excess is an error instead.
        const int excess = amount - Player::ResourceMaximums[gain.Resource];
        if (excess <= 0) return;
        if (gain.Resource >= Resource::Mines) throw RulesError("Got too many " + NameOf(gain.Resource));
        amount -= excess;
        messageManager_.DisplayLosingExcessResources(player_.Id, {gain.Resource, excess});
    }

    /// Moves tokens up one bowl, those of bowl 1 first. The brainstone goes ahead of the others in its bowl.
    void Charge(int power) {
        while (newTokens_ >= 1 && MaxPowerGain(player_) < power) BringTokensForward();
        // Tokens just moved up from bowl 1 can move on in the second pass. With 3 tokens in bowl
        // 1, 2 in bowl 2 and no brainstone, a power of 5 moves 3 and then 2, which leaves 0 and 3
        // and adds 2 to bowl 3.
        for (int bowl = 0; bowl < 2 && power > 0; ++bowl) {
            if (player_.BrainstoneLocation == bowl) {
                ++player_.BrainstoneLocation;
                --power;
            }
            const int moved = std::min(power, player_.Resources[Bowl(bowl)]);
            player_.Resources[Bowl(bowl)] -= moved;
            player_.Resources[Bowl(bowl + 1)] += moved;
            // The brainstone is not counted here; the report shows its move by the location before
            // and after.
            movedFromBowl_[bowl] += moved;
            power -= moved;
        }
        if (power > 0) messageManager_.DisplayLosingExcessResources(player_.Id, {Resource::PowerAmount, power});
    }

    void BringTokensForward() {
        // The pair comes once, at the first call, when an entry of 2 or more is still in the
        // counter, so the counter can't fall below 0. Entries of 2 and 1 arrive as 2, then 1.
        const int arriving = std::exchange(tokensComeInPairs_, false) ? 2 : 1;
        player_.Resources[Resource::Power1] += arriving;
        newTokens_ -= arriving;
    }

    void ShowGains() {
        if (!IsWatched(game_, messageManager_)) return;
        // Gives gains_ away, so nothing may read the list after this.
        const ResourceList shown = EntriesToShow(game_, game_.EnqueuedResourceGains, std::move(gains_));
        if (shown.empty()) return;
        messageManager_.DisplayGainResource(player_.Id, shown, movedFromBowl_[0], movedFromBowl_[1],
                                            before_.BrainstoneLocation, player_.BrainstoneLocation);
        if (game_.Copy) return;
        game_.GameHistory.push_back(GameHistoryEntry::CreateHistory(game_, Gain(shown).From(source_), player_.Id));
        game_.GameHistory.back()->Before = before_;
        // Or it would look like what the last deed brought.
        game_.GameHistory.back()->Action->Exhaustable = isSpecialAction_;
    }

    Game& game_;
    Player& player_;
    IUlvarMessageManager& messageManager_;
    Source source_;
    bool isSpecialAction_;
    /// What is still to be taken, and what is shown in the end.
    ResourceList gains_;
    // Taken before anything changes, because the report and the history need the old state.
    Stocks before_;
    int newTokens_ = 0;
    /// The first tokens that come forward are two at once.
    bool tokensComeInPairs_ = false;
    // Index 0 counts moves from bowl 1 to bowl 2, index 1 those from bowl 2 to bowl 3.
    std::array<int, 2> movedFromBowl_{};
};

}  // namespace

Next ExecuteGainResourceAction(const ActionPtr& action, Game& game, Player& activeplayer,
                               IUlvarMessageManager& messageManager) {
    GainStep(As<GainResourceAction>(action), game, activeplayer, messageManager).Run();
    return Next::After(action, activeplayer);
}

Next ExecuteGainTerranResourcesAction(const ActionPtr& action, Game& game, Player& activeplayer,
                                      IUlvarMessageManager&) {
    auto& conversion = As<GainTerranResourcesAction>(action);
    Park(game, action, ReplyType::IntegerList);
    // Kept in the action, since Complete compares the price with this amount and not with the
    // player's stock.
    conversion.PowerAmount = activeplayer.Resources[Resource::PowerVessa];
    if (conversion.PowerAmount < 1) return Next::After(action, activeplayer);
    return Next::Ask(activeplayer);
}

Next CompleteGainTerranResourcesAction(Game& game, Player& activeplayer, IUlvarMessageManager&) {
    struct Offer {
        ulvar::Resource Resource;
        int Power;
    };
    constexpr std::array<Offer, 4> offers{
        {{Resource::Credits, 1}, {Resource::Ore, 3}, {Resource::Knowledge, 4}, {Resource::QIC, 4}}};

    const ActionPtr action = game.RoundDescription.ActionToComplete;
    const int available = As<GainTerranResourcesAction>(action).PowerAmount;
    const std::vector<int>& counts = game.RoundDescription.IntegerListReply.value();
    // The loop below reads counts without bounds checks, so the size must be right. The order is
    // that of the offers: credits, ore, knowledge, QIC.
    if (counts.size() != offers.size() || std::ranges::any_of(counts, [](int count) { return count < 0; }))
        throw RulesError("Reply in incorrect format");

    ResourceList gains;
    std::int64_t price = 0;
    for (std::size_t i = 0; i < offers.size(); ++i) {
        // Widened before multiplying, so that huge counts can't overflow into a price that fits.
        price += std::int64_t{offers[i].Power} * counts[i];
        if (counts[i] > 0) gains.push_back({offers[i].Resource, counts[i]});
    }
    // The power must be used up exactly: 8 can become 1 credit, 1 ore and 1 knowledge, as 1 + 3 +
    // 4.
    if (price != available)
        throw RulesError("Collected " + std::to_string(price) + " instead of " + std::to_string(available));

    game.RoundDescription.EnqueuedActions.PushFront(Gain(std::move(gains)));
    return Next::After(action, activeplayer);
}

}  // namespace ulvar::ActionController
