/*
 * Shows the research tracks and tech tiles of a game and turns the player's choices there into
 * answers to the rules. Draw builds a picture of the shown game, marked with the question in
 * asked_, the open tracks and tiles, and the one level or tile that is chosen. DoAnyAction,
 * DoSelectResearchArea and DoSelectTechTile start with Ask, which drops the former question. The
 * choose methods then select and explain, and AnswerTrack, AnswerTile or the confirmed payment of
 * TakeFreeStep sends the reply. Replies go out for the player and the game that Ask has noted.
 */
#include "client/game/research/ResearchBoardPanelManager.h"

#include "client/commands/core/AutoReplyManager.h"
#include "client/commands/core/EngineCommands.h"
#include "client/commands/core/MessageManager.h"
#include "client/core/Texts.h"
#include "client/elements/Effect.h"
#include "client/elements/Words.h"
#include "client/game/actions/WhyNot.h"
#include "client/game/panels/Watching.h"
#include "client/game/players/PlayerRecord.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/tutorial/Tutorial.h"
#include "rules/actions/PreconditionController.h"

namespace ulvar {

namespace {

constexpr int TopLevel = Player::TopResearchLevel;

using HighlightType = ports::GamePanel::HighlightType;

ResearchArea AreaOf(int track) { return static_cast<ResearchArea>(track); }

bool CanAdvance(const Game& game, const Player& player, int track) {
    CanAdvanceInSpecificResearchPrecondition condition;
    condition.ResearchArea = AreaOf(track);
    return PreconditionController::EvaluatePrecondition(condition, game, player, true);
}

/// The number of the tile in the rules, or -1 where no tile lies.
int TileAt(const Game& game, int kind, int index) {
    if (!IsLaidOut(game)) return -1;
    if (kind == ResearchBoardPanelManager::FreeTile)
        return game.StandardTechsOnFreeAreas.at(static_cast<std::size_t>(index));
    // A wrong index gives -1 for the tiles on tracks and the advanced ones. Any kind that isn't
    // FreeTile or TrackTile is read as an advanced tile.
    if (index < 0 || index >= +ResearchArea::COUNT) return -1;
    return kind == ResearchBoardPanelManager::TrackTile ? game.StandardTechsOnResearchAreas[AreaOf(index)]
                                                        : game.AdvancedTechsOnResearchAreas[AreaOf(index)];
}

bool CanTake(const Game& game, const Player& player, int kind, int index) {
    const int tile = TileAt(game, kind, index);
    if (tile < 0) return false;
    // A player can't take a standard tile that they already have. An advanced one needs a high
    // enough level on its own track, a tile to cover and a green federation, all three.
    if (kind != ResearchBoardPanelManager::AdvancedTile) return !Contains(player.StandardTechTileIds, tile);
    return player.ResearchLevels[AreaOf(index)] >= Player::AdvancedTileLevel &&
           PreconditionController::EvaluateHasTechTileToCoverPrecondition(player) &&
           PreconditionController::EvaluateHasGreenFederationPrecondition(player);
}

/// The level that the player in focus reaches with a step.
int NextLevel(const Game& game, int track) {
    const Player* focus = WatchingPlayer(game);
    // Without a player in focus the first level is meant. A player on level 2 gets 3, and one on
    // the top level gets the top level again, so the number never runs past the track.
    return std::min(focus ? focus->ResearchLevels[AreaOf(track)] + 1 : 1, TopLevel);
}

QString TitleOf(int track, int level) {
    return Translate("Research/TrackAndLevel").arg(Words::ResearchTrack(track)).arg(level);
}

QString AboutStep(int track, int level, bool topTaken, const Player* reader) {
    if (level == 0) return Translate("Research/Level0");
    QStringList sentences{Words::AboutResearchLevel(track, level, topTaken, reader)};
    if (level == 3) sentences << Translate("Research/Level3");
    if (level == TopLevel) sentences << Translate("Research/Level5");
    return TranslateJoined("Generic/Sentences", sentences);
}

/// What comes with a tile that the player can take.
QString AboutTile(const Game& game, const Player& player, int kind, int index) {
    if (kind == ResearchBoardPanelManager::FreeTile) return Translate("Research/TileOnAnyTrack");
    if (kind == ResearchBoardPanelManager::AdvancedTile) return Translate("Research/TileCovers");
    if (CanAdvance(game, player, index)) return Translate("Research/TileOnTrack").arg(Words::ResearchTrack(index));
    const QString reason = WhyNot::NoStep(game, player, AreaOf(index));
    // The reason can be empty, and then the dot is left out, too.
    return Translate("Research/TileWithoutStep") + (reason.isEmpty() ? "" : " · ") + reason;
}

Step TileStep(int kind) {
    return kind == ResearchBoardPanelManager::AdvancedTile ? Step::SelectAdvancedTechTile : Step::SelectTechTile;
}

}  // namespace

// What the research board shows

bool ResearchBoardPanelManager::Renew() { return Replace(shown_, Draw()); }

ResearchBoardPanelManager::Picture ResearchBoardPanelManager::Draw() const {
    const auto game = ShownGame();
    if (!game) return {};
    Picture picture{.Tracks = DrawTracks(*game),
                    .TrackTiles = DrawTiles(*game, TrackTile),
                    .FreeTiles = DrawTiles(*game, FreeTile),
                    .AdvancedTiles = DrawTiles(*game, AdvancedTile),
                    .Token = game->TerraformingFederation,
                    .Question = asked_};
    if (const Player* focus = WatchingPlayer(*game)) {
        picture.FocusKind = KindOf(*focus);
        // The questions for a track and for a tile are answered here without a payment, so no
        // price is drawn for them.
        const bool isFree = asked_ == Track || asked_ == Tile;
        if (focus->AdvanceResearchAction && !isFree)
            picture.Price = AmountsOf(focus->AdvanceResearchAction->ResourcesAndAmounts);
    }
    return picture;
}

QList<ResearchTrack> ResearchBoardPanelManager::DrawTracks(const Game& game) const {
    const Player* focus = WatchingPlayer(game);
    QList<ResearchTrack> tracks;
    for (int i = 0; i < +ResearchArea::COUNT; i++) {
        ResearchTrack track{.Name = Words::ResearchTrack(i), .Sign = SignOf(AreaOf(i))};
        std::array<int, TopLevel + 1> counts{};
        for (const Guid& seat : game.PlayerGuidsSorted) {
            const Player& player = game.Players[seat];
            const int level = player.ResearchLevels[AreaOf(i)];
            // A ball's place is the number of balls already on its level. With levels 2, 2 and 0
            // in seat order the places are 0, 1 and 0, and the counts become 2, 2 and 1. The
            // counts are final only after all players, hence the second loop.
            const int place = counts.at(static_cast<std::size_t>(level))++;
            track.Balls.push_back({.Kind = KindOf(player), .Level = level, .Place = place});
        }
        for (ResearchBall& ball : track.Balls) ball.Count = counts.at(static_cast<std::size_t>(ball.Level));
        if (focus) track.Level = focus->ResearchLevels[AreaOf(i)];
        // When the shown game isn't the present one, nothing is open, although openTracks_ still
        // holds the tracks of the question.
        track.Open = IsPresent(game) && Contains(openTracks_, i);
        if (chosenLevel_ && chosenLevel_->Track == i) track.Chosen = chosenLevel_->Number;
        const bool isTopTaken = counts.back() > 0;
        // Only two tracks can be marked as gone: Terraforming once its federation number is
        // negative, and Navigation as soon as any player stands on the top level, or throughout
        // the WaterWorld challenge.
        track.Gone = (AreaOf(i) == ResearchArea::Terraforming && game.TerraformingFederation < 0) ||
                     (AreaOf(i) == ResearchArea::Navigation &&
                      (isTopTaken || game.CurrentChallenge == ChallengeType::WaterWorld));
        tracks.push_back(track);
    }
    return tracks;
}

QList<BoardTile> ResearchBoardPanelManager::DrawTiles(const Game& game, TileKind kind) const {
    QList<BoardTile> tiles;
    const int count = kind == FreeTile ? static_cast<int>(game.StandardTechsOnFreeAreas.size()) : +ResearchArea::COUNT;
    for (int i = 0; i < count; i++) {
        // A place without a tile gets an entry, too, with -1, so that the position in the list
        // stays the index of the place.
        BoardTile tile{.Tile = TileAt(game, kind, i)};
        tile.Effect = EffectOfTechTile(game, kind == AdvancedTile, tile.Tile);
        for (const Guid& seat : game.PlayerGuidsSorted) {
            const Player& player = game.Players[seat];
            if (kind != AdvancedTile && Contains(player.StandardTechTileIds, tile.Tile))
                tile.Holders.push_back(KindOf(player));
        }
        const Place place{kind, i};
        tile.Open = IsPresent(game) && Contains(openTiles_, place);
        // An empty optional equals no place, so with nothing chosen this is false for each tile.
        tile.Chosen = chosenTile_ == place;
        tiles.push_back(tile);
    }
    return tiles;
}

QString ResearchBoardPanelManager::StepPrice() const {
    if (shown_.Price.isEmpty()) return {};
    // A sign stands half on the space before it, so the text has one more.
    return Translate("Research/StepPrice").arg("&nbsp;" + SignsInText(shown_.Price));
}
QString ResearchBoardPanelManager::StepPriceInWords() const {
    if (shown_.Price.isEmpty()) return {};
    return Translate("Research/StepPrice").arg(AmountsInWords(shown_.Price));
}

// What the player can choose

void ResearchBoardPanelManager::Drop() {
    // Forgets the question and the choice together, but keeps playerId_ and gameId_. The answers
    // still read gameId_ after dropping the question.
    asked_ = Nothing;
    openTracks_.clear();
    openTiles_.clear();
    chosenLevel_.reset();
    chosenTile_.reset();
    ports::Bar().ClearSelection(this);
    SetHighlight(HighlightType::None, false);
    UpdateView();
}

void ResearchBoardPanelManager::Ask(Asked what, const Guid& playerId) {
    // Drop sets asked_ back to Nothing, so it has to come before the new question is noted.
    Drop();
    asked_ = what;
    playerId_ = playerId;
    // The game is noted with the question, so that the reply names it even if the message manager
    // has moved on to another game by then.
    gameId_ = MessageManager::Instance().GameId();
}

void ResearchBoardPanelManager::DoAnyAction(const Guid& playerId) {
    Ask(FreeStep, playerId);
    const Game& game = *GameHolder::Instance().CurrentGame().Data;
    const Player& player = game.Players[playerId];
    HasMinResourcesPrecondition canPay;
    canPay.ResourcesAndAmounts = player.AdvanceResearchAction->ResourcesAndAmounts;
    // asked_ stays at FreeStep although no track opens. ExplainLevel relies on that to tell the
    // player why the step can't be taken.
    if (player.TakenMainAction || !PreconditionController::EvaluatePrecondition(canPay, game, player, true)) return;
    for (int track = 0; track < +ResearchArea::COUNT; track++) {
        if (CanAdvance(game, player, track)) openTracks_.push_back(track);
    }
    if (!openTracks_.empty()) SetHighlight(HighlightType::Glow, true);
}

void ResearchBoardPanelManager::AnyActionDone() { Drop(); }

void ResearchBoardPanelManager::DoSelectResearchArea(const Guid& playerId, bool lowest) {
    Ask(Track, playerId);
    const Game& game = *GameHolder::Instance().CurrentGame().Data;
    const Player& player = game.Players[playerId];
    const int lowestLevel = *std::ranges::min_element(player.ResearchLevels);
    ports::PutQuestion(Translate("CallToAction/AdvanceResearch"));
    ports::Bar().ShowChoicesOn(this);
    for (int track = 0; track < +ResearchArea::COUNT; track++) {
        // The lowest level is the player's own minimum: if that is 1, only the tracks on 1 stay.
        // CanAdvance may still rule out some of them.
        if (lowest && player.ResearchLevels[AreaOf(track)] != lowestLevel) continue;
        if (!CanAdvance(game, player, track)) continue;
        openTracks_.push_back(track);
        // An open track can be chosen on the board or in the bar, and both ways end in
        // AnswerTrack.
        ports::Bar().AddAction({.Text = Words::ResearchTrack(track),
                                .Act = [this, track] { AnswerTrack(track); },
                                .Sign = SignOf(AreaOf(track)),
                                .Name = "Track" + QString::number(track)});
    }
    SetHighlight(HighlightType::Pulse, true);
}

void ResearchBoardPanelManager::DoSelectTechTile(const Guid& playerId) {
    Ask(Tile, playerId);
    const Game& game = *GameHolder::Instance().CurrentGame().Data;
    const Player& player = game.Players[playerId];
    ports::PutQuestion(Translate("CallToAction/GainTechTile"));
    ports::Bar().ShowChoicesOn(this);
    const auto offer = [&](TileKind kind, const QString& name, int count) {
        for (int i = 0; i < count; i++) {
            if (!CanTake(game, player, kind, i)) continue;
            const Place place{kind, i};
            openTiles_.push_back(place);
            ports::Bar().AddAction({.Text = Words::TechTile(game, kind == AdvancedTile, TileAt(game, kind, i)),
                                    .Act = [this, place] { AnswerTile(place); },
                                    .Name = name + QString::number(i)});
        }
    };
    offer(FreeTile, "FreeTile", static_cast<int>(game.StandardTechsOnFreeAreas.size()));
    offer(TrackTile, "Tile", +ResearchArea::COUNT);
    offer(AdvancedTile, "AdvancedTile", +ResearchArea::COUNT);
    SetHighlight(HighlightType::Pulse, true);
}

void ResearchBoardPanelManager::Hide() {
    GamePanel::Hide();
    // Hiding gives up only the choice, and the question stays open. After Drop there is no choice
    // left, so the answers can call this without a second round of updates.
    if (!chosenLevel_ && !chosenTile_) return;
    chosenLevel_.reset();
    chosenTile_.reset();
    ports::Bar().ClearSelection(this);
    if (asked_ == FreeStep) ports::PaymentPanelManager::Instance().Hide();
    UpdateView();
}

void ResearchBoardPanelManager::Reset() {
    GamePanel::Reset();
    Drop();
}

// Tracks

void ResearchBoardPanelManager::chooseTrack(int track) {
    if (const auto game = ShownGame()) chooseLevel(track, NextLevel(*game, track));
}

void ResearchBoardPanelManager::chooseLevel(int track, int level) {
    const auto game = ShownGame();
    if (!game || !ports::Lessons().Allows(Step::AdvanceResearch, AreaOf(track))) return;
    const bool isOpen = Contains(openTracks_, track) && IsPresent(*game);
    // When the rules ask for a track, a tap on an open one is already the answer, without another
    // confirmation.
    if (isOpen && asked_ == Track) return AnswerTrack(track);
    // On an open track a tap on any level means the next one, since TakeFreeStep goes up by one.
    if (isOpen) level = NextLevel(*game, track);
    chosenLevel_ = {track, level};
    // Of the level and the tile at most one is chosen, so each choice clears the other.
    chosenTile_.reset();
    if (asked_ == FreeStep) ports::PaymentPanelManager::Instance().Hide();
    UpdateView();
    isOpen ? TakeFreeStep(track) : ExplainLevel(track, level);
}

void ResearchBoardPanelManager::chooseBesideBoard(int track) {
    const auto game = ShownGame();
    if (!game || !ports::Lessons().Allows(Step::AdvanceResearch, AreaOf(track))) return;
    chosenLevel_ = {track, NextLevel(*game, track)};
    chosenTile_.reset();
    ports::Bar().ClearSelection(this);
    if (asked_ == FreeStep) ports::PaymentPanelManager::Instance().Hide();
    UpdateView();
    // Unlike chooseLevel, this never answers and never opens a payment. An open track is only
    // marked as chosen, and only a closed one is explained.
    if (!Contains(openTracks_, track) || !IsPresent(*game)) ExplainLevel(track, chosenLevel_->Number);
}

void ResearchBoardPanelManager::ExplainLevel(int track, int level) {
    const auto game = ShownGame();
    const Player* focus = WatchingPlayer(*game);
    ports::ActionBar::Selection selection{.Title = TitleOf(track, level),
                                          .Text = AboutStep(track, level, shown_.Tracks.at(track).Gone, focus)};
    selection.Cancel = [this] {
        chosenLevel_.reset();
        UpdateView();
    };
    const bool isNext = level == NextLevel(*game, track);
    // The obstacle is named only for the very next level, and only if the player in focus is the
    // one who was asked. An obstacle on the track comes first. Missing resources are named only if
    // there is none and the main action is still to be had.
    if (isNext && asked_ != Nothing && IsPresent(*game) && focus && focus->Id == playerId_) {
        selection.Note = WhyNot::NoStep(*game, *focus, AreaOf(track));
        if (selection.Note.isEmpty() && asked_ == FreeStep && !focus->TakenMainAction)
            selection.Note = WhyNot::Missing(*focus, focus->AdvanceResearchAction->ResourcesAndAmounts);
    }
    ports::Bar().Select(this, selection);
}

void ResearchBoardPanelManager::TakeFreeStep(int track) {
    const Player& player = GameHolder::Instance().CurrentGame().Data->Players[playerId_];
    // Needs no limit, because only tracks that have passed CanAdvance are open.
    const int next = player.ResearchLevels[AreaOf(track)] + 1;
    ports::Bar().ClearSelection(this);
    ports::PaymentPanelManager::Instance().DoPayment(
        {.Price = player.AdvanceResearchAction->ResourcesAndAmounts,
         .Text = TitleOf(track, next),
         .Description = AboutStep(track, next, shown_.Tracks.at(track).Gone, &player),
         .Confirm =
             [this, track] {
                 // These copies are for the automatic reply. It runs later, when Ask may already
                 // have written another player or game into the fields.
                 const Guid playerId = playerId_;
                 const Guid gameId = gameId_;
                 ports::GamePanelManager::Instance().AnyActionDone();
                 MessageManager::Instance().RequestCompleteEnumList(playerId, {Enumerated::PlayerAdvanceResearch},
                                                                    gameId);
                 // The rules ask for the track next. If something else comes between, the next turn forgets this reply.
                 AutoReplyManager::Instance().Add<InteractionAdvanceResearchCommand>([=](const auto& question) {
                     if (question.PlayerId != playerId) return;
                     MessageManager::Instance().RequestCompleteInteger(playerId, track, gameId);
                 });
                 Hide();
             },
         .Button = Translate("Research/Advance"),
         .Cancel =
             [this] {
                 // Only the choice is given up. The question and the open tracks stay, so another
                 // track can still be chosen.
                 chosenLevel_.reset();
                 UpdateView();
             }});
    ports::Lessons().Happened(Step::AdvanceResearch, AreaOf(track));
}

void ResearchBoardPanelManager::AnswerTrack(int track) {
    // Drop sets asked_ to Nothing, so a second tap or a button left over from an answered question
    // does nothing.
    if (asked_ != Track || !ports::Lessons().Allows(Step::AdvanceResearch, AreaOf(track))) return;
    const Guid playerId = playerId_;
    // The old question is cleared before the reply goes out. Cleared afterwards, it could take a
    // new question with it that the reply has brought.
    Drop();
    Hide();
    ports::EndQuestion();
    MessageManager::Instance().RequestCompleteInteger(playerId, track, gameId_);
    ports::Lessons().Happened(Step::AdvanceResearch, AreaOf(track));
}

// Tiles

void ResearchBoardPanelManager::chooseTile(int kind, int index, bool besideBoard) {
    const auto game = ShownGame();
    const int tile = game ? TileAt(*game, kind, index) : -1;
    if (tile < 0 || !ports::Lessons().Allows(TileStep(kind), tile)) return;
    const Place place{static_cast<TileKind>(kind), index};
    chosenTile_ = place;
    chosenLevel_.reset();
    if (asked_ == FreeStep) ports::PaymentPanelManager::Instance().Hide();
    UpdateView();

    const bool isAdvanced = kind == AdvancedTile;
    // Unlike a track, a tile is not taken by the first tap. That only selects it, and the reply
    // goes out with the Commit set below, which is offered for open tiles alone.
    const bool isOpen = asked_ == Tile && Contains(openTiles_, place) && IsPresent(*game);
    ports::ActionBar::Selection selection{
        .Title = Words::TechTile(*game, isAdvanced, tile),
        .Text = isOpen ? AboutTile(*game, game->Players[playerId_], kind, index)
                       : Words::AboutTechTile(*game, isAdvanced, tile, WatchingPlayer(*game)),
        .AlwaysAsks = besideBoard};
    selection.Cancel = [this] {
        chosenTile_.reset();
        UpdateView();
    };
    if (isOpen) selection.Commit = {.Text = Translate("Research/Take"), .Act = [this, place] { AnswerTile(place); }};
    ports::Bar().Select(this, selection);
    ports::Lessons().Happened(TileStep(kind), tile);
}

void ResearchBoardPanelManager::AnswerTile(Place place) {
    if (asked_ != Tile || !ports::Lessons().Allows(Step::ConfirmTechTile)) return;
    const Guid playerId = playerId_;
    Drop();
    Hide();
    ports::EndQuestion();
    // The reply names the place and not the tile: the third free place is {FreeTile, 2}. The
    // numbers of TileKind are therefore part of the message.
    MessageManager::Instance().RequestCompleteIntegerList(playerId, {place.Kind, place.Index}, gameId_);
    ports::Lessons().Happened(Step::ConfirmTechTile);
}

}  // namespace ulvar
