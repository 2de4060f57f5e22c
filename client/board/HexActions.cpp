#include "client/board/HexActions.h"

#include "client/commands/core/AutoReplyManager.h"
#include "client/commands/core/EngineCommands.h"
#include "client/commands/core/MessageManager.h"
#include "client/core/Texts.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/tutorial/Tutorial.h"
#include "rules/actions/PreconditionController.h"
#include "rules/board/Federations.h"
#include "rules/economy/PlayerController.h"

#include <algorithm>
#include <limits>

namespace ulvar {

namespace {

using Kind = ports::HexAction::Kind;
constexpr int g_anyNumber = std::numeric_limits<int>::max();

bool CostsSomething(const ResourceList& price) {
    return std::ranges::any_of(price, [](const ResourceAndAmount& part) { return part.Amount > 0; });
}

/// What the one price asks for and the other doesn't.
ResourceList Saved(ResourceList lower, const ResourceList& full) {
    return PlayerController::SubstractResourceAndAmounts(lower, full);
}

template <typename Precondition>
bool Holds(const Game& game, const Player& player, const Precondition& precondition) {
    return PreconditionController::EvaluatePrecondition(precondition, game, player, true);
}

// Answers. The kind of action comes first. What the rules ask next is answered at once, or as soon as they ask.

void Answer(const Guid& player, const Guid& game, Enumerated action) {
    ports::GamePanelManager::Instance().AnyActionDone();
    MessageManager::Instance().RequestCompleteEnumList(player, {action}, game);
}

void ReportBuilding() {
    ports::TutorialManager::Instance().Happened(Step::BuildMine);
    ports::TutorialManager::Instance().Happened(Step::UpgradeToTradingStation);
}

/// Gives the number once the rules ask that question, if they still ask this player in this game.
template <typename Question, typename Number>
void AnswerLater(const Guid& player, const Guid& game, Number numberFor) {
    AutoReplyManager::Instance().Add<Question>([=](const Question& question) {
        const int number = numberFor(question);
        if (question.PlayerId == player && number >= 0) {
            MessageManager::Instance().RequestCompleteInteger(player, number, game);
        }
    });
}

/// Collects what can be done with one hex.
class HexActionList {
public:
    HexActionList(const Game& game, const Player& player, int hex)
        : game_(game), player_(player), hex_(hex), record_(game.Map.Hexes[hex]) {}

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
    struct Offer {
        Kind Action{};
        const char* Term = "";
        QString Sign;
        ResourceList Price;
        /// What the rules ask for besides the price.
        bool IsAllowed = true;
        bool Special = false;
        QString Sound = QStringLiteral("Deploy");
        bool ForbidExchanges = false;
        /// What is shown where more is paid.
        std::optional<ResourceList> ShownPrice;
    };

    void Add(const Offer& offer, std::function<void()> answer) {
        const QString name = Translate(QStringLiteral("Actions/") + offer.Term);
        const ResourceList shown = InOrder(offer.ShownPrice.value_or(offer.Price));
        ports::HexAction action;
        action.Action = offer.Action;
        action.Text = name;
        action.Sign = offer.Sign;
        action.Price = shown;
        action.AfterExchange = !offer.IsAllowed || !CanPayAtOnce(game_, player_, shown);
        action.Special = offer.Special;
        action.Act = [=, price = InOrder(offer.Price), sound = offer.Sound, forbidExchanges = offer.ForbidExchanges] {
            ports::PaymentPanelManager::Payment payment;
            payment.Price = price;
            payment.Text = name;
            payment.Confirm = answer;
            payment.Button = Translate("Actions/Build");
            payment.ForbidExchanges = forbidExchanges;
            payment.Sound = sound;
            ports::PaymentPanelManager::Instance().DoPayment(payment);
        };
        actions_.push_back(std::move(action));
    }

    /// The answer that names the hex right behind the action.
    std::function<void()> WithHex(Enumerated action) const {
        return [=, player = player_.Id, game = game_.Id, hex = hex_] {
            Answer(player, game, action);
            MessageManager::Instance().RequestCompleteInteger(player, hex, game);
            ReportBuilding();
        };
    }
    std::function<void()> WithAcademy(int academy) const {
        return [=, player = player_.Id, game = game_.Id, hex = hex_] {
            Answer(player, game, Enumerated::PlayerBuildAcademy);
            MessageManager::Instance().RequestCompleteIntegerList(player, {hex, academy}, game);
        };
    }
    /// The booster first asks what its range is for.
    template <typename Question>
    std::function<void()> WithRangeBooster(ActionType use) const {
        return [=, player = player_.Id, game = game_.Id, hex = hex_] {
            Answer(player, game, Enumerated::PlayerBooster);
            AnswerLater<InteractionSelectActionCommand>(player, game, [use](const auto& question) {
                const auto found = std::ranges::find(question.Actions, use, &UlvarActionBase::Type);
                return found == question.Actions.end() ? -1 : static_cast<int>(found - question.Actions.begin());
            });
            AnswerLater<Question>(player, game, [hex](const auto&) { return hex; });
        };
    }

    bool HasRoomFor(Resource building) const {
        return player_.Resources[building] < Player::ResourceMaximums[building];
    }
    template <typename Test>
    const UlvarActionBase* FindAction(Test test) const {
        for (const ActionPtr& action : player_.AdditionalActions) {
            if (action && test(*action)) return action->Exhausted ? nullptr : action.get();
        }
        return nullptr;
    }
    bool HasBooster(ActionType type) const {
        return FindAction([type](const UlvarActionBase& action) {
            return action.Source == Source::RoundBooster && action.Type == type;
        });
    }
    bool HasAbility(ActionType type) const {
        return FindAction([type](const UlvarActionBase& action) { return action.Type == type; });
    }
    bool IsOwn(Structure building) const {
        return Contains(MapController::GetLocationsOfStructuresOfType(game_.Map, player_, building, true), hex_);
    }

    std::optional<ResourceList> PriceOfSite(int freeSteps, int bonusRange) const {
        const auto sites =
            MapController::GetListOfPotentialMines(game_.Map, game_, player_, g_anyNumber, freeSteps, bonusRange, true);
        const ResourceList* price = PriceOf(sites, hex_);
        return price ? std::optional(*price) : std::nullopt;
    }
    bool CanPlaceMine(int freeSteps, int bonusRange) const {
        CanPlaceSpecificMinePrecondition precondition;
        precondition.Location = hex_;
        precondition.FreeSteps = freeSteps;
        precondition.RangeBonus = bonusRange;
        return Holds(game_, player_, precondition);
    }

    void AddMines() {
        const std::optional<ResourceList> plain = PriceOfSite(0, 0);
        if (!plain || !HasRoomFor(Resource::Mines)) return;
        const std::optional<ResourceList> withStep = PriceOfSite(1, 0);
        const std::optional<ResourceList> withRange = PriceOfSite(0, 3);
        Add({Kind::BuildMine, "BuildMine", "mine", MinePrice(player_, *plain), CanPlaceMine(0, 0)},
            WithHex(Enumerated::PlayerBuildMine));
        if (withStep && HasBooster(ActionType::BuildMine) && !Saved(*withStep, *plain).empty()) {
            Add({Kind::BuildMineWithFreeTerraformStep, "BuildMineWithFreeTerraformStep", "mine", *withStep,
                 CanPlaceMine(1, 0), true},
                WithHex(Enumerated::PlayerBooster));
        }
        if (withRange && HasBooster(ActionType::SelectAction) && !Saved(*withRange, *plain).empty()) {
            Add({Kind::BuildMineWithBonusRange, "BuildMineWith3BonusRange", "mine", *withRange, CanPlaceMine(0, 3),
                 true},
                WithRangeBooster<InteractionBuildMineCommand>(ActionType::BuildMine));
        }
    }

    void AddUpgrades() {
        CanUpgradeSpecificBuildingPrecondition precondition;
        precondition.Location = hex_;
        const auto add = [&](Kind kind, const char* term, const char* sign, const ResourceList& price,
                             std::function<void()> answer) {
            Add({kind, term, sign, price, Holds(game_, player_, precondition)}, std::move(answer));
        };
        if (IsOwn(Structure::Mine) && HasRoomFor(Resource::TradingStations)) {
            const auto sites = MapController::GetListOfPotentialTradingStations(game_, player_, true);
            if (const ResourceList* price = PriceOf(sites, hex_)) {
                add(Kind::UpgradeToTradingStation, "UpgradeToTradingStation", "trading-station", *price,
                    WithHex(Enumerated::PlayerBuildTradingStation));
            }
        }
        if (IsOwn(Structure::TradingStation) && HasRoomFor(Resource::ResearchLabs)) {
            add(Kind::UpgradeToResearchLab, "UpgradeToResearchLab", "research-lab", player_.ResearchLabCost,
                WithHex(Enumerated::PlayerBuildResearchLab));
        }
        if (IsOwn(player_.PlanetaryInstituteUpgradesFrom) && HasRoomFor(Resource::PlanetaryInstitute)) {
            add(Kind::UpgradeToPlanetaryInstitute, "UpgradeToPlanetaryInstitute", "planetary-institute",
                player_.PlanetaryInstituteCost, WithHex(Enumerated::PlayerBuildPlanetaryInstitute));
        }
        if (!IsOwn(player_.AcademyUpgradesFrom)) return;
        if (HasRoomFor(Resource::Academy1)) {
            add(Kind::UpgradeToKnowledgeAcademy, "UpgradeToKnowledgeAcademy", "academy-knowledge", player_.AcademyCost,
                WithAcademy(0));
        }
        if (HasRoomFor(Resource::Academy2)) {
            const bool givesCredits = player_.Faction == Faction::ZizOvid;
            add(Kind::UpgradeToQicAcademy, givesCredits ? "UpgradeToCreditsAcademy" : "UpgradeToQICAcademy",
                "academy-qic", player_.AcademyCost, WithAcademy(1));
        }
    }

    void AddVessaProjects() {
        const auto sites = MapController::GetListOfPotentialVessaProjects(game_.Map, player_, 0, true);
        const ResourceList* site = PriceOf(sites, hex_);
        const bool hasVessaformer =
            player_.ResearchLevels[ResearchArea::VessaProject] > 0 && player_.Resources[Resource::Vessaformer] > 0;
        if (!site || !hasVessaformer) return;
        const auto add = [&](Kind kind, const char* term, const ResourceList& price, int bonusRange,
                             std::function<void()> answer) {
            CanStartSpecificVessaProjectPrecondition precondition;
            precondition.Location = hex_;
            precondition.RangeBonus = bonusRange;
            ResourceList paid = price;
            paid.push_back({Resource::Vessaformer, 1});
            Add({kind, term, "vessaformer", paid, Holds(game_, player_, precondition), bonusRange > 0, "Confirm", false,
                 price},
                std::move(answer));
        };
        const ResourceList full = ProjectPrice(player_, *site);
        add(Kind::StartVessaProject, "StartVessaProject", full, 0, WithHex(Enumerated::PlayerStartVessaProject));

        const auto sitesInRange = MapController::GetListOfPotentialVessaProjects(game_.Map, player_, 3, true);
        const ResourceList* siteInRange = PriceOf(sitesInRange, hex_);
        if (!siteInRange || !HasBooster(ActionType::SelectAction)) return;
        const ResourceList lower = ProjectPrice(player_, *siteInRange);
        if (Saved(lower, full).empty()) return;
        add(Kind::StartVessaProjectWithBonusRange, "StartVessaProjectWith3BonusRange", lower, 3,
            WithRangeBooster<InteractionStartVessaProjectCommand>(ActionType::StartVessaProject));
    }

    void AddSpaceStation() {
        constexpr std::size_t mostStations = 6;
        const bool isFree = record_.Planet == PlanetType::None && !record_.HasSpaceStation &&
                            !Contains(record_.InFederations, player_.Id);
        if (!isFree || !HasAbility(ActionType::PlaceSpaceStation)) return;
        if (PlayerController::ListOfSpaceStationLocations(player_).size() >= mostStations) return;
        Offer offer{Kind::BuildSpaceStation, "BuildSpaceStation", "space-station"};
        offer.Price = PriceToReach(game_, player_, hex_);
        offer.Special = true;
        offer.Sound = "Confirm";
        Add(offer, WithHex(Enumerated::PlayerFactionExhaustableAction));
    }

    void AddAbilities() {
        const auto answer = WithHex(Enumerated::PlayerPlanetaryInstituteExhaustableAction);
        Offer offer;
        offer.Special = true;
        if (HasAbility(ActionType::DowngradeResearchLab) && IsOwn(Structure::ResearchLab) &&
            HasRoomFor(Resource::TradingStations)) {
            offer.Action = Kind::DowngradeToTradingStation;
            offer.Term = "DowngradeToTradingStation";
            offer.Sign = "trading-station";
            Add(offer, answer);
        }
        const bool hasInstitute =
            !PlayerController::ListOfStructureLocations(player_, Structure::PlanetaryInstitute).empty();
        if (HasAbility(ActionType::SwapPlanetaryInstitute) && IsOwn(Structure::Mine) && hasInstitute) {
            offer.Action = Kind::SwapWithPlanetaryInstitute;
            offer.Term = "SwapWithPlanetaryInstitute";
            offer.Sign = "planetary-institute";
            Add(offer, answer);
        }
    }

    void AddScenarioActions() {
        const ResourceList tenPower{{Resource::PowerAmount, 10}};
        const bool canDestroy = FindAction([&](const UlvarActionBase& action) {
            const auto* spend = dynamic_cast<const SpendResourceAction*>(&action);
            return action.Type == ActionType::DestroyPlanet || (spend && spend->ResourcesAndAmounts == tenPower);
        });
        if (canDestroy && record_.Planet != PlanetType::None && record_.PrimaryOwner != player_.Id) {
            Offer offer{Kind::DestroyPlanet, "DestroyPlanet", "destroy", tenPower};
            std::ranges::copy(PriceToReach(game_, player_, hex_), std::back_inserter(offer.Price));
            offer.Special = true;
            offer.ForbidExchanges = true;
            Add(offer, [player = player_.Id, game = game_.Id, hex = hex_] {
                Answer(player, game, Enumerated::ChallengeAdvTechDestroyPlanet);
                AnswerLater<InteractionDestroyPlanetCommand>(player, game, [hex](const auto&) { return hex; });
            });
        }
        const auto convert = std::ranges::find_if(game_.PowerActions, [](const auto& action) {
            return action && action->EnumeratedId == Enumerated::ChallengeAct3pTransdim;
        });
        const bool canConvert = convert != game_.PowerActions.end() && !(*convert)->Exhausted;
        if (canConvert && record_.Planet == PlanetType::Transdim && record_.HasVessaformer &&
            record_.PrimaryOwner == player_.Id) {
            Offer offer{Kind::ConvertTransdim, "FinishVessaProject", "convert", {{Resource::PowerAmount, 5}}};
            offer.Special = true;
            offer.Sound = "Confirm";
            Add(offer, WithHex(Enumerated::ChallengeAct3pTransdim));
        }
    }

    const Game& game_;
    const Player& player_;
    int hex_;
    const Hex& record_;
    std::vector<ports::HexAction> actions_;
};

}  // namespace

std::vector<ports::HexAction> HexActionsOn(const Game& game, const Player& player, int hex) {
    return HexActionList(game, player, hex).Collect();
}

ResourceList PriceToReach(const Game& game, const Player& player, int hex) {
    const int qic = MapController::QICToReach(game.Map, player, hex);
    return qic < 1 ? ResourceList() : ResourceList{{Resource::QIC, qic}};
}

ResourceList MinePrice(const Player& player, const ResourceList& priceOfSite) {
    return priceOfSite.empty() ? player.MineCost : priceOfSite;
}

ResourceList ProjectPrice(const Player& player, const ResourceList& priceOfSite) {
    ResourceList price{{Resource::PowerToken, player.StartVessaProjectAction->Cost}};
    std::ranges::copy_if(priceOfSite, std::back_inserter(price),
                         [](const ResourceAndAmount& part) { return part.Resource == Resource::QIC; });
    return price;
}

ResourceList InOrder(ResourceList price) {
    std::ranges::stable_sort(price, {}, &ResourceAndAmount::Resource);
    return price;
}

bool CanPayAtOnce(const Game& game, const Player& player, const ResourceList& price) {
    HasMinResourcesPrecondition precondition;
    precondition.ResourcesAndAmounts = price;
    precondition.ForbidExchanges = true;
    return !CostsSomething(price) || Holds(game, player, precondition);
}

}  // namespace ulvar
