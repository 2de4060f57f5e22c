/*
 * Turns a question into a list of options, each joining a hex with its price, its ring and the
 * callback that sends the answer. Ask() clears the previous question, lights the hexes that the
 * player can pay for and keeps the whole list in `options_`, from which AskedOn() reads prices.
 * Pick() opens the payment for one option, and confirming it runs the callback. Turning sectors
 * has no options: it installs its own click handler and answers from a dropdown.
 */
#include "client/board/HexActions.h"
#include "client/board/MapViewController.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/MessageManager.h"
#include "client/core/Texts.h"
#include "client/elements/Effect.h"
#include "client/ports/game/Actions.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Panels.h"
#include "client/ports/tutorial/Tutorial.h"
#include "rules/board/MapController.h"

#include <algorithm>

/// Questions of the rules that the player answers by choosing a hex.
namespace ulvar {

namespace {

// Marks a question with one kind of answer, for which AnswerWith() sends the hex alone.
constexpr int g_noActionIndex = -1;

// Dereferences the current game's data, so a game must be on screen. The callbacks below copy its
// Id when they are made and don't hold this reference.
const Game& GameOnScreen() { return *GameHolder::Instance().CurrentGame().Data; }
const Player& Asked(const Guid& playerId) { return GameOnScreen().Players[playerId]; }

/// The ring around a hex that the player can have for this price.
Ring RingFor(const Player& player, const ResourceList& price) {
    switch (HowToPay(player, price)) {
    case Payable::AtOnce: return Ring::Asked;
    case Payable::AfterExchange: return Ring::Exchange;
    default: return Ring::None;
    }
}

}  // namespace

// `options` comes by value and goes into `options_` only near the end, after the old question is
// cleared and after its emptiness has chosen the message.
void MapViewController::Ask(const char* prompt, std::vector<Option> options) {
    // Closes the large panels, which would cover the hexes to choose from.
    ports::GamePanelManager::Instance().HideAll(ports::GamePanelManager::Group::Full);
    ClearActionsAndHighlights();
    ports::PutQuestion(Translate(QStringLiteral("CallToAction/") + prompt));

    Rings rings;
    Bitboard bright;
    for (const Option& option : options) {
        // An option that the player can't pay for gets no ring or light but stays in the list, so
        // AskedOn() still shows its price.
        if (option.Ring == Ring::None) continue;
        rings[option.Hex] = option.Ring;
        bright.turnOn(option.Hex);
    }
    if (rings.empty()) {
        // No hex is in reach, or the player can't pay for any of them.
        const char* reason = options.empty() ? "CallToAction/NothingInReach" : "CallToAction/NothingLeftToChoose";
        ports::CallToActionManager::Instance().SetCallToAction(Translate(reason), false);
    }
    options_ = std::move(options);
    SetRings(std::move(rings), bright, true);
}

// Without options the result is nullopt, but it is an empty list when a question has options and
// none is on this hex. A hex with several options gets a line for each.
std::optional<QList<TipLine>> MapViewController::AskedOn(int hex) const {
    // At an earlier moment the tooltip shows the prices of that moment, not those of the pending question.
    if (options_.empty() || ports::HistoryPanelManager::Instance().Moment()) return std::nullopt;
    QList<TipLine> prices;
    for (const Option& option : options_) {
        if (option.Hex != hex) continue;
        prices.push_back({.Text = Translate(QStringLiteral("Actions/") + option.Term),
                          .Price = AmountsOf(InShort(option.Price)),
                          .AfterExchange = option.Ring == Ring::Exchange});
    }
    return prices;
}

// Opens the close-up of the hex and then its payment, unless the lesson forbids the hex. Nothing
// is sent before the player confirms.
void MapViewController::Pick(const Option& option) {
    if (!ports::Lessons().Allows(Step::SelectHex, option.Hex)) return;
    ports::PlanetDetailPanelManager& closeUp = ports::PlanetDetailPanelManager::Instance();
    closeUp.ShowPlanetDetail(option.Hex);
    ports::PaymentPanelManager::Payment payment;
    payment.Price = InOrder(option.Price);
    payment.Text = Translate(QStringLiteral("Actions/") + option.Term);
    payment.Button = Translate(option.Button);
    payment.Confirm = option.Answer;
    payment.Hex = option.Hex;
    // The capture refers to the panel itself, not to the local name, so it doesn't dangle when
    // Pick() returns.
    payment.Cancel = [&closeUp] { closeUp.Hide(); };
    ports::PaymentPanelManager::Instance().DoPayment(payment);
}

// The game's Id is fixed when the option is made, so the answer goes to the game that asked, even
// if another is on screen at confirmation.
std::function<void()> MapViewController::AnswerWith(const Guid& player, int hex) {
    return [this, player, hex, game = GameOnScreen().Id] {
        ClearActionsAndHighlights();
        MessageManager::Instance().RequestCompleteInteger(player, hex, game);
        ports::EndQuestion();
        ports::Lessons().Happened(Step::SelectHex, hex);
    };
}

// Answers a question that needs two numbers, first the index of the chosen action, then the hex.
// With index 2 and hex 57 it sends 2, then `build` sends 57 and ends the question.
std::function<void()> MapViewController::AnswerWith(const Guid& player, int actionIndex, int hex) {
    if (actionIndex == g_noActionIndex) return AnswerWith(player, hex);
    return [player, actionIndex, build = AnswerWith(player, hex), game = GameOnScreen().Id] {
        MessageManager::Instance().RequestCompleteInteger(player, actionIndex, game);
        build();
    };
}

std::vector<MapViewController::Option> MapViewController::AbilityOptions(const Player& player, ActionType ability,
                                                                         const char* term) {
    // The player's Vessaformer is on the hex already, so there is nothing to pay for reaching it.
    const bool isReached = ability == ActionType::ConvertTransdim;
    std::vector<Option> options;
    for (const int hex : Hexes(PlacesFor(ability, GameOnScreen(), player))) {
        const ResourceList price = isReached ? ResourceList() : PriceToReach(GameOnScreen(), player, hex);
        options.push_back({hex, RingFor(player, price), price, term, AnswerWith(player.Id, hex)});
    }
    return options;
}

// Mines and Vessa projects

std::vector<MapViewController::Option> MapViewController::MineOptions(const Player& player, int freeSteps,
                                                                      int bonusRange, int actionIndex) {
    std::vector<Option> options;
    for (const auto& [hex, price] : MineSites(GameOnScreen(), player, freeSteps, bonusRange)) {
        options.push_back({hex, RingFor(player, price), price, "BuildMine", AnswerWith(player.Id, actionIndex, hex)});
    }
    return options;
}

std::vector<MapViewController::Option> MapViewController::ProjectOptions(const Player& player, int bonusRange,
                                                                         int actionIndex) {
    std::vector<Option> options;
    for (const auto& [hex, price] : ProjectSites(GameOnScreen(), player, bonusRange)) {
        options.push_back(
            {hex, RingFor(player, price), price, "StartVessaProject", AnswerWith(player.Id, actionIndex, hex)});
    }
    return options;
}

void MapViewController::DoBuildMine(const Guid& playerId, int freeSteps, int bonusRange) {
    Ask("BuildMine", MineOptions(Asked(playerId), freeSteps, bonusRange, g_noActionIndex));
}

void MapViewController::DoStartVessaProject(const Guid& playerId, int bonusRange) {
    Ask("StartVessaProject", ProjectOptions(Asked(playerId), bonusRange, g_noActionIndex));
}

void MapViewController::DoBuildMineOrStartVessaProject(const Guid& playerId, int freeSteps, int bonusRange,
                                                       int buildMineActionIndex, int startVessaProjectActionIndex) {
    const Player& player = Asked(playerId);
    std::vector<Option> options;
    // A negative index means that no project is on offer, which leaves the mines alone in the
    // list.
    if (startVessaProjectActionIndex >= 0) {
        options = ProjectOptions(player, bonusRange, startVessaProjectActionIndex);
    }
    for (Option& mine : MineOptions(player, freeSteps, bonusRange, buildMineActionIndex)) {
        // A project wins over a mine on the same hex. With projects on 12 and 30 and mines on 30
        // and 41, the list holds the projects on 12 and 30 and the mine on 41.
        const bool isProject = std::ranges::find(options, mine.Hex, &Option::Hex) != options.end();
        if (!isProject) options.push_back(std::move(mine));
    }
    Ask("BuildMineOrStartVessaProject", std::move(options));
}

// Questions about other places

void MapViewController::DoSelectStartPlanet(const Guid& playerId) {
    const Player& player = Asked(playerId);
    std::vector<Option> options;
    const UlvarMap& map = GameOnScreen().Map;
    for (const int hex : map.HexesInPlay) {
        const bool isFree = map.Hexes[hex].Planet == player.HomePlanet && map.Hexes[hex].PrimaryOwner.IsEmpty();
        // The first structures cost nothing, so the price is empty and the ring is set without
        // asking RingFor().
        if (isFree) options.push_back({hex, Ring::Asked, {}, "PlaceStructureFreely", AnswerWith(playerId, hex)});
    }
    Ask(player.Faction == Faction::Rurud ? "PlaceStructureFreelyRurud" : "PlaceStructureFreely", std::move(options));
}

void MapViewController::DoBuildSpaceStation(const Guid& playerId) {
    Ask("PlaceSpaceStation", AbilityOptions(Asked(playerId), ActionType::PlaceSpaceStation, "BuildSpaceStation"));
}

void MapViewController::DoPlaceLostPlanet(const Guid& playerId) {
    Ask("PlaceLostPlanet", AbilityOptions(Asked(playerId), ActionType::PlaceLostPlanet, "PlaceLostPlanet"));
}

void MapViewController::DoDestroyPlanet(const Guid& playerId) {
    std::vector<Option> options = AbilityOptions(Asked(playerId), ActionType::DestroyPlanet, "DestroyPlanet");
    // AbilityOptions() leaves Button as it is, so this question sets its own before Ask() takes
    // the list. Pick() puts the translated text on the payment.
    for (Option& option : options) option.Button = "Actions/Confirm";
    Ask("DestroyPlanet", std::move(options));
}

void MapViewController::DoDowngradeResearchLab(const Guid& playerId) {
    Ask("DowngradeResearchLab",
        AbilityOptions(Asked(playerId), ActionType::DowngradeResearchLab, "DowngradeToTradingStation"));
}

void MapViewController::DoSwapPlanetaryInstitute(const Guid& playerId) {
    Ask("SwapPlanetaryInstitute",
        AbilityOptions(Asked(playerId), ActionType::SwapPlanetaryInstitute, "SwapWithPlanetaryInstitute"));
}

void MapViewController::DoConvertTransdim(const Guid& playerId) {
    Ask("FinishVessaProject", AbilityOptions(Asked(playerId), ActionType::ConvertTransdim, "FinishVessaProject"));
}

// Turning sectors before the game

void MapViewController::DoRotateSector(const Guid& playerId) {
    // With no options, Ask() announces that nothing is in reach. The next call must come after it
    // to replace that message.
    Ask("RotateSector", {});
    ports::CallToActionManager::Instance().SetCallToAction(Translate("CallToAction/RotateSector"), false);
    Rings conflicts;
    for (const std::vector<int>& ofOneKind : MapController::GetListOfAdjacentHomePlanets(GameOnScreen().Map)) {
        for (const int hex : ofOneKind) conflicts[hex] = Ring::Conflict;
    }
    // The handler keeps its own copy of the conflicts, and must be made before SetRings() below
    // takes the original by move.
    click_ = [this, playerId, conflicts](int hex, QPointF place) {
        if (!conflicts.contains(hex)) OfferTurning(playerId, hex, place);
    };
    // Turning has begun, but no sector is chosen yet: -1 is a value, unlike nullopt.
    // OfferTurning() replaces it with the sector of the clicked hex.
    turnedSector_ = -1;
    SetRings(std::move(conflicts), {}, false);
    Q_EMIT lookChanged();
}

void MapViewController::OfferTurning(const Guid& player, int hex, QPointF place) {
    turnedSector_ = MapController::GetSectorLocation(hex);
    Q_EMIT lookChanged();
    using Kind = ports::HexAction::Kind;
    const auto turn = [&](Kind kind, const char* term, const char* sign, int direction) {
        ports::HexAction action;
        action.Action = kind;
        action.Text = Translate(QStringLiteral("Actions/") + term);
        action.Sign = sign;
        // Act runs after this method has returned, so it copies the player, direction and sector.
        // The sector is read now because another click can change `turnedSector_` before then.
        action.Act = [=, this, game = GameOnScreen().Id, sector = *turnedSector_] {
            Reset();
            // The answer is the sector and the direction, 0 for clockwise and 1 for
            // counterclockwise: turning sector 4 counterclockwise sends {4, 1}.
            MessageManager::Instance().RequestCompleteIntegerList(player, {sector, direction}, game);
        };
        return action;
    };
    ports::ActionsDropdownViewManager::Instance().Show(
        {turn(Kind::RotateSectorClockwise, "RotateSectorClockwise", "rotate-right", 0),
         turn(Kind::RotateSectorCounterclockwise, "RotateSectorCounterclockwise", "rotate-left", 1)},
        place);
}

}  // namespace ulvar
