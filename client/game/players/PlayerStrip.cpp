/*
 * Keeps what one player's strip shows: a record and a chip that change at once, and numbers that
 * follow the animations. Redraw copies the record from a game and picks the chip, but leaves the
 * numbers alone while steps wait or tokens are about to move. AnimateResources then changes the
 * numbers token by token, with steps that At puts into steps_. EndSteps runs whatever still waits
 * there, so the numbers end where the animation would have taken them. SetPlayer comes before
 * Redraw, since Redraw does nothing unless it finds the strip's player in the game.
 */
#include "client/game/players/PlayerStrip.h"

#include "client/commands/core/GameHolder.h"
#include "client/commands/core/MessageManager.h"
#include "client/commands/display/Advice.h"
#include "client/core/Texts.h"
#include "client/elements/Effect.h"
#include "client/foundation/transitions/Animations.h"
#include "client/game/end/Standings.h"
#include "client/ports/foundation/Widgets.h"
#include "client/ports/game/Factions.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Planning.h"
#include "client/ports/game/Screen.h"
#include "client/ports/identity/People.h"
#include "client/ports/tutorial/Tutorial.h"
#include "rules/economy/PlayerController.h"

namespace ulvar {

namespace {

// Seconds at normal speed
constexpr double BetweenTokens = 0.1;
constexpr double TokenFlight = 1;
constexpr double BetweenBowls = 0.25;
constexpr double TileFlight = 2;
constexpr double Rest = 0.25;

/// Whether a question for the player is still to be put. The player isn't awaited on screen until everything before the
/// question has been shown.
bool IsQuestionOnItsWay(const Game& game, const Guid& player) {
    const MessageManager* port = MessageManager::InstanceOrNull();
    return port && port->GameId() == game.Id && port->HasInteractionQueuedForPlayer(player);
}

bool IsPlanning(const Player& player) {
    return ports::PlanningModeManager::Instance().Planning() && player.Id == OwnId();
}

/// Whether the player has not accepted the invitation to this game. A game with friends can begin before that.
bool IsOnlyInvited(const Game& game, const Guid& player) {
    if (game.MetaGameInfos.GameType != GameType::Casual || !game.NetworkGameInfos) return false;
    const auto& accepted = game.NetworkGameInfos->Ready;
    return accepted && !accepted->empty() && !Contains(*accepted, player);
}

/// What the strip says while a player has no faction.
QString ChoiceOfFaction(const Game& game, const Player& player, bool isAwaited) {
    if (game.GamePhase == GamePhase::FactionAuctionPhase) {
        return Translate(isAwaited                    ? "Players/BidsNow"
                         : player.AuctionBids.empty() ? "Players/BidsLater"
                                                      : "Players/HasBid");
    }
    // Before the players choose, the last one may turn the sectors.
    const bool areChoosing = game.GamePhase == GamePhase::SelectFactionPhase;
    if (isAwaited && areChoosing) return Translate("Players/ChoosesNow");
    if (ChosenFaction(game, player) != Faction::None) return Translate("Players/HasChosen");
    const GameData* current = GameHolder::Instance().CurrentGameOrNull();
    const std::vector<Guid>& awaited = game.AwaitingInputFromPlayers;
    // Holds only when the game waits for exactly one other player and that player is among the
    // local ones.
    const bool isAfterYou = areChoosing && current && awaited.size() == 1 && awaited[0] != player.Id &&
                            Contains(current->LocalPlayers, awaited[0]);
    return Translate((isAfterYou ? "Players/ChoosesAfterYou" : "Players/ChoosesLater") +
                     QString(ports::IsOnPhone() ? "Short" : ""));
}

QVariantMap TileInFlight(bool advanced, int id) {
    QVariantMap tile{{"tile", id}, {"advanced", advanced}};
    if (const auto game = ShownGame()) tile["effect"] = QVariant::fromValue(EffectOfTechTile(*game, advanced, id));
    return tile;
}

}  // namespace

PlayerStrip::Numbers PlayerStrip::LastNumbers() {
    EndSteps();
    return numbers_;
}

void PlayerStrip::SetPlayer(const Guid& playerId, const std::optional<Numbers>& numbers) {
    // The old player's steps have to run before the numbers are replaced, since they add to
    // numbers_ and would otherwise count for the new player.
    EndSteps();
    playerId_ = playerId;
    numbers_ = numbers.value_or(Numbers());
    // Without given numbers, the next Redraw takes the stocks from the game even if it is told
    // that tokens will move.
    hasNumbers_ = numbers.has_value();
    isThinking_ = false;
    isAwaited_ = false;
    action_ = {};
    hasOldStocks_ = false;
    Q_EMIT counted();
}

void PlayerStrip::Redraw(const Game& game, bool willMove) {
    const Player* player = game.Players.Find(playerId_);
    if (!player) return;
    const bool isPast = ports::HistoryPanelManager::Instance().Moment() != nullptr;
    if (isPast) EndSteps();
    // Old stocks can stay only if the strip has some. AwaitsRedraw reads this flag to see that the
    // game's own amounts are still to be taken over.
    hasOldStocks_ = hasNumbers_ && (!steps_.empty() || (willMove && !isPast));
    player_ = RecordOf(game, *player);
    if (!hasOldStocks_) RedrawStocks(game, *player);
    // Income comes by way of numbers_, so that it changes together with the stocks. While the old
    // stocks stand, the old income stands, too, although RecordOf has just read the new one.
    player_.Income = numbers_.Income;
    hasNumbers_ = true;
    const bool isOver = game.GamePhase == GamePhase::EndPhase;

    // At the end of the game all players have passed, so the strip doesn't say it.
    player_.Passed = player_.Passed && !isOver;
    isSetUp_ = game.GamePhase < GamePhase::IncomePhase;
    // Even at an earlier moment the strip tells whom the game waits for, so that nobody misses a turn. A plan waits for
    // nobody.
    const GameData* played = GameHolder::PlayedGameOrNull();
    // The qualified name is needed, because the strip's own IsAwaited() hides the free function
    // here.
    const bool isAwaited =
        played && played->Data->GamePhase != GamePhase::EndPhase && ulvar::IsAwaited(*played->Data, playerId_);
    // A queued question holds back only the start of the waiting. Once the strip shows the player
    // as awaited, this lasts until the game no longer waits for them or the strip is given to
    // another player.
    isAwaited_ = isAwaited && (isAwaited_ || !IsQuestionOnItsWay(*played->Data, playerId_));
    // While a lesson shows the tutor first, she plays and the learner watches.
    const bool isWatched = ports::Lessons().FocusPlayerIndex() != 0;
    // isAwaited_ is true only with a played game, so `played` isn't null where it is followed here
    // and in the branch for the own turn.
    const bool isOwnTurn = isAwaited_ && !isWatched && Contains(played->LocalPlayers, playerId_);
    const bool isInvited = played && IsOnlyInvited(*played->Data, playerId_);
    if (player_.Kind < 0 && !isOver)
        player_.Faction = ChoiceOfFaction(game, *player, isAwaited_ && !isInvited && !isPast);

    // The first matching case wins. An own turn therefore hides the last action, and it shows even
    // at a past moment, unlike the plan, the action and the waiting for others.
    if (!isPast && IsPlanning(*player)) {
        chip_ = {Translate("Players/Planning"), "timer", Now};
    } else if (isOwnTurn) {
        const GamePhase phase = played->Data->GamePhase;
        const bool isBetweenTurns = phase >= GamePhase::IncomePhase && phase != GamePhase::ActionPhase;
        chip_ = {Translate(isBetweenTurns ? "Players/Answer" : "Players/YourTurn"), "play", Yours};
    } else if (!isPast && !action_.Sign.isEmpty()) {
        chip_ = action_;
    } else if (isOver && player->DroppedOut) {
        chip_ = {Translate("Players/GaveUp"), "quit", Quiet};
    } else if (isAwaited_ && !isPast && !player_.IsComputer) {
        // Players who have passed are still asked about power.
        chip_ = isInvited ? StripChip{Translate("Players/Invited"), "timer", Quiet}
                          : StripChip{Translate("Players/Playing"), "play", Now};
    } else if (player_.Passed) {
        chip_ = {Translate("Players/Passed"), "pass", Quiet};
    } else if (player_.IsComputer && !isPast) {
        chip_ = {player_.Level, "computer", Quiet};
    } else {
        chip_ = {};
    }
    Q_EMIT changed();
}

void PlayerStrip::RedrawStocks(const Game& game, const Player& player) {
    numbers_.Stocks = player.Resources;
    numbers_.Excess.clear();
    numbers_.Income = player_.Income;
    numbers_.Points = player.Score;
    if (game.GamePhase == GamePhase::EndPhase) {
        // The rules don't count the points of a player who has given up.
        const UlvarScoreDetail score = player.DroppedOut ? Standings(game).Scores[player.Id] : player.ScoreDetail;
        numbers_.Points = score.TotalScore;
    }
    // Stands last because it emits counted(), which announces all the numbers set above.
    PlaceBrainstone(player.BrainstoneLocation);
}

void PlayerStrip::SetThinking(bool thinking) {
    isThinking_ = thinking;
    Q_EMIT changed();
}

void PlayerStrip::ShowAction(const QString& sign, const ActionPtr& action) {
    const Effect effect = action ? EffectOf(action) : Effect();
    const StripChip chip{{}, sign, Now, effect.isEmpty() ? QList<EffectPart>() : effect[0].Gain};
    // The same sign and gain as before are no news, so nothing is sent. An empty sign clears the
    // action without actionTaken(). The chip itself changes only in Redraw.
    if (chip == action_) return;
    action_ = chip;
    if (!sign.isEmpty()) Q_EMIT actionTaken();
    ports::PlayerInfoManager::Instance().UpdatePlayerInfos();
}

// Numbers that move

int* PlayerStrip::CounterFor(Resource resource) {
    if (resource == Resource::PowerToken) resource = Resource::Power1;  // New tokens enter the first bowl.
    // Resources outside these two ranges have no number on the strip. They get null, and Count
    // then changes no number for them.
    const bool isShown =
        resource <= Resource::QIC || (resource >= Resource::Power1 && resource <= Resource::PowerVessa);
    return isShown ? &numbers_.Stocks[resource] : nullptr;
}

void PlayerStrip::Count(Resource resource, int change) {
    if (resource == Resource::Score) {
        numbers_.Points += change;
    } else if (int* counter = CounterFor(resource)) {
        *counter += change;
    }
    Q_EMIT counted();
}

/// Moves tokens from one bowl to the next in one step, so that no token is in two bowls or in none.
void PlayerStrip::MoveToNextBowl(int bowl, int tokens) {
    // Bowls count from 0, so the tokens of bowl 2 go on to (2 + 1) % 3 = 0, the first. The cast
    // needs the three power resources to follow one another in the enum.
    Count(static_cast<Resource>(+Resource::Power1 + bowl), -tokens);
    Count(static_cast<Resource>(+Resource::Power1 + (bowl + 1) % 3), tokens);
}

void PlayerStrip::PlaceBrainstone(int location) {
    numbers_.Brainstone = location;
    Q_EMIT counted();
}

/// Calls `step` after so many seconds, or at once when the animation is cut off.
void PlayerStrip::At(double seconds, std::function<void()> step) {
    const auto entry = std::make_shared<Change>();
    entry->run = std::move(step);
    steps_.push_back(entry);
    entry->task = FrameLoop::Instance().After(AtChosenSpeed(seconds), this, [this, entry] {
        // The step leaves the list before it runs, so that AwaitsRedraw no longer counts it and an
        // EndSteps from within the step can't run it twice.
        std::erase(steps_, entry);
        entry->run();
    });
}

void PlayerStrip::EndSteps() {
    // The list is emptied first, so a step that calls EndSteps finds nothing to repeat, and one
    // that calls At adds to a fresh list that this loop doesn't touch. Steps run in the order in
    // which they were added, so the brainstone is put down after it has been taken up.
    for (const std::shared_ptr<Change>& step : std::exchange(steps_, {})) {
        step->task.Cancel();
        step->run();
    }
}

Promise<> PlayerStrip::AnimateResources(const ResourceList& resources, const PowerMoves& power, bool gain) {
    // The list may be the rules' own record, so a copy is changed.
    ResourceList moving = resources;
    // What LoseExcess has noted is taken off the gain, so that no token flies for something the
    // player has no room for. A payment leaves the note alone.
    if (gain) numbers_.Excess = PlayerController::SubstractResourceAndAmounts(moving, numbers_.Excess);
    const int sign = gain ? 1 : -1;
    const std::array fromBowls{power.Bowl1To2, power.Bowl2To3, power.Bowl3To1};
    const bool brainstoneMoves = power.OldBrainstoneLocation != power.NewBrainstoneLocation;
    if (AreAnimationsSkipped()) {
        for (const auto& [resource, amount] : moving) Count(resource, sign * amount);
        for (const int bowl : {0, 1, 2}) MoveToNextBowl(bowl, fromBowls[bowl]);
        if (brainstoneMoves) PlaceBrainstone(power.NewBrainstoneLocation);
        return Resolved();
    }

    double end = Rest;
    int tokens = 0;
    std::ranges::stable_sort(moving, {}, &ResourceAndAmount::Resource);
    for (const ResourceAndAmount& entry : moving) {
        const Resource resource = entry.Resource;
        const bool isShown = resource == Resource::Score || CounterFor(resource);
        for (int i = 0; isShown && i < entry.Amount; i++) {
            // `tokens` counts places in the queue, and one place stays free after each entry. Two
            // pieces of one resource and one of another leave at 0.25, 0.35 and 0.55 seconds,
            // because the counter stands at 3 for the last.
            const double leaves = Rest + BetweenTokens * tokens++;
            end = leaves + TokenFlight;
            At(leaves, [this, resource, gain] {
                const int place = resource == Resource::Score        ? -1
                                  : resource == Resource::PowerToken ? +Resource::Power1
                                                                     : +resource;
                Q_EMIT tokenMoves(SignOf(resource), place, gain, AtChosenSpeed(TokenFlight));
                // A paid piece leaves its number when it takes off, and a gained one is added only
                // when it lands.
                if (!gain) Count(resource, -1);
            });
            if (gain) At(end, [this, resource] { Count(resource, 1); });
        }
        tokens++;
    }

    // The bowls move after the last token has landed, one after another from the first bowl on.
    // Tokens that pass through two bowls have thus reached the second before they leave it.
    for (const int bowl : {0, 1, 2}) {
        if (fromBowls[bowl] < 1) continue;
        At(end, [this, bowl, moved = fromBowls[bowl]] {
            Q_EMIT powerMoves(bowl, (bowl + 1) % 3, AtChosenSpeed(BetweenBowls));
            MoveToNextBowl(bowl, moved);
        });
        end += BetweenBowls;
    }
    if (brainstoneMoves) {
        const auto arrive = [this, power] { PlaceBrainstone(power.NewBrainstoneLocation); };
        // The brainstone flies between two places. When it comes into the game or leaves it, it appears or disappears.
        if (power.OldBrainstoneLocation == Player::NoBrainstone ||
            power.NewBrainstoneLocation == Player::NoBrainstone) {
            arrive();
        } else {
            // The brainstone doesn't wait for the tokens. It leaves at 0.5 and lands at 1.5
            // seconds, and in between it lies at neither place.
            const double leaves = 2 * Rest;
            At(leaves, [this, power] {
                Q_EMIT brainstoneFlies(power.OldBrainstoneLocation, power.NewBrainstoneLocation,
                                       AtChosenSpeed(TokenFlight));
                PlaceBrainstone(Player::NoBrainstone);
            });
            At(leaves + TokenFlight, arrive);
            // Keeps a short animation from ending before the brainstone has landed: if nothing
            // else moves, `end` goes from 0.25 to 1.75.
            end = std::max(end, leaves + TokenFlight + Rest);
        }
    }
    const Deferred<> ended;
    // The promise resolves through a step, too, so EndSteps also releases whoever waits for it,
    // after the changes that were added before.
    At(end + Rest, [ended] { ended.Resolve(); });
    return ended;
}

void PlayerStrip::LoseExcess(const ResourceAndAmount& lost) {
    // Only noted here. The next gain in AnimateResources takes it off, unless RedrawStocks clears
    // it first.
    PlayerController::AddResourceAndAmounts(numbers_.Excess, {lost});
}

Promise<> PlayerStrip::AnimateMovePower(Resource from, Resource to, int amount) {
    // Resource::COUNT, or anything above it, has no number to change, so power can also be only
    // added or only removed. All happens at once, without a flight.
    if (from < Resource::COUNT) Count(from, -amount);
    if (to < Resource::COUNT) Count(to, amount);
    return Resolved();
}

// Tiles, tokens and boosters that fly to the strip

Promise<> PlayerStrip::FlyIn(const QString& element, const QVariantMap& properties, const QString& from) {
    if (AreAnimationsSkipped()) return Resolved();
    const Deferred<> arrived;
    const QString strip = QStringLiteral("Face%1").arg(player_.Seat);
    // The whole takes 2.5 seconds at normal speed: a rest, the flight and another rest. EndSteps
    // shortens only the rests, because the flight itself isn't in steps_.
    At(Rest, [=, this] {
        Fly({SceneLayer::Floating, "Ulvar.Elements", element, properties}, from, strip, TileFlight)
            .Always(this, [=, this] { At(Rest, [arrived] { arrived.Resolve(); }); });
    });
    return arrived;
}

Promise<> PlayerStrip::AnimateGainStandardTechTile(SpecificStandardTechTile id) {
    return FlyIn("TechTile", TileInFlight(false, +id), "ResearchPart");
}

Promise<> PlayerStrip::AnimateGainAdvancedTechTile(SpecificAdvancedTechTile id) {
    return FlyIn("TechTile", TileInFlight(true, +id), "ResearchPart");
}

Promise<> PlayerStrip::AnimateGainFederationToken(SpecificFederation id) {
    return FlyIn("FederationToken", {{"token", +id}}, "ResearchPart");
}

Promise<> PlayerStrip::AnimateSelectRoundbooster(int newIndex, int oldIndex) {
    const std::shared_ptr<const Game> game = ShownGame();
    if (!game || AreAnimationsSkipped()) return Resolved();
    const auto idAt = [&](int index) { return game->RoundBoosters.at(index).Id; };
    // A negative index means that there is no booster to give back. The old one sets off at once,
    // and the promise waits only for the new one.
    if (oldIndex >= 0) {
        Fly({SceneLayer::Floating, "Ulvar.Elements", "Booster", {{"booster", idAt(oldIndex)}}},
            QStringLiteral("Face%1").arg(player_.Seat), "FreeBoosters", TileFlight);
    }
    return FlyIn("Booster", {{"booster", idAt(newIndex)}}, "FreeBoosters");
}

// Taps

void PlayerStrip::ContentClicked() {
    ports::TutorialManager& tutorial = ports::Lessons();
    if (!tutorial.Allows(Step::FactionPanel, playerId_)) return;
    MakeRoomForNext();
    ports::FactionSelectorManager& choice = ports::FactionSelectorManager::Instance();
    ports::FactionBoardPanelManager& board = ports::FactionBoardPanelManager::Instance();
    // Before the home planet is known, or while the selector is on this player, a tap leads to the
    // selector. Otherwise it opens the board for this player, or closes it if it already shows
    // them.
    if (player_.Kind < 0 || choice.PlayerId() == playerId_) {
        choice.Show();
    } else if (board.Shown() && board.SelectedPlayerId() == playerId_) {
        board.Hide();
    } else {
        board.SetSelectedPlayerId(playerId_);
        board.Show();
    }
    tutorial.Happened(Step::FactionPanel, playerId_);
}

void PlayerStrip::openProfile() {
    // In lessons a click on the name opens the board, too, because the guide says so.
    if (ports::Lessons().InTutorial()) return ContentClicked();
    ports::GameScreen().ShowSmallProfile(player_.Seat);
}

}  // namespace ulvar
