#pragma once

#include "ai/QuestionPort.h"
#include "ai/moves/Moves.h"
#include "ai/search/PositionNetwork.h"
#include "ai/search/QuickAnswers.h"
#include "ai/search/SearchTree.h"
#include "ai/search/SimulationScores.h"

namespace ulvar {

/// Other ways to search, to be tried against the usual one: only the cheapest federations of the Rurud count, positions
/// early in a game are judged by a formula instead of being played to the end, each exchange costs a little, and rules
/// of thumb are finer and count from the first simulation on.
ULVAR_ENUM(SearchTrial, CheapestFederations, Formula, DearExchanges, RulesOfThumb)

/// Plays a game to its end again and again, on a copy of its own: first down the tree, where every decision is weighed
/// and the tree grows by a turn, then quickly, by experience and rules of thumb.
class Simulator {
public:
    /// The network is asked how good moves are. Early in a game, positions are then judged at once instead of being
    /// played to the end.
    void SetNetwork(std::shared_ptr<const PositionNetwork> network);

    void SetTrials(std::vector<SearchTrial> trials) { trials_ = std::move(trials); }

    /// Forgets everything about the last game. From now on random numbers go on from simulation to simulation; the
    /// game's own ones are left alone.
    void MeetGame(const Game& game, int ownSeat);

    /// Turns to a position.
    /// `chasedSeat` is the seat of the only person, if the searching player is out to beat that person: -1 otherwise.
    void MeetPosition(const Game& game, int ownSeat, bool isAuction, int chasedSeat);

    /// The moves that answer the question about the position.
    std::vector<AIActionHolder> ListMoves(const Question& question, bool hasBurntPower = false);
    void OpenRoot(SearchNode& root, const Question& question, std::vector<AIActionHolder> moves);

    /// Simulates one game from the position on and notes the result in the tree.
    SeatScores Run(SearchNode& root, const Question& question);

    /// One of so many, each with the same chance.
    std::size_t Draw(std::size_t count) {
        return static_cast<std::size_t>(copy_.RandGenerator.Next(static_cast<int>(count)));
    }

    const Experience& Learnt() const { return experience_; }
    /// Results count for less from now on.
    void FadeExperience() { experience_.Fade(); }

private:
    /// A move that no node stands for.
    struct LooseMove {
        int seat;
        int moveClass;
        int round;
    };

    void RefreshCopy();
    void Answer(const Question& question);
    void Decide(const Question& question);
    void MoveInTree(const Question& question, int seat);
    /// A move beyond the tree: often the most promising one, now and then any.
    void MoveFreely(const Question& question, int seat);
    bool IsWildGuess();
    std::size_t MostPromising(int seat, std::span<const AIActionHolder> moves, const std::vector<int>& classes) const;
    void Make(const Question& question, int seat, const AIActionHolder& move, int moveClass);
    void Perform(const Question& question, const AIActionHolder& move);
    void OpenNode(const Question& question, int seat);
    void ClassifyMoves(const Question& question, std::span<const AIActionHolder> moves,
                       std::vector<int>& classes) const;
    void RateMoves(SearchNode& node, const Question& question);
    void NotePosition();
    SeatScores ScoreEnd() const;
    void ChargeForExchanges(SeatScores& scores) const;
    void Learn(SearchNode& root, const SeatScores& scores);
    bool Tries(SearchTrial trial) const { return Contains(trials_, trial); }
    int SeatOf(const Guid& player) const { return IndexOf(copy_.PlayerGuidsSorted, player); }

    Experience experience_;
    FederationCaches caches_;
    std::shared_ptr<const PositionNetwork> network_;
    std::unique_ptr<PositionNetwork::Memory> networkMemory_;
    std::vector<SearchTrial> trials_;

    const Game* original_ = nullptr;
    bool isAuction_ = false;
    int chasedSeat_ = -1;
    int ownSeat_ = -1;

    /// Asks for nothing that simulated players always answer alike.
    class Port final : public QuestionPort {
    public:
        using QuestionPort::QuestionPort;
        bool WantsExchangesBefore(const ResourceList& price) const override { return MayExchangeBefore(price); }
        bool WantsToEndTurns() const override { return false; }
    };

    Game copy_;
    Port port_{copy_};
    SearchNode* node_ = nullptr;
    bool isInTree_ = true;
    /// The nodes on the way down, without the root.
    std::vector<SearchNode*> path_;
    std::vector<LooseMove> looseMoves_;
    std::optional<SeatScores> scoresAtLeaf_;
    int leafRound_ = 5;
    SeatScores prospects_{};
    MoveList moves_;
    std::vector<int> classes_;
};

}  // namespace ulvar
