/*
 * Shows the board of one player, or a preview of a faction's starting board, and lets the user act
 * and answer questions on it. Board builds the picture from the shown game and marks what can be
 * tapped, according to whose turn it is and which question is open. A tap goes through choose,
 * which offers a special action or a selection in the action bar, and Answer sends the reply. The
 * selected player, the preview and the chosen thing are shared by these steps, so changing the
 * player or hiding the panel drops the choice.
 */
#include "client/game/factions/FactionBoardPanelManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/commands/core/MessageManager.h"
#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/game/actions/TurnActions.h"
#include "client/game/panels/Watching.h"
#include "client/ports/game/Actions.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Players.h"

namespace ulvar {

void FactionBoardPanelManager::SetSelectedPlayerId(const Guid& playerId) {
    // Selecting the same player again keeps the choice, unless a preview was showing, whose things
    // belong to another board.
    if (playerId != playerId_ || preview_) Deselect();
    playerId_ = playerId;
    preview_.reset();
    if (Shown()) ports::HistoryPanelManager::Instance().UpdateView();
    Redraw();
}

void FactionBoardPanelManager::Preview(Faction faction) {
    preview_ = faction;
    Show();
    Redraw();
}

bool FactionBoardPanelManager::Show() {
    const bool isOpen = GamePanel::Show();
    ports::HistoryPanelManager::Instance().UpdateView();  // The log shows the same player.
    return isOpen;
}

void FactionBoardPanelManager::Hide() {
    if (!Shown()) return;
    GamePanel::Hide();
    ports::HistoryPanelManager::Instance().UpdateView();
    // A preview lasts until the panel is hidden, whereas playerId_ stays, so the next Show opens
    // the player's own board.
    preview_.reset();
    Deselect();
}

void FactionBoardPanelManager::Reset() {
    GamePanel::Reset();
    playerId_ = {};
    actingPlayerId_ = {};
    question_ = Question::None;
    askedPlayerId_ = {};
}

void FactionBoardPanelManager::UpdateView() {
    const std::shared_ptr<const Game> game = ShownGame();
    const Player* player = game ? game->Players.Find(playerId_) : nullptr;
    // The history reaches back to moments when the player had no faction, and so no board.
    const bool isTooEarly = player && player->Faction == Faction::None && !preview_;
    isTooEarly ? Hide() : GamePanel::UpdateView();
}

PlayerStrip* FactionBoardPanelManager::Strip() const {
    // A preview has no strip, and the cast gives null if the player's info is of another type.
    return preview_ ? nullptr
                    : dynamic_cast<PlayerStrip*>(ports::PlayerInfoManager::Instance().FindPlayerInfo(playerId_));
}

PlayerBoard FactionBoardPanelManager::Board() const {
    const std::shared_ptr<const Game> game = ShownGame();
    if (!game) return {};
    if (preview_) {
        // The faction's starting state stands in for the player, so seat and name are filled in
        // from the real one. Returning early leaves nothing open or asked on a preview.
        PlayerBoard board = BoardOf(*game, StartOf(*preview_));
        board.Player.Seat = IndexOf(game->PlayerGuidsSorted, playerId_);
        if (const Player* player = game->Players.Find(playerId_)) board.Player.Name = NameOnScreen(*game, *player);
        return board;
    }
    const Player* player = game->Players.Find(playerId_);
    if (!player) return {};
    PlayerBoard board = BoardOf(*game, *player);
    // Earlier moments of the game can be looked at but not acted on, so the marks below are left
    // out for them.
    if (!IsPresent(*game)) return board;
    if (playerId_ == actingPlayerId_) {
        for (QList<BoardThing>* things : {&board.Abilities, &board.Tiles, &board.Boosters}) {
            for (BoardThing& thing : *things) {
                // TurnActions is asked only about things that have a special action; the others
                // stay closed.
                thing.Open = thing.SpecialAction && TurnActions::IsAvailable(*thing.SpecialAction, *game, *player);
            }
        }
    }
    if (playerId_ == askedPlayerId_ && question_ != Question::None) {
        for (BoardThing& thing : question_ == Question::CoverTile ? board.Tiles : board.Tokens) {
            thing.Asked = thing.Answer >= 0;
        }
    }
    return board;
}

// The player's turn

void FactionBoardPanelManager::DoAnyAction(const Guid& playerId) {
    actingPlayerId_ = playerId;
    Redraw();
}

void FactionBoardPanelManager::AnyActionDone() {
    if (actingPlayerId_.IsEmpty()) return;
    actingPlayerId_ = {};
    Redraw();
}

// Questions

void FactionBoardPanelManager::Ask(Question question, const Guid& playerId, const char* prompt) {
    // This comes first because it clears any preview, and Board marks no answers while one is
    // showing.
    SetSelectedPlayerId(playerId);
    question_ = question;
    askedPlayerId_ = playerId;
    // The game is noted now, so that the answer goes to the game that asked, even if another is
    // current by then.
    askedGameId_ = MessageManager::Instance().GameId();
    ports::PutQuestion(Translate(prompt));
    ports::ActionBar& bar = ports::ActionBar::Instance();
    // The screen may still show an earlier moment.
    const Game& game = *GameHolder::Instance().CurrentGame().Data;
    const PlayerBoard board = BoardOf(game, game.Players[playerId]);
    for (const BoardThing& thing : question == Question::CoverTile ? board.Tiles : board.Tokens) {
        // A negative Answer means that the thing can't be chosen, so it gets no button. Board uses
        // the same test for its Asked mark.
        if (thing.Answer < 0) continue;
        bar.AddAction(
            {.Text = thing.Title, .Act = [this, index = thing.Answer] { Answer(index); }, .Name = thing.Name});
    }
    bar.ShowChoicesOn(this);
    Show();
}

void FactionBoardPanelManager::DoSelectStandardTechTile(const Guid& playerId) {
    Ask(Question::CoverTile, playerId, "CallToAction/CoverTechTile");
}

void FactionBoardPanelManager::DoSelectFederationToken(const Guid& playerId) {
    Ask(Question::ScoreToken, playerId, "CallToAction/RescoreFederation");
}

void FactionBoardPanelManager::Answer(int index) {
    // The question can be answered from the action bar or from the board. The first answer empties
    // the id, so a second one returns here, as does one that comes after Reset.
    const Guid playerId = std::exchange(askedPlayerId_, {});
    if (playerId.IsEmpty()) return;
    question_ = Question::None;
    Hide();
    ports::EndQuestion();
    MessageManager::Instance().RequestCompleteInteger(playerId, index, askedGameId_);
}

// Taps

void FactionBoardPanelManager::choose(const QString& name) {
    const PlayerBoard board = Board();
    // The first thing with this name wins, in the order of the lists. A name that is on none of
    // them changes nothing.
    for (const QList<BoardThing>* things : {&board.Abilities, &board.Tiles, &board.Tokens, &board.Boosters}) {
        const auto thing = std::ranges::find(*things, name, &BoardThing::Name);
        if (thing == things->end()) continue;
        chosen_ = name;
        Redraw();
        // An open special action goes before an asked answer, should a thing be both.
        if (thing->Open) {
            return ports::PQSActionsPanelManager::Instance().OfferSpecialAction(playerId_, thing->SpecialAction,
                                                                                [this] { Deselect(); });
        }
        ports::ActionBar::Selection selection{
            .Title = thing->Title, .Text = thing->Text, .Cancel = [this] { Deselect(); }};
        if (thing->Asked) {
            const char* button = question_ == Question::CoverTile ? "Factions/Cover" : "Factions/ScoreAgain";
            // The index is copied because the board it comes from is local and gone by the time
            // the button is pressed.
            selection.Commit = {.Text = Translate(button), .Act = [this, index = thing->Answer] { Answer(index); }};
        }
        return ports::ActionBar::Instance().Select(this, selection);
    }
}

void FactionBoardPanelManager::Deselect() {
    // The choice is emptied before the calls below, so if one of them leads back here through a
    // cancel callback, the second pass ends at once.
    if (std::exchange(chosen_, {}).isEmpty()) return;
    ports::ActionBar::Instance().ClearSelection(this);
    ports::PQSActionsPanelManager::Instance().Withdraw();
    Redraw();
}

void FactionBoardPanelManager::showInfo() {
    const std::shared_ptr<const Game> game = ShownGame();
    const Player* player = game ? game->Players.Find(playerId_) : nullptr;
    const Faction faction = preview_ ? *preview_ : player ? player->Faction : Faction::None;
    if (faction == Faction::None) return;
    ports::FactionSelectorManager& page = ports::FactionSelectorManager::Instance();
    // Without a preview, a faction can only have come from a player of the game, so game isn't
    // null when its phase is read.
    const bool isChoice = preview_ || game->GamePhase < GamePhase::InitialMinePlacementPhase;
    isChoice ? page.ShowPage(faction) : page.ShowFactionInfo(faction);
}

}  // namespace ulvar
