/*
 * Runs turns on the server: people's answers come in through a type switch, computer seats answer
 * through RunServerAI, and seats of people who leave or are late pass to the computer. A person's
 * answer goes to the rules first and to the port afterwards. A computer's goes to the port, which
 * records it and then applies it. Keeping these two paths apart matters, as mixing them would
 * apply an answer twice or not at all.
 */
#include "ai/QuestionPort.h"
#include "ai/TreeSearchPlayer.h"
#include "rules/actions/ActionController.h"
#include "rules/actions/LeavingGame.h"
#include "rules/engine/AskAgain.h"
#include "rules/engine/GameLogicController.h"
#include "rules/protocol/AnswerSignals.h"
#include "server/BackendGameLogicController.h"

namespace ulvar::BackendGameLogicController {

void StartGameOnServer(Game& game, ServerMessageManager& port) {
    // Checked before anything is played, so a refused game is left as it was.
    if (GameLogicController::VersionOrOldest(game) == 0) throw RulesError("The game has no rules version");
    GameLogicController::StartGame(game, port);
}

// The handlers keep their own copy of the account's id, but refer to the caller's game and port.
TypeSwitch<HalvexBaseSignal> EndTurnTypeSwitchOnServer(Game& game, const Guid& accountId, ServerMessageManager& port) {
    TypeSwitch<HalvexBaseSignal> answers;
    answers
        .Case<RequestCompleteEnumListSignal>([&game, accountId, &port](const auto& signal) {
            const std::vector<Enumerated>& choices = signal.EnumeratedActions.value();
            // Refused before the rules see it, so such a choice neither changes the game nor gets
            // recorded.
            if (ActionController::HoldsToolChoice(choices)) throw RulesError("Don't have action defined for this enum");
            GameLogicController::RequestCompleteEnumList(game, accountId, port, choices);
            // If the rules throw, this line isn't reached and the refused answer stays out of the
            // record. The account's seat must be a person's: for a computer seat the port would
            // apply the answer once more.
            port.RequestCompleteEnumList(accountId, choices, game.Id);
        })
        .Case<RequestCompleteBooleanSignal>([&game, accountId, &port](const auto& signal) {
            GameLogicController::RequestCompleteBoolean(game, accountId, port, signal.Boolean);
            port.RequestCompleteBoolean(accountId, signal.Boolean, game.Id);
        })
        .Case<RequestCompleteIntegerSignal>([&game, accountId, &port](const auto& signal) {
            GameLogicController::RequestCompleteInteger(game, accountId, port, signal.Integer);
            port.RequestCompleteInteger(accountId, signal.Integer, game.Id);
        })
        .Case<RequestCompleteIntegerListSignal>([&game, accountId, &port](const auto& signal) {
            GameLogicController::RequestCompleteIntegerList(game, accountId, port, signal.List.value());
            port.RequestCompleteIntegerList(accountId, signal.List.value(), game.Id);
        });
    return answers;
}

void EndTurnOnServer(Game& game, const Guid& playerId, ServerMessageManager& port) {
    GameLogicController::RequestEndTurn(game, playerId, port);
}

int DetermineAiStrength(const Game& game) {
    constexpr int standard = 3;
    // With nobody awaited the level is 0, which BudgetOfLevel turns into one second. A missing
    // level map, or a player who isn't in it, gives 3 and so eight seconds.
    if (game.AwaitingInputFromPlayers.empty()) return 0;
    if (!game.NetworkGameInfos || !game.NetworkGameInfos->AiPlayersLevelMap) return standard;
    const int* level = game.NetworkGameInfos->AiPlayersLevelMap->Find(game.AwaitingInputFromPlayers.front());
    return level ? *level : standard;
}

// Each level doubles the time: 0 gives 1 second, 3 gives 8 and 4 gives 16. Levels outside 0 to 4
// count as the nearest of these.
ThinkingBudget BudgetOfLevel(int level) { return {.Seconds = 1 << std::clamp(level, 0, 4)}; }

std::shared_ptr<ComputerPlayer> CreateServerAI(int level, StopWatch stopWatch) {
    return std::make_shared<TreeSearchPlayer>(BudgetOfLevel(level), std::move(stopWatch));
}

Guid AwaitedComputer(const Game& game) {
    // Turns end before others go on.
    for (const auto* awaited : {&game.AwaitingEndTurnFromPlayers, &game.AwaitingInputFromPlayers})
        for (const Guid& player : *awaited)
            if (game.Players[player].IsAI) return player;
    // Callers test for this with IsEmpty.
    return Guid::Empty;
}

namespace {

// Has the rules put their open question to a port that catches it. When there is nothing to ask
// again and no action is pending, the player is simply at the start of a turn. A pending action
// that can't be asked again is an error, because a question made up here wouldn't fit it.
Question PendingQuestion(Game& game, const Guid& player) {
    QuestionPort port(game);
    if (!GameLogicController::AskAgain(game, player, port)) {
        const ActionPtr& pending = game.RoundDescription.ActionToComplete;
        if (pending) throw RulesError("Don't know where to start from: " + NameOf(pending->Type));
        port.InteractionPlayerTurn(player);
    }
    return port.TakeQuestion();
}

/// Lets a computer player think with random numbers of its own. The other copies of the game learn its answer only, and
/// what they draw next has to be the same everywhere.
class OwnRandomNumbers {
public:
    explicit OwnRandomNumbers(Game& game) : game_(game), saved_(game.RandGenerator) {
        // The seed depends on the game and its message count, so the same position gives the same
        // numbers again. With seed 12 and sequence 5 it is 12 ^ 6 = 10. Adding 1 keeps sequence 0
        // from repeating the game's own seed.
        game.RandGenerator = SubtractiveRandom(game.RandomSeed ^ (game.MetaGameInfos.CurrentMessageSequence + 1));
    }
    // Also runs when the computer player throws, so the game gets its generator back either way.
    ~OwnRandomNumbers() { game_.RandGenerator = saved_; }
    OwnRandomNumbers(const OwnRandomNumbers&) = delete;
    OwnRandomNumbers& operator=(const OwnRandomNumbers&) = delete;

private:
    Game& game_;
    SubtractiveRandom saved_;
};

AIActionHolder Think(Game& game, const Question& question, ComputerPlayer& ai) {
    // Lives only while the player thinks. The answer is applied after this function returns, with
    // the game's own random numbers again.
    const OwnRandomNumbers numbers(game);
    return ai.Decide(game, question);
}

}  // namespace

void RunServerAI(Game& game, ServerMessageManager& port, ComputerPlayer& ai) {
    Guid player = AwaitedComputer(game);
    if (player.IsEmpty()) throw RulesError("No AI Player found, but RunServerAI called.");
    do {
        const Question question = PendingQuestion(game, player);
        // Leaves even in computer-player mode. The port only records the end of the turn, so going
        // on would find the same player awaited with the same question.
        if (question.Kind == QuestionKind::EndTurn) return port.RequestEndTurn(player, game.Id);
        CallActualAction(game, game.Players[player], Think(game, question, ai), port);
        // Asked anew after each decision, since the answer may have passed the turn to another
        // seat, to a person or to nobody.
        player = AwaitedComputer(game);
    } while (port.ServerAIRunning && !player.IsEmpty() && !game.MetaGameInfos.GameEnded);
}

namespace {

/// Whether the computer plays on for people who leave a game or are late. A tournament would wait for them for ever.
bool ComputerPlaysOn(const Game& game) {
    // Ranked games and competitions need no settings for this. Casual games follow their timeout
    // mode, of which AI alone is accepted, and other types return false.
    const GameType type = game.MetaGameInfos.GameType;
    if (type != GameType::Casual) return type == GameType::Ranked || type == GameType::Competition;
    switch (OwnSettings(game.NetworkGameInfos.value().AdditionalGameData).CustomGameTimeoutMode) {
    case CustomGameTimeoutMode::AI: return true;
    case CustomGameTimeoutMode::Win:
    case CustomGameTimeoutMode::Skip: throw RulesError("mode not yet planned");
    }
    throw std::out_of_range("No such CustomGameTimeoutMode");
}

void RecordAndHandSeatOver(Game& game, const Guid& player, ServerMessageManager& port) {
    // Announced first, so that messages which the hand-over causes get later numbers.
    port.DisplayAITakeover(player);
    GameLogicController::HandSeatToComputer(game, player, port);
}

void ReplaceMissingPlayer(Game& game, const Guid& missing, IUlvarMessageManager& port) {
    // An earlier seat in the same list may have ended the game; the seats after it are then left
    // as they are.
    if (game.MetaGameInfos.GameEnded) return;
    Player& player = game.Players[missing];
    player.IsAI = true;
    player.DroppedOut = true;
    // Counts after this seat has changed hands. With three people of whom two are missing, the
    // first leaves two and the game goes on; the second leaves one and the phase ends.
    const auto people = std::ranges::count_if(game.Players, [](const auto& seat) { return !seat.second.IsAI; });
    if (people <= 1) GameLogicController::EndPhase(game, port);
}

}  // namespace

void ReplaceMissingPlayers(Game& game, const std::vector<Guid>& missing, IUlvarMessageManager& port) {
    for (const Guid& player : missing) ReplaceMissingPlayer(game, player, port);
}

void SurrenderOnServer(Game& game, const Guid& surrenderid, ServerMessageManager& port) {
    // Where the computer doesn't play on, giving up changes nothing and leaves no message.
    if (ComputerPlaysOn(game)) RecordAndHandSeatOver(game, surrenderid, port);
}

void ReplaceLatePlayersOnServer(Game& game, ServerMessageManager& port) {
    const DateTime now = game.UtcNow();
    // A copy: a take-over can change who is awaited.
    const std::vector<Guid> awaited = game.AwaitingInputFromPlayers;
    for (const Guid& player : awaited) {
        // All are measured against the same moment, and a player exactly at the due time is not
        // late yet.
        const bool isLate = now.Ticks > game.MetaGameInfos.PlayerDueTimes[player].Ticks;
        // The mode is looked up last because that can throw: games where no person is late never
        // get that far.
        if (isLate && !game.Players[player].IsAI && ComputerPlaysOn(game)) RecordAndHandSeatOver(game, player, port);
    }
}

}  // namespace ulvar::BackendGameLogicController
