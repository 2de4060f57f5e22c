/*
 * Lets a player pick the hexes of a federation, tells whether the rules accept them, asks for the
 * payment and lets the player take a token. While the panel is shown, a changed selection on the
 * map leads to Judge, which stores the rules' answer in verdict_; ShowVerdict then has Verdict
 * turn it into the text and buttons of the action bar. Form sends the federation once the payment
 * is confirmed. Verdicts and drawing read the shown game, which may be an earlier moment, whereas
 * the suggestions, mayForm_ and the taking of a token depend on the current game. While taker_
 * names a player, the action bar belongs to the question about the token, and ShowVerdict leaves
 * it alone.
 */
#include "client/game/federation/FederationsPanelManager.h"

#include "client/board/HexActions.h"
#include "client/commands/core/AutoReplyManager.h"
#include "client/commands/core/EngineCommands.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/MessageManager.h"
#include "client/commands/display/Advice.h"
#include "client/core/Texts.h"
#include "client/core/Timed.h"
#include "client/elements/Effect.h"
#include "client/elements/Words.h"
#include "client/game/actions/TurnActions.h"
#include "client/game/panels/Watching.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Players.h"
#include "client/ports/tutorial/Tutorial.h"

#include <algorithm>

namespace ulvar {

namespace {

// Null without a shown game, or when the player in focus is not in it. The pointer leads into the
// shown game, so callers ask for it anew instead of keeping it.
const Player* Viewer() {
    const std::shared_ptr<const Game> game = ShownGame();
    return game ? game->Players.Find(ports::PlayerInfoManager::Instance().FocusPlayer()) : nullptr;
}

bool IsRurud(const Player& player) { return player.Faction == Faction::Rurud; }

// The list has exactly one entry, even when no new satellite is needed and the amount is 0.
// Verdict relies on this when it reads the front of the list.
ResourceList PriceOfSatellites(const Game& game, const Player& player, const std::vector<int>& hexes) {
    return {{player.SatelliteResource, MapController::NumberOfNewSatellites(game, player, hexes)}};
}

/// The buildings of the player among the hexes, each with its power and its sign, in the order of the hexes.
std::vector<std::pair<int, QString>> BuildingsIn(const Game& game, const Player& player,
                                                 const std::vector<int>& hexes) {
    std::vector<std::pair<int, QString>> buildings;
    for (const int id : hexes) {
        const Hex& hex = game.Map.Hexes[id];
        if (hex.PrimaryOwner == player.Id && hex.Structure != Structure::None) {
            buildings.emplace_back(hex.PowerLevel, SignOf(hex.Structure));
        } else if (hex.SecondaryOwner == player.Id) {
            // PowerLevel is read for the primary owner's structure only, so the building of a
            // second owner counts 1 here.
            buildings.emplace_back(1, "mine");
        }
        // This stands outside the choice above, so one hex can give two entries: a structure of
        // power 2 with a station gives 2 and then 1.
        if (hex.HasSpaceStation && IsRurud(player)) buildings.emplace_back(1, "space-station");
    }
    return buildings;
}

QStringList SignsOf(const std::vector<std::pair<int, QString>>& buildings) {
    QStringList signs;
    for (const auto& [power, sign] : buildings) signs << sign;
    return signs;
}

QStringList StrongestFirst(std::vector<std::pair<int, QString>> buildings) {
    // The sort is stable, so buildings of equal power keep the order of the hexes: powers 1, 3, 1
    // become 3, 1, 1 with the two ones in their old order. The list is a copy, and the caller's
    // stays as it was.
    std::ranges::stable_sort(buildings, std::greater(), &std::pair<int, QString>::first);
    return SignsOf(buildings);
}

/// The whole board, with the hexes of a suggestion in the player's colour.
BoardSummary SummaryOf(const Game& game, const Player& player, const std::vector<int>& hexes) {
    auto state = std::make_shared<CompactGameState>();
    state->HexesInPlay = game.Map.HexesInPlay;
    // The factions run parallel to HexesInPlay, one for each hex in the same order. Leaving out a
    // hex that is not in the suggestion would shift the colours of those after it.
    state->HexesFaction.emplace();
    for (const int hex : game.Map.HexesInPlay) {
        state->HexesFaction->push_back(+(Contains(hexes, hex) ? player.Faction : Faction::None));
    }
    return {state};
}

}  // namespace

FederationsPanelManager::FederationsPanelManager() {
    // SelectHexes can also change the selection while the panel is hidden. The rules are not asked
    // then, and the action bar keeps what it shows.
    connect(&map_, &FederationMap::selectionChanged, this, [this] {
        if (shown_) Judge();
    });
    // Only the zoomed property listens to this signal, so a moving camera does not make QML read
    // the suggestions and the supply again.
    connect(&map_.Camera(), &BoardCamera::moved, this, &FederationsPanelManager::moved);
}

// Opening and closing

bool FederationsPanelManager::Show() {
    // A panel that is already open keeps its selection, its lit player and its camera.
    // DoSelectFederationToken counts on this, since it calls Show whether or not the panel is
    // open.
    if (!Shown()) {
        if (!GamePanel::Show()) return false;
        map_.LightUp(ports::PlayerInfoManager::Instance().FocusPlayer());
        map_.Camera().Reset();
        map_.Select({});
    }
    // Beside the log this panel has only the map, and the log stays in front.
    ports::HistoryPanelManager::Instance().SetBehind(!IsInLog());
    return true;
}

void FederationsPanelManager::BeginForming() {
    isForming_ = Show();
    // Show may have judged the map while isForming_ was still false, and beside the log that gives
    // no verdict. With the flag set, the stored verdict can reach the action bar.
    if (isForming_) ShowVerdict();
}

// Leaves taker_ alone, so a question about a token outlasts the closed panel. TakeToken,
// DoAnyAction and Reset are what end it.
void FederationsPanelManager::Hide() {
    // A payment that is still being asked for belongs to the federation on this panel.
    if (Shown()) ports::PaymentPanelManager::Instance().Hide();
    GamePanel::Hide();
    isForming_ = false;
    // Comes after the base class has hidden the panel, so that emptying the selection does not
    // start another judgement.
    map_.Select({});
    ports::Bar().ClearSelection(this);
}

void FederationsPanelManager::Reset() {
    GamePanel::Reset();
    taker_ = {};
    chosenToken_ = -1;
}

void FederationsPanelManager::LinkToGame(const GamePtr& game) {
    // Permission to form does not carry over from one game to the next. DoAnyAction has to grant
    // it again.
    mayForm_ = false;
    map_.LinkToGame(game);
    GamePanel::LinkToGame(game);
}

// Searches for the player in focus, and a second time only if the first search finds nothing
// although the player has the power for a federation. The second search works on a separate player
// with tokens for satellites, so the player in the game stays unchanged. Whether a selected
// suggestion can be paid for is decided later, in Verdict.
void FederationsPanelManager::FindSuggestions() {
    GameData* current = GameHolder::Instance().CurrentGameOrNull();
    Player* player =
        current ? current->Data->Players.Find(ports::PlayerInfoManager::Instance().FocusPlayer()) : nullptr;
    // Cleared before the check for a player, so that no suggestions of an earlier player or game
    // remain when there is nobody to search for.
    suggestions_.clear();
    if (!player) return;
    const auto suggestFor = [&](Player& payer) {
        return Timed("TopThreeFederations",
                     [&] { return MapController::TopThreeFederations(*current->Data, payer, FederationCaches()); });
    };
    suggestions_ = suggestFor(*player);
    if (!suggestions_.empty() || !MapController::HasPowerForFederation(*current->Data, *player)) return;
    Player payer = TurnActions::WithTokensForSatellites(*current->Data, *player);
    suggestions_ = suggestFor(payer);
}

void FederationsPanelManager::UpdateView() {
    if (Shown()) {
        // Has to come before Judge, because the verdict mentions the suggestions and, beside the
        // log, has a button for each. A hidden panel skips the search.
        FindSuggestions();
        map_.UpdateView();
        Judge();
    }
    GamePanel::UpdateView();
}

// Forming a federation

void FederationsPanelManager::DoAnyAction(const Guid& playerId) {
    // Once the main action is taken, the panel still judges selections, but the button for forming
    // has no action.
    mayForm_ = !GameHolder::Instance().CurrentGame().Data->Players[playerId].TakenMainAction;
    // The question about a token has been answered elsewhere, or taken back.
    taker_ = {};
    chosenToken_ = -1;
    UpdateView();
}

void FederationsPanelManager::AnyActionDone() {
    mayForm_ = false;
    // Beside the log this turns the map back into one that is only looked at, so the update below
    // removes the verdict from the action bar.
    isForming_ = false;
    UpdateView();
}

void FederationsPanelManager::Judge() {
    const Player* player = Viewer();
    const std::vector<int> selected = map_.Selected();
    // Judging an empty selection takes a search, too, and only the Rurud can gain by it.
    const bool needsRules = player && (!selected.empty() || IsRurud(*player));
    // Without this, emptying the selection would leave the answer for the earlier hexes in place
    // for everyone but the Rurud.
    verdict_ = {};
    if (needsRules) {
        verdict_ =
            Timed("LegalFederation", [&] { return MapController::LegalFederation(*ShownGame(), *player, selected); });
    }
    ShowVerdict();
}

// While a token has to be taken this is false even if the log is shown. Show then puts the log
// behind the panel, and SupplyOf leaves out the token kind that is listed only beside the log.
bool FederationsPanelManager::IsInLog() const {
    return ports::HistoryPanelManager::Instance().Shown() && taker_.IsEmpty();
}
bool FederationsPanelManager::IsOver() {
    const std::shared_ptr<const Game> game = ShownGame();
    return game && game->GamePhase == GamePhase::EndPhase;
}

void FederationsPanelManager::ShowVerdict() {
    Redraw();
    if (!taker_.IsEmpty()) return;
    // The verdict takes the place of a token's description in the action bar, so no token counts
    // as chosen any more.
    chosenToken_ = -1;
    const std::optional<ports::ActionBar::Selection> verdict = Verdict();
    verdict ? ports::Bar().Select(this, *verdict) : ports::Bar().ClearSelection(this);
}

std::optional<ports::ActionBar::Selection> FederationsPanelManager::Verdict() {
    const Player* player = Viewer();
    // A player who only looks at the map beside the log keeps what the action bar lists.
    if (!player || !taker_.IsEmpty() || IsOver() || (IsInLog() && !isForming_)) return std::nullopt;
    const Game& game = *ShownGame();
    const std::vector<int> selected = map_.Selected();
    // Both are needed: the turn must allow a main action, and the screen must not show an earlier
    // moment of the game.
    const bool mayForm = mayForm_ && IsPresent(game);
    const ResourceList price = PriceOfSatellites(game, *player, selected);
    const Payable payable = HowToPay(*player, price);
    // A price that can be paid only after exchanges is fine, too. The commit button is told so
    // through AfterExchange.
    const bool isFine = verdict_.legal && payable != Payable::Not;

    ports::ActionBar::Selection selection;
    QStringList sentences;
    if (selected.empty()) {
        // An empty selection can be legal for the Rurud, whose federation can grow without chosen
        // hexes. The title then announces that instead of asking for a choice.
        selection.Title = Translate(verdict_.legal ? "Federations/FederationUpgradeAvailable" : "Federations/Choose");
        sentences << Translate("Federations/HowToChoose");
        if (!suggestions_.empty()) sentences << Translate("Federations/OrSuggestion");
    } else {
        // A broken rule goes before a missing payment: the price is named as the reason only for a
        // legal selection. The name of an error code is part of the text's key, so a new code
        // needs a text under Federations.
        const QString reason = isFine           ? QStringLiteral("FederationValid")
                               : verdict_.legal ? QStringLiteral("CanNotAffordSatellites")
                                                : QString::fromStdString(NameOf(verdict_.errorCode));
        selection.Title = Translate("Federations/" + reason);
        const int satellites = price.front().Amount;
        sentences << Translate("Federations/Parts")
                         .arg(TranslateCounted("Federations/Buildings", BuildingsIn(game, *player, selected).size()))
                         .arg(map_.SelectedPower());
        if (satellites > 0) sentences << TranslateCounted("Federations/JoinedBy", satellites);
        // What a satellite costs depends on the player's SatelliteResource, so the sentence about
        // tokens appears only where power tokens pay for them.
        const bool losesTokens = satellites > 0 && price.front().Resource == Resource::PowerToken;
        if (losesTokens) sentences << Translate("Federations/TokensLeave");
        if (isFine) sentences << Translate("Federations/ThenToken");
        selection.Warning = !isFine;
        // A legal selection that is merely too expensive gets no such button, as the example
        // answers only a broken rule.
        if (mayForm && !verdict_.legal && verdict_.counterExample && !ports::Lessons().InTutorial()) {
            // The button keeps its own copy of the hexes. Selecting them leads to Judge, which
            // replaces verdict_ and the example in it.
            selection.Choices.push_back({.Text = Translate("Federations/ShowBetter"),
                                         .Act = [this, better = *verdict_.counterExample] { map_.Select(better); },
                                         .Sign = "search",
                                         .Name = "ShowBetter",
                                         .Aside = true});
        }
        // In a lesson the button is still there, but pressing it leaves the selection as it is.
        selection.Choices.push_back({.Text = Translate("Federations/Clear"),
                                     .Act =
                                         [this] {
                                             if (!ports::Lessons().InTutorial()) map_.Select({});
                                         },
                                     .Sign = "close",
                                     .Name = "Clear",
                                     .Aside = true});
    }
    if (IsInLog() && mayForm) {
        for (std::size_t i = 0; i < suggestions_.size(); i++) {
            const std::vector<int>& hexes = suggestions_[i];
            const int satellites = MapController::NumberOfNewSatellites(game, *player, hexes);
            // The button keeps the place in suggestions_, because choose reports that place to the
            // lessons. Current compares the hexes as sets, so 5, 9 and 9, 5 are the same
            // selection.
            selection.Choices.push_back({.Text = TranslateCounted("Federations/Satellites", satellites),
                                         .Act = [this, index = static_cast<int>(i)] { choose(index); },
                                         .Signs = SignsOf(BuildingsIn(game, *player, hexes)),
                                         .Name = "Suggestion" + QString::number(i),
                                         .Current = Bitboard(hexes) == Bitboard(selected)});
        }
        selection.Cancel = [this] { Hide(); };
    }
    selection.Text = TranslateJoined("Generic/Sentences", sentences);
    const bool canForm = isFine && mayForm;
    // Opening the panel chooses nothing, but the Rurud can extend their federation without a choice. So AutoConfirm
    // must not commit here.
    selection.AlwaysAsks = true;
    // The button is part of the verdict even when the federation cannot be formed, but then it has
    // no action. A price of 0 satellites is passed as an empty list.
    selection.Commit = {.Text = Translate("Federations/Form"),
                        .Act = canForm ? std::function([this] { Form(); }) : nullptr,
                        .Price = price.front().Amount > 0 ? price : ResourceList(),
                        .AfterExchange = payable == Payable::AfterExchange};
    selection.Pays = true;
    return selection;
}

void FederationsPanelManager::Form() {
    const Player* player = Viewer();
    // The bar has dropped the plan already, and a lesson goes on with it.
    if (ports::Lessons().InTutorial()) return ShowVerdict();
    // The button may be older than the present state, so the turn and the verdict are checked once
    // more before a payment is asked for.
    if (!player || !mayForm_ || !verdict_.legal) return;
    const std::vector<int> hexes = map_.Selected();
    ports::PaymentPanelManager::Payment payment;
    payment.Price = PriceOfSatellites(*ShownGame(), *player, hexes);
    payment.Text = Translate("Federations/Title");
    payment.Description = Translate("Federations/FormAgain");
    payment.Button = Translate("Federations/Form");
    // The selection has not changed through the payment, so the stored verdict is shown again
    // without asking the rules.
    payment.Cancel = [this] { ShowVerdict(); };
    // This runs later, when the player confirms, so it holds copies of the hexes and ids. It
    // neither follows a newer selection nor needs the pointer from Viewer, and Hide can empty the
    // map at the end.
    payment.Confirm = [this, hexes, id = player->Id, game = ShownGame()->Id] {
        ports::GamePanelManager::Instance().AnyActionDone();
        // The rules count the tokens that the player has, so the exchanges come before the federation.
        std::vector<Enumerated> answer = ports::PaymentPanelManager::Instance().TakeExchanges();
        answer.push_back(Enumerated::PlayerFormFederation);
        MessageManager::Instance().RequestCompleteEnumList(id, answer, game);
        // The hexes are not part of the first answer. The game asks for them in a question of its
        // own, which is answered here without the player, and only if it is put to the player who
        // formed the federation.
        AutoReplyManager::Instance().Add<InteractionFormFederationCommand>([=](const auto& question) {
            if (question.PlayerId == id) MessageManager::Instance().RequestCompleteIntegerList(id, hexes, game);
        });
        Hide();
    };
    ports::PaymentPanelManager::Instance().DoPayment(payment);
}

// Taking a token

void FederationsPanelManager::DoSelectFederationToken(const Guid& playerId) {
    ports::ActionBar& bar = ports::Bar();
    // Set before anything else, because SupplyOf marks kinds as asked only while there is a taker,
    // and Show puts the log behind the panel only then.
    taker_ = playerId;
    chosenToken_ = -1;
    ports::PutQuestion(Translate("CallToAction/GainFederationToken"));
    // The screen may still show an earlier moment.
    const Game& game = *GameHolder::Instance().CurrentGame().Data;
    for (const FederationSupply& kind : SupplyOf(game)) {
        // Kinds with no token left are not asked for, so they get no button.
        if (!kind.Asked) continue;
        const auto& token = game.AllFederations.at(kind.Token);
        ports::ActionBar::Button choice;
        choice.Gain = token->BonusResources ? token->BonusResources->ResourcesAndAmounts : ResourceList();
        for (auto& [resource, amount] : choice.Gain) {
            // Changes only the button's copy of the gain, not the token. For a player who cannot
            // gain QIC, a token with 1 QIC is listed with 1 ore.
            if (resource == Resource::QIC && game.Players[playerId].UnableToGainQIC) resource = Resource::Ore;
        }
        choice.Name = "FederationToken" + QString::number(kind.Token);
        choice.Act = [this, id = kind.Token] { TakeToken(id); };
        bar.AddAction(choice);
    }
    bar.ShowChoicesOn(this);
    Show();
    Redraw();
}

// A token can be tapped just to read about it. The button for taking it appears only if its kind
// is asked for; otherwise the commit button of the verdict, if there is one, stays.
void FederationsPanelManager::chooseToken(int token) {
    const QList<FederationSupply> supply = Supply();
    const auto kind = std::ranges::find(supply, token, &FederationSupply::Token);
    if (kind == supply.end()) return;
    chosenToken_ = token;
    // The buttons for the federation stay beside the description.
    ports::ActionBar::Selection selection = Verdict().value_or(ports::ActionBar::Selection());
    // The warning was about the selected hexes, while title and text now describe the token.
    selection.Warning = false;
    selection.Title = Words::FederationToken(token);
    selection.Text = TranslateJoined("Generic/Sentences", {Words::AboutFederationToken(token, Viewer()),
                                                           TranslateCounted("Federations/TokensLeft", kind->Left)});
    if (kind->Asked)
        selection.Commit = {.Text = Translate("Federations/Take"), .Act = [this, token] { TakeToken(token); }};
    // Replaces the cancelling of the verdict, which would close the panel. Here it only drops the
    // token and judges the hexes again.
    selection.Cancel = [this] {
        chosenToken_ = -1;
        Judge();
    };
    ports::Bar().Select(this, selection);
    Redraw();
}

void FederationsPanelManager::TakeToken(int token) {
    const Game& game = *GameHolder::Instance().CurrentGame().Data;
    // Both the action bar's list and the token's description lead here. After the first press
    // taker_ is empty, so a second one sends nothing.
    if (taker_.IsEmpty() || game.FederationTilesLeft.at(token) < 1) return;
    // Empties taker_ before Hide and keeps the id for the request below.
    const Guid player = std::exchange(taker_, {});
    chosenToken_ = -1;
    ports::EndQuestion();
    MessageManager::Instance().RequestCompleteInteger(player, token, game.Id);
    Hide();
}

// What QML draws

QList<FederationPlayer> FederationsPanelManager::Players() const {
    QList<FederationPlayer> players;
    const std::shared_ptr<const Game> game = ShownGame();
    if (!game) return players;
    // The order is that of the seats, and lightUp finds the player by the same place in
    // PlayerGuidsSorted.
    for (const Guid& seat : game->PlayerGuidsSorted) {
        players.push_back({SignOf(game->Players[seat].HomePlanet), seat == map_.LitPlayer()});
    }
    return players;
}

int FederationsPanelManager::Home() const {
    const Player* player = Viewer();
    return player ? +player->HomePlanet : 0;
}

int FederationsPanelManager::Power() const {
    const Player* player = Viewer();
    if (!player) return 0;
    // The Rurud add to what their federation already holds: with 7 inside and 3 selected, the
    // power is 10. For the others only the selection counts.
    const int inside = IsRurud(*player) ? MapController::TotalPowerLevelInsideFed(ShownGame()->Map, *player) : 0;
    return inside + map_.SelectedPower();
}

int FederationsPanelManager::NeededPower() const {
    const Player* player = Viewer();
    if (!player) return 0;
    return IsRurud(*player) ? MapController::RurudFederationPower(*player) : player->FederationPowerLevel;
}

QList<int> FederationsPanelManager::Values() const {
    QList<int> values;
    if (const Player* player = Viewer()) {
        // The place in the list is the number of the structure, so the order must stay that of the
        // enumeration.
        for (int building = 0; building < +Structure::COUNT; building++) {
            values << player->StructurePowerLevels[static_cast<Structure>(building)];
        }
        // The last value is that of a space station.
        if (IsRurud(*player)) values << 1;
    }
    return values;
}

QList<FederationSuggestion> FederationsPanelManager::Suggestions() const {
    QList<FederationSuggestion> cards;
    const Player* player = Viewer();
    if (!player) return cards;
    const Game& game = *ShownGame();
    const Bitboard selected(map_.Selected());
    // The cards keep the order of suggestions_, because choose receives the place of the card.
    for (const std::vector<int>& hexes : suggestions_) {
        cards.push_back({SummaryOf(game, *player, hexes), StrongestFirst(BuildingsIn(game, *player, hexes)),
                         MapController::NumberOfNewSatellites(game, *player, hexes), Bitboard(hexes) == selected});
    }
    return cards;
}

QList<FederationSupply> FederationsPanelManager::Supply() const {
    const std::shared_ptr<const Game> game = ShownGame();
    return game ? SupplyOf(*game) : QList<FederationSupply>();
}

QList<FederationSupply> FederationsPanelManager::SupplyOf(const Game& game) const {
    QList<FederationSupply> supply;
    // The last two kinds belong to one faction and to one scenario.
    std::vector<int> kinds{0, 1, 2, 3, 4, 5};
    const Player* viewer = Viewer();
    if (IsInLog() && viewer && viewer->Faction == Faction::Vevuvu) kinds.push_back(6);
    if (game.CurrentChallenge == ChallengeType::TheHitchhikersGuideToTerraforming) kinds.push_back(7);
    for (const int kind : kinds) {
        // The game's list can be shorter than the kinds shown here. With six entries, kind 7
        // counts as having 0 left instead of being read past the end.
        const int left = kind < static_cast<int>(game.FederationTilesLeft.size()) ? game.FederationTilesLeft[kind] : 0;
        const bool isGreen = game.AllFederations.at(kind)->StartsGreen;
        // A kind is asked for only while a player has to take a token, some are left, and the game
        // given is at its present moment. An earlier moment thus offers nothing to take.
        supply.push_back({kind, left, isGreen, !taker_.IsEmpty() && left > 0 && IsPresent(game), kind == chosenToken_});
    }
    return supply;
}

// Clicks

void FederationsPanelManager::lightUp(int seat) {
    const Guid player = ShownGame()->PlayerGuidsSorted.at(seat);
    // The lesson is asked first and told only after the change, so a click that it does not allow
    // alters nothing. The same order holds in choose.
    if (!ports::Lessons().Allows(Step::FederationFilter, player)) return;
    map_.LightUp(player);
    ports::Lessons().Happened(Step::FederationFilter, player);
    Redraw();
}

void FederationsPanelManager::choose(int suggestion) {
    if (!ports::Lessons().Allows(Step::SelectSuggestion, suggestion)) return;
    // The changed selection reaches Judge through the map's signal, so no verdict has to be asked
    // for here.
    map_.Select(suggestions_.at(suggestion));
    ports::Lessons().Happened(Step::SelectSuggestion, suggestion);
}

void FederationsPanelManager::toggleZoom() { map_.Camera().ToggleZoom(); }

void FederationsPanelManager::explain() {
    ports::DialogPanelManager::Message help;
    help.Title = Translate("Help/FormFederationTitle");
    help.Text = Translate("Help/FormFederation");
    help.DisplayOnly = true;
    CloseHelp();
    ports::DialogPanelManager::Instance().ShowMessage(help);
}

}  // namespace ulvar
