/*
 * Works out what a player can do with one hex, at what price, and how the rules are told about it.
 * HexActionList goes through the groups of actions, takes prices and places from the free
 * functions below, and passes each offer to Add. Add drops what isn't allowed, notes how the price
 * can be paid, and packs the answer into a payment. Running the resulting action hands that
 * payment to the payment panel, and the answer goes along as its confirmation. Some answers send
 * the hex at once, others wait for the rules to ask for it.
 */
#include "client/board/HexActions.h"

#include "client/commands/core/AutoReplyManager.h"
#include "client/commands/core/EngineCommands.h"
#include "client/commands/core/MessageManager.h"
#include "client/core/Texts.h"
#include "client/elements/Factions.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/tutorial/Tutorial.h"
#include "rules/actions/PreconditionController.h"
#include "rules/board/Federations.h"
#include "rules/economy/Holdings.h"
#include "rules/economy/PlayerController.h"
#include "rules/economy/Power.h"

#include <algorithm>
#include <limits>

namespace ulvar {

namespace {

using Kind = ports::HexAction::Kind;

// The maximum itself is already too much: with 8 of 8 buildings on the board there is no room,
// with 7 there is.
bool HasRoomFor(const Player& player, Resource building) {
    return player.Resources[building] < Player::ResourceMaximums[building];
}

/// What the lower price saves compared to the full one.
ResourceList Saved(ResourceList lower, const ResourceList& full) {
    return PlayerController::SubstractResourceAndAmounts(lower, full);
}

// Answers. The first one names the kind of action. The hex follows at once, or when the rules ask for it.

void Answer(const Guid& player, const Guid& game, Enumerated action) {
    ports::GamePanelManager::Instance().AnyActionDone();
    MessageManager::Instance().RequestCompleteEnumList(player, {action}, game);
}

void ReportBuilding() {
    ports::TutorialManager::Instance().Happened(Step::BuildMine);
    ports::TutorialManager::Instance().Happened(Step::UpgradeToTradingStation);
}

/// Answers the next question of this type with the number from `numberFor`, if the question is for this player. A
/// negative number is no answer.
template <typename Question, typename Number>
void AnswerLater(const Guid& player, const Guid& game, Number numberFor) {
    // The question comes after the caller has returned, so everything is captured by copy.
    // numberFor runs before the player is compared, so it must cope with questions meant for
    // somebody else.
    AutoReplyManager::Instance().Add<Question>([=](const Question& question) {
        const int number = numberFor(question);
        if (question.PlayerId == player && number >= 0) {
            MessageManager::Instance().RequestCompleteInteger(player, number, game);
        }
    });
}

/// Collects what the player can do with one hex.
class HexActionList {
public:
    // Keeps references to the game and the player, so the list must not outlive them. The actions
    // it makes hold copies instead.
    HexActionList(const Game& game, const Player& player, int hex) : game_(game), player_(player), hex_(hex) {}

    // Moves the result out, so an object serves for one call. The order of the calls is the order
    // of the actions in the list.
    std::vector<ports::HexAction> Collect() {
        AddMines();
        AddUpgrades();
        AddVessaProjects();
        AddSpaceStation();
        AddAbilities();
        AddScenarioActions();
        return std::move(actions_);
    }

private:
    // What Add needs to know about one action. The callers fill it by position and leave the rest
    // to the defaults, so a new field belongs at the end. In the middle it would shift the values
    // of existing offers.
    struct Offer {
        Kind Action{};
        const char* Term = "";
        QString Sign;
        const UlvarActionBase* Record = nullptr;
        ResourceList Price;
        bool Special = false;
        QString Sound = QStringLiteral("Deploy");
        const char* Button = "Actions/Build";
        bool ForbidExchanges = false;
    };

    void Add(const Offer& offer, std::function<void()> answer) {
        // With exchanges forbidden, the result is AtOnce or Not, and the action can't be marked as
        // payable after an exchange.
        const Payable payable = offer.ForbidExchanges ? HowToPayAsItIs(offer.Price) : HowToPay(player_, offer.Price);
        // An offer without a record counts as not allowed. This matters because some actions of
        // the player are passed on here without a check for null.
        const bool isAllowed =
            offer.Record && PreconditionController::CheckAllPreconditions(*offer.Record, game_, player_, true);
        // An action that is only too expensive stays in the list, because the payment panel says what is missing.
        if (!isAllowed && payable != Payable::Not) return;
        const QString name = Translate(QStringLiteral("Actions/") + offer.Term);
        ports::HexAction action;
        action.Action = offer.Action;
        action.Text = name;
        action.Sign = offer.Sign;
        // This price is only for display. The payment below gets the price of the offer itself,
        // with all its parts.
        action.Price = InShort(PlayerController::InWholeTokens(player_, offer.Price));
        action.AfterExchange = payable == Payable::AfterExchange;
        action.TooDear = payable == Payable::Not;
        action.Special = offer.Special;
        // The payment is copied into the action, which may be run long after this list is gone.
        // The answer isn't called here but goes along as Confirm.
        action.Act = [payment = ports::PaymentPanelManager::Payment{.Price = InOrder(offer.Price),
                                                                    .Text = name,
                                                                    .Confirm = std::move(answer),
                                                                    .Button = Translate(offer.Button),
                                                                    .ForbidExchanges = offer.ForbidExchanges,
                                                                    .Sound = offer.Sound,
                                                                    .Hex = hex_}] {
            ports::PaymentPanelManager::Instance().DoPayment(payment);
        };
        actions_.push_back(std::move(action));
    }

    Payable HowToPayAsItIs(const ResourceList& price) const {
        return PreconditionController::HasResources(player_, price, true) ? Payable::AtOnce : Payable::Not;
    }

    /// Answers with the kind of action and, right after it, the hex.
    std::function<void()> WithHex(Enumerated action) const {
        // The ids and the hex are copied into the closure. If the body named a member such as
        // hex_, it would capture this object, which no longer exists when the player confirms.
        return [=, player = player_.Id, game = game_.Id, hex = hex_] {
            Answer(player, game, action);
            MessageManager::Instance().RequestCompleteInteger(player, hex, game);
            ReportBuilding();
        };
    }
    std::function<void()> WithAcademy(int academy) const {
        return [=, player = player_.Id, game = game_.Id, hex = hex_] {
            Answer(player, game, Enumerated::PlayerBuildAcademy);
            // The hex and the kind of academy go in one list, with 0 for the knowledge academy and
            // 1 for the other one. Hex 17 with the second kind is sent as 17, 1.
            MessageManager::Instance().RequestCompleteIntegerList(player, {hex, academy}, game);
        };
    }
    /// Answers with the kind of action, and with the hex once the rules ask for it after the payment.
    template <typename Question>
    std::function<void()> WithHexLater(Enumerated action) const {
        return [=, player = player_.Id, game = game_.Id, hex = hex_] {
            // The answer goes out first, and the reply with the hex is then left waiting for the
            // question of this type.
            Answer(player, game, action);
            AnswerLater<Question>(player, game, [hex](const auto&) { return hex; });
        };
    }
    /// Answers with the range booster. The rules first ask what its range is for, and then for the hex.
    template <typename Question>
    std::function<void()> WithRangeBooster(ActionType use) const {
        return [=, player = player_.Id, game = game_.Id, answer = WithHexLater<Question>(Enumerated::PlayerBooster)] {
            // This already leaves the reply with the hex waiting, although the rules ask for the
            // use first. The order does no harm, because the two replies wait for different types
            // of question.
            answer();
            AnswerLater<InteractionSelectActionCommand>(player, game, [use](const auto& question) {
                const auto found = std::ranges::find(question.Actions, use, &UlvarActionBase::Type);
                // The reply is the position in the list of the question, so the second action
                // gives 1. If the use isn't in the list, -1 makes AnswerLater send nothing.
                return found == question.Actions.end() ? -1 : static_cast<int>(found - question.Actions.begin());
            });
        };
    }

    template <typename Actions, typename Test>
    static const UlvarActionBase* Find(const Actions& actions, Test test) {
        // The first match decides. If it is exhausted, the search ends with nullptr, even if
        // another match follows. Empty entries are passed over.
        for (const auto& action : actions) {
            if (action && test(*action)) return action->Exhausted ? nullptr : action.get();
        }
        return nullptr;
    }
    const UlvarActionBase* Booster(ActionType type) const {
        return Find(player_.AdditionalActions, [type](const UlvarActionBase& action) {
            return action.Source == Source::RoundBooster && action.Type == type;
        });
    }
    /// The player's range booster, used for this type of action. nullptr without a range booster.
    const UlvarActionBase* RangeBooster(ActionType use) const {
        // A range booster is an action that lets the player select another one. The type has been
        // checked by the search, so the cast below holds. The inner action is returned, so its own
        // preconditions are the ones that Add checks.
        const UlvarActionBase* booster = Booster(ActionType::SelectAction);
        return booster ? Find(static_cast<const SelectActionAction*>(booster)->ActionsToSelectFrom,
                              [use](const UlvarActionBase& action) { return action.Type == use; })
                       : nullptr;
    }
    template <typename Actions>
    static const SpendResourceAction* ScenarioAction(const Actions& actions, Enumerated id) {
        // The cast relies on the id, so this may be called only with ids that belong to a
        // SpendResourceAction.
        return static_cast<const SpendResourceAction*>(
            Find(actions, [id](const UlvarActionBase& action) { return action.EnumeratedId == id; }));
    }
    /// The player's ability of this type if it can be used on this hex, otherwise nullptr.
    const UlvarActionBase* AbilityHere(ActionType type) const {
        const UlvarActionBase* ability =
            Find(player_.AdditionalActions, [type](const UlvarActionBase& action) { return action.Type == type; });
        // Owning the ability isn't enough: the hex must also be one of its places. The callers can
        // thus take nullptr as "not here" without asking why.
        return ability && PlacesFor(type, game_, player_).bitOn(hex_) ? ability : nullptr;
    }

    void AddMines() {
        const Sites sites = MineSites(game_, player_);
        const ResourceList* plain = PriceOf(sites, hex_);
        // The boosted offers below are compared with the plain price, so without one there is
        // nothing to offer.
        if (!plain) return;
        Add({Kind::BuildMine, "BuildMine", "mine", player_.BuildMineAction.get(), *plain},
            WithHex(Enumerated::PlayerBuildMine));

        const Sites withStep = MineSites(game_, player_, 1);
        const ResourceList* price = PriceOf(withStep, hex_);
        const UlvarActionBase* booster = Booster(ActionType::BuildMine);
        // A booster that saves nothing would be wasted, so it is offered only where its price is
        // lower. A hex that needs no terraforming, for example, costs the same with a free step
        // and gets no second offer.
        if (price && booster && !Saved(*price, *plain).empty()) {
            Add({Kind::BuildMineWithFreeTerraformStep, "BuildMineWithFreeTerraformStep", "mine", booster, *price, true},
                WithHex(Enumerated::PlayerBooster));
        }
        // This time no free step but a range of 3 more. Where the hex is in reach anyway, the
        // price stays the same and the offer is left out.
        const Sites withRange = MineSites(game_, player_, 0, 3);
        price = PriceOf(withRange, hex_);
        booster = RangeBooster(ActionType::BuildMine);
        if (price && booster && !Saved(*price, *plain).empty()) {
            Add({Kind::BuildMineWithBonusRange, "BuildMineWith3BonusRange", "mine", booster, *price, true},
                WithRangeBooster<InteractionBuildMineCommand>(ActionType::BuildMine));
        }
    }

    void AddUpgrades() {
        // UpgradesOf has already checked the owner, the building on the hex and the room for the
        // new one, so each entry becomes one offer.
        for (const auto& [action, price] : UpgradesOf(game_, player_, hex_)) {
            switch (action) {
            case Kind::UpgradeToTradingStation:
                Add({action, "UpgradeToTradingStation", "trading-station", player_.BuildTradingStationAction.get(),
                     price},
                    WithHex(Enumerated::PlayerBuildTradingStation));
                break;
            case Kind::UpgradeToResearchLab:
                Add({action, "UpgradeToResearchLab", "research-lab", player_.BuildResearchLabAction.get(), price},
                    WithHex(Enumerated::PlayerBuildResearchLab));
                break;
            case Kind::UpgradeToPlanetaryInstitute:
                Add({action, "UpgradeToPlanetaryInstitute", "planetary-institute",
                     player_.BuildPlanetaryInstituteAction.get(), price},
                    WithHex(Enumerated::PlayerBuildPlanetaryInstitute));
                break;
            case Kind::UpgradeToKnowledgeAcademy:
                Add({action, "UpgradeToKnowledgeAcademy", "academy-knowledge", player_.BuildAcademyAction.get(), price},
                    WithAcademy(0));
                break;
            // Takes the one kind that is left, the second academy. A new kind in UpgradesOf needs
            // a case of its own, or it would be offered as this academy. For one faction the
            // academy gives credits, so the text and the sign depend on the faction, while the
            // answer stays the same.
            default: {
                const bool givesCredits = player_.Faction == Faction::ZizOvid;
                Add({action, givesCredits ? "UpgradeToCreditsAcademy" : "UpgradeToQICAcademy",
                     SignOfAcademy(Resource::Academy2, player_.Faction), player_.BuildAcademyAction.get(), price},
                    WithAcademy(1));
            }
            }
        }
    }

    void AddVessaProjects() {
        const Sites sites = ProjectSites(game_, player_);
        const ResourceList* plain = PriceOf(sites, hex_);
        if (!plain) return;
        Add({Kind::StartVessaProject, "StartVessaProject", "vessaformer", player_.StartVessaProjectAction.get(), *plain,
             false, "Confirm"},
            WithHex(Enumerated::PlayerStartVessaProject));

        const Sites withRange = ProjectSites(game_, player_, 3);
        const ResourceList* price = PriceOf(withRange, hex_);
        const UlvarActionBase* booster = RangeBooster(ActionType::StartVessaProject);
        // The same test as for mines: the booster needs a price of its own here, must be at hand,
        // and must save something.
        if (!price || !booster || Saved(*price, *plain).empty()) return;
        Add({Kind::StartVessaProjectWithBonusRange, "StartVessaProjectWith3BonusRange", "vessaformer", booster, *price,
             true, "Confirm"},
            WithRangeBooster<InteractionStartVessaProjectCommand>(ActionType::StartVessaProject));
    }

    void AddSpaceStation() {
        const UlvarActionBase* ability = AbilityHere(ActionType::PlaceSpaceStation);
        if (!ability) return;
        // The station itself costs nothing here. The price is what it takes to reach the hex, and
        // is empty for a hex in range.
        Add({Kind::BuildSpaceStation, "BuildSpaceStation", "space-station", ability, PriceToReach(game_, player_, hex_),
             true, "Confirm"},
            WithHex(Enumerated::PlayerFactionExhaustableAction));
    }

    void AddAbilities() {
        // Both abilities send the same kind of action and then the hex, so they can share one
        // answer.
        const auto answer = WithHex(Enumerated::PlayerPlanetaryInstituteExhaustableAction);
        if (const UlvarActionBase* downgrade = AbilityHere(ActionType::DowngradeResearchLab)) {
            Add({Kind::DowngradeToTradingStation, "DowngradeToTradingStation", "trading-station", downgrade, {}, true},
                answer);
        }
        if (const UlvarActionBase* swap = AbilityHere(ActionType::SwapPlanetaryInstitute)) {
            Add({Kind::SwapWithPlanetaryInstitute, "SwapWithPlanetaryInstitute", "planetary-institute", swap, {}, true},
                answer);
        }
    }

    void AddScenarioActions() {
        const auto* destroy = ScenarioAction(player_.AdditionalActions, Enumerated::ChallengeAdvTechDestroyPlanet);
        if (destroy && PlacesFor(ActionType::DestroyPlanet, game_, player_).bitOn(hex_)) {
            Offer offer{Kind::DestroyPlanet, "DestroyPlanet", "destroy", destroy, destroy->ResourcesAndAmounts, true};
            // The cost of reaching the planet is added to the cost of the action, so the player
            // sees and pays both in one payment.
            std::ranges::copy(PriceToReach(game_, player_, hex_), std::back_inserter(offer.Price));
            offer.Button = "Actions/Confirm";
            // Makes Add test the price against what the player holds right now, and tells the
            // payment panel the same.
            offer.ForbidExchanges = true;
            Add(offer, WithHexLater<InteractionDestroyPlanetCommand>(destroy->EnumeratedId));
        }
        // Unlike the action above, this one is looked up among the power actions of the game and
        // not among those of the player.
        const auto* convert = ScenarioAction(game_.PowerActions, Enumerated::ChallengeAct3pTransdim);
        if (convert && PlacesFor(ActionType::ConvertTransdim, game_, player_).bitOn(hex_)) {
            Add({Kind::ConvertTransdim, "FinishVessaProject", "convert", convert, convert->ResourcesAndAmounts, true,
                 "Confirm", "Actions/Confirm"},
                WithHexLater<InteractionConvertTransdimCommand>(convert->EnumeratedId));
        }
    }

    const Game& game_;
    const Player& player_;
    int hex_;
    std::vector<ports::HexAction> actions_;
};

}  // namespace

std::vector<ports::HexAction> HexActionsOn(const Game& game, const Player& player, int hex) {
    return HexActionList(game, player, hex).Collect();
}

Payable HowToPay(const Player& player, const ResourceList& price) {
    // Tried first, so a price that can be paid directly is never marked as needing an exchange.
    if (PreconditionController::HasResources(player, price, true)) return Payable::AtOnce;
    // The order of the price decides how ore and power tokens share the player's ore.
    return PlayerController::CanAffordWithConversions(player, InOrder(price)) ? Payable::AfterExchange : Payable::Not;
}

Sites MineSites(const Game& game, const Player& player, int freeSteps, int bonusRange) {
    // Without a mine left to build, no site is worth listing. The callers then find no price and
    // offer nothing.
    if (!HasRoomFor(player, Resource::Mines)) return {};
    constexpr int anyNumber = std::numeric_limits<int>::max();
    // The largest int serves as the limit, so that no site is left out because of it. Whether the
    // player can pay is decided later, in HowToPay.
    Sites sites =
        MapController::GetListOfPotentialMines(game.Map, game, player, anyNumber, freeSteps, bonusRange, true);
    // The rules list no price where the mine finishes a Vessa project.
    for (auto& [hex, price] : sites) {
        if (price.empty()) price = player.MineCost;
    }
    return sites;
}

Sites ProjectSites(const Game& game, const Player& player, int bonusRange) {
    // A project uses up one Vessaformer, so without one there are no sites.
    if (player.Resources[Resource::Vessaformer] < 1) return {};
    Sites sites = MapController::GetListOfPotentialVessaProjects(game.Map, player, bonusRange, true);
    // Puts the parts in the order power tokens, range, Vessaformer. A list of Vessaformer and 1
    // QIC is first turned into 1 QIC and Vessaformer, and then gets the power tokens in front. The
    // rotation needs at least one entry in each price.
    for (auto& [hex, price] : sites) {
        // The rules list the Vessaformer first, and leave out the power tokens.
        std::ranges::rotate(price, price.begin() + 1);
        price.insert(price.begin(), {Resource::PowerToken, player.StartVessaProjectAction->Cost});
    }
    return sites;
}

// The result points into the given sites, so they must outlive it and stay unchanged. A list made
// within the call itself would leave the pointer dangling. A hex that isn't listed gives nullptr.
const ResourceList* PriceOf(const Sites& sites, int hex) {
    const auto site = std::ranges::find(sites, hex, &MapController::PlanetAndResources::location);
    return site == sites.end() ? nullptr : &site->resourcesAndAmounts;
}

std::vector<Upgrade> UpgradesOf(const Game& game, const Player& player, int hex) {
    std::vector<Upgrade> upgrades;
    // The hex is used as an index without a check, so it must be one of the map.
    const Hex& record = game.Map.Hexes[hex];
    if (record.PrimaryOwner != player.Id) return upgrades;
    // An upgrade needs the right building to start from and room for the new one. The building
    // that is replaced isn't checked for room, although it goes back to the player.
    const auto add = [&](Kind action, Structure from, Resource to, const ResourceList& price) {
        if (record.Structure == from && HasRoomFor(player, to)) upgrades.push_back({action, price});
    };
    // The price of a trading station depends on where it stands, so it is looked up for this hex.
    // The other upgrades have one price for the whole map.
    const Sites stations = MapController::GetListOfPotentialTradingStations(game, player, true);
    if (const ResourceList* price = PriceOf(stations, hex)) {
        add(Kind::UpgradeToTradingStation, Structure::Mine, Resource::TradingStations, *price);
    }
    add(Kind::UpgradeToResearchLab, Structure::TradingStation, Resource::ResearchLabs, player.ResearchLabCost);
    // The starting building is read from the player, because it isn't the same for everyone. Two
    // upgrades may start from the same building, and then both are listed.
    add(Kind::UpgradeToPlanetaryInstitute, player.PlanetaryInstituteUpgradesFrom, Resource::PlanetaryInstitute,
        player.PlanetaryInstituteCost);
    add(Kind::UpgradeToKnowledgeAcademy, player.AcademyUpgradesFrom, Resource::Academy1, player.AcademyCost);
    add(Kind::UpgradeToQicAcademy, player.AcademyUpgradesFrom, Resource::Academy2, player.AcademyCost);
    return upgrades;
}

// Gives the hexes where an ability can be used, whether or not the player has it. AbilityHere adds
// that check. An ability without a case has no places.
Bitboard PlacesFor(ActionType ability, const Game& game, const Player& player) {
    const UlvarMap& map = game.Map;
    const auto where = [&map](auto condition) {
        Bitboard places;
        for (const int hex : map.HexesInPlay) {
            if (condition(map.Hexes[hex])) places.turnOn(hex);
        }
        return places;
    };
    switch (ability) {
    case ActionType::PlaceSpaceStation: return MapController::GetSpaceStationSites(map, player);
    case ActionType::DowngradeResearchLab:
        // The lab turns back into a trading station, so one must be left to put there. If all are
        // on the board, no lab can be chosen.
        return HasRoomFor(player, Resource::TradingStations) ? player.StructureBitboards[Structure::ResearchLab]
                                                             : Bitboard();
    case ActionType::SwapPlanetaryInstitute: {
        const std::vector<int> mines =
            MapController::GetLocationsOfStructuresOfType(map, player, Structure::Mine, true);
        return where([&](const Hex& hex) { return Contains(mines, hex.Id); });
    }
    case ActionType::PlaceLostPlanet:
        // Only empty space will do: no planet, no space station, and no federation that runs
        // through the hex.
        return where([](const Hex& hex) {
            return hex.Planet == PlanetType::None && !hex.HasSpaceStation && hex.InFederations.empty();
        });
    case ActionType::DestroyPlanet:
        // Planets without an owner count as well, since only the player's own are excluded.
        return where([&](const Hex& hex) { return hex.Planet != PlanetType::None && hex.PrimaryOwner != player.Id; });
    case ActionType::ConvertTransdim:
        return where([&](const Hex& hex) {
            return hex.Planet == PlanetType::Transdim && hex.HasVessaformer && hex.PrimaryOwner == player.Id;
        });
    default: return {};
    }
}

ResourceList PriceToReach(const Game& game, const Player& player, int hex) {
    const int qic = MapController::QICToReach(game.Map, player, hex);
    // A hex in range gives an empty price and not an entry of 0 QIC, so callers can append it as
    // it is. A need of 2 gives one entry with 2 QIC.
    return qic < 1 ? ResourceList() : ResourceList{{Resource::QIC, qic}};
}

ResourceList InOrder(ResourceList price) {
    // Sorts by the value of the resource in its enum. Entries of the same resource keep their
    // order, so the same price leads to the same result each time.
    std::ranges::stable_sort(price, {}, &ResourceAndAmount::Resource);
    return price;
}

ResourceList InShort(ResourceList price) {
    // The Vessaformer is left out of the short form. A price of 6 power tokens and a Vessaformer
    // shows 6 power tokens. The list is a copy, so the price that is paid keeps the Vessaformer.
    std::erase_if(price, [](const ResourceAndAmount& part) { return part.Resource == Resource::Vessaformer; });
    return InOrder(std::move(price));
}

}  // namespace ulvar
