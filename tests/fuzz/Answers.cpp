#include "ai/GameRunner.h"
#include "ai/RandomPlayer.h"
#include "rules/actions/ActionController.h"
#include "rules/engine/Consistency.h"
#include "rules/engine/RestorePoint.h"
#include "tests/fuzz/Subjects.h"
#include "tests/support/NewGames.h"

#include <climits>

namespace ulvar::fuzz {
namespace {

/// Any answer of the right kind to whatever is asked, and now and then the end of the turn.
void AnswerNonsense(Game& game, const Guid& player, Random& random) {
    using namespace GameLogicController;
    UlvarDummyMessageManager nobody;
    const auto anyNumber = [&] {
        constexpr int extremes[] = {-1, 306, INT_MAX, INT_MIN};
        const int way = UpTo(9, random);
        return way == 0 ? OneOf(extremes, random) : UpTo(way < 5 ? 8 : 305, random);
    };
    std::vector<int> numbers(static_cast<std::size_t>(UpTo(5, random)));
    for (int& number : numbers) number = anyNumber();
    std::vector<Enumerated> choices(static_cast<std::size_t>(UpTo(3, random)));
    for (Enumerated& choice : choices) choice = static_cast<Enumerated>(UpTo(60, random));
    // The platform takes these from nobody.
    if (ActionController::HoldsToolChoice(choices)) return;

    if (UpTo(19, random) == 0) return RequestEndTurn(game, player, nobody);
    switch (game.RoundDescription.ReplyType) {
    case ReplyType::Integer: return RequestCompleteInteger(game, player, nobody, anyNumber());
    case ReplyType::IntegerList: return RequestCompleteIntegerList(game, player, nobody, numbers);
    case ReplyType::Bool: return RequestCompleteBoolean(game, player, nobody, UpTo(1, random) == 1);
    default: return RequestCompleteEnumList(game, player, nobody, choices);
    }
}

/// Whether the rules take the answer. A refused one leaves the game as it was.
bool IsTaken(Game& game, Random& random) {
    Player& person = game.Players[game.AwaitingInputFromPlayers.at(0)];
    const RestorePoint before(game);
    person.IsAI = false;
    try {
        AnswerNonsense(game, person.Id, random);
    } catch (const std::exception&) {
        before.Restore(game);
        return false;
    }
    person.IsAI = true;
    return true;
}

void ExpectSound(const Game& game) {
    try {
        CheckConsistency(game);
    } catch (const std::exception& fault) {
        throw Finding(fault.what());
    }
}

/// Plays a game in which people now and then try their luck.
void PlayWithNonsense(Game& game, Random& random) {
    QuestionPort port(game);
    GameRunner runner(game, port, GameRunner::Seats(game.Players.size(), std::make_shared<RandomPlayer>()));
    for (runner.Start(); runner.NextQuestion(); runner.AnswerNext())
        for (int tries = UpTo(3, random); tries > 0 && !game.AwaitingInputFromPlayers.empty(); --tries) {
            if (!IsTaken(game, random)) continue;
            ExpectSound(game);
            port.Serve(game);
            runner.Resume();
            if (!runner.NextQuestion()) return;
        }
}

}  // namespace

void TryAnswers(Random& random) {
    GameLogicController::NewGameSettings settings = SettingsFor(2 + UpTo(2, random));
    settings.RandomSeed = 1 + UpTo(1'000'000, random);
    Game game = ReadyToStart(settings);
    try {
        PlayWithNonsense(game, random);
    } catch (const Finding&) {
        throw;
    } catch (const std::bad_alloc&) {
        throw;
    } catch (const std::exception&) {
        // Somebody has chosen what can't be done in the end. Taking the turn back leads out.
    }
}

}  // namespace ulvar::fuzz
