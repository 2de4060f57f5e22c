#include "client/commands/core/ComputerSeats.h"

#include "ai/RandomPlayer.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/MessageManager.h"
#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/ports/game/Decisions.h"
#include "client/stage/Workers.h"

#include <chrono>

namespace ulvar {

namespace {

struct NobodyWaits : std::exception {};

DifficultyLevel LevelOf(const Player& seat) {
    const int level = LevelOfComputer(seat);
    return level < 0 ? DifficultyLevel::Easy : static_cast<DifficultyLevel>(level);
}

double SecondsThatPass() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

/// The question with copies of its records. The originals belong to the game on screen, hidden from other threads.
Question CopyForWorker(Question question) {
    question.Action = CopyAction(question.Action);
    for (ActionPtr& action : question.Actions) action = CopyAction(action);
    return question;
}

void AnswerAtRandom(Game& game, const Question& question) {
    try {
        RandomPlayer player;
        Answer(game, question, player, MessageManager::Instance());
    } catch (...) {
        Db::LogException("There is no move for the computer", std::current_exception());
        ports::DialogPanelManager::Instance().ShowMessage({.Title = Translate("Specific/ComputerStuckTitle"),
                                                           .Text = Translate("Specific/ComputerStuck"),
                                                           .DisplayOnly = true});
    }
}

}  // namespace

struct ComputerSeats::Opponent {
    std::shared_ptr<ComputerPlayer> Player;
    /// The stop token of the current thought. Only the worker thread uses it.
    std::shared_ptr<std::stop_token> Stop = std::make_shared<std::stop_token>();

    std::stop_source Thought{std::nostopstate};
    bool IsThinking = false;
};

std::shared_ptr<ComputerPlayer> ComputerSeats::FindByName(const Player& seat, StopWatch stopWatch) {
    return std::make_shared<TreeSearchPlayer>(LevelOf(seat), std::move(stopWatch));
}

void ComputerSeats::InitAIs() {
    for (const auto& [id, opponent] : seated_) opponent->Thought.request_stop();
    seated_.clear();

    const GameData* game = GameHolder::Instance().CurrentGameOrNull();
    if (!game || !game->IsLocal) return;
    for (const Guid& id : game->AiPlayers) {
        Player& seat = game->Data->Players[id];
        // For computer players the rules count only what the player holds, and no exchanges that could bring more.
        seat.IsAI = true;
        if (LevelOf(seat) == DifficultyLevel::Cheater) TreeSearchPlayer::GiveHandicap(seat);
    }
}

std::shared_ptr<ComputerSeats::Opponent> ComputerSeats::OpponentOn(const Player& seat) {
    std::shared_ptr<Opponent>& opponent = seated_[seat.Id];
    if (opponent && !opponent->IsThinking) return opponent;

    // The seat is asked again, so the answer to the first question is of no use.
    if (opponent) opponent->Thought.request_stop();
    opponent = std::make_shared<Opponent>();
    opponent->Player = opponents_(seat, [stop = opponent->Stop] {
        if (stop->stop_requested()) throw NobodyWaits();
        return SecondsThatPass();
    });
    return opponent;
}

void ComputerSeats::Execute(const Question& question) {
    const GamePtr game = GameHolder::Instance().CurrentGame().Data;
    if (question.Kind == QuestionKind::EndTurn) {
        return MessageManager::Instance().RequestEndTurn(question.PlayerId, game->Id);
    }
    if (std::exchange(refused_, {}) == question.PlayerId) return AnswerAtRandom(*game, question);

    const std::shared_ptr<Opponent> opponent = OpponentOn(game->Players[question.PlayerId]);
    const auto position = std::make_shared<Game>(*game, false, false);

    const auto think = [opponent, position, asked = CopyForWorker(question)](const std::stop_token& stop) {
        *opponent->Stop = stop;
        return opponent->Player->Decide(*position, asked);
    };
    const auto answer = [=](const AIActionHolder& move) {
        opponent->IsThinking = false;
        // Keeps the computed worth of the factions in the game, so that it is computed once for all players.
        for (const auto& [id, player] : position->Players) {
            game->Players[id].factionAuctionEvaluation = player.factionAuctionEvaluation;
        }
        CallActualAction(*game, game->Players[question.PlayerId], move, MessageManager::Instance());
    };
    const auto answerAtRandom = [=](const std::exception_ptr& error) {
        opponent->IsThinking = false;
        Db::LogException("The computer found no move", error);
        AnswerAtRandom(*game, question);
    };
    opponent->IsThinking = true;
    opponent->Thought = Workers::Instance().Run(this, think, answer, answerAtRandom);
}

}  // namespace ulvar
