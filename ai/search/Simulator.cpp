/*
 * Plays one simulated game for each Run: resets the copy, answers the questions from the port
 * until the game ends or a position is scored early, then teaches the result to tree and
 * experience. Decide leads through three stages, told apart by isInTree_ and looseMoves_: down
 * visited nodes, through the new nodes of one turn, then freely onwards. MeetGame has to come
 * first, as it seeds the random numbers, then MeetPosition, and OpenRoot before the root is run.
 */
#include "ai/search/Simulator.h"

#include "ai/ComputerPlayer.h"

#include <numeric>

namespace ulvar {
namespace {

/// Whether the question only asks for the second half of a main action, such as the place of a building.
bool IsSecondHalf(QuestionKind kind) {
    // OpenNode opens these kinds with OpenAsSecondHalf, which also changes the worth of the move
    // that led there. A kind missing here would leave that worth as it was.
    constexpr std::array secondHalves{QuestionKind::BuildMine,
                                      QuestionKind::FormFederation,
                                      QuestionKind::StartVessaProject,
                                      QuestionKind::SwapPlanetaryInstitute,
                                      QuestionKind::UpgradeToAcademy,
                                      QuestionKind::UpgradeToPlanetaryInstitute,
                                      QuestionKind::UpgradeToResearchLab,
                                      QuestionKind::UpgradeToTradingStation};
    return Contains(secondHalves, kind);
}

AIActionHolder NoBids(const Game& game) {
    return {MoveKind::RequestCompleteIntegerList, 0, std::vector<int>(game.PlayerGuidsSorted.size())};
}

/// Tokens that a quick federation takes out of bowl 3 would have been spent first.
void RefundChargedTokens(const Game& game, Player& player, const std::vector<int>& federation) {
    if (player.SatelliteResource != Resource::PowerToken) return;
    const auto satellites = static_cast<int>(
        std::ranges::count_if(federation, [&](int hex) { return game.Map.Hexes[hex].Planet == PlanetType::None; }));
    // With 5 satellites, 2 tokens in Power1 and 1 in Power2, two tokens have to come from bowl 3
    // and bring 2 credits, up to the maximum. This must run before the federation is formed, while
    // the bowls are still untouched.
    const int charged = satellites - player.Resources[Resource::Power1] - player.Resources[Resource::Power2];
    int& credits = player.Resources[Resource::Credits];
    if (charged >= 1) credits = std::min(Player::ResourceMaximums[Resource::Credits], credits + charged);
}

}  // namespace

void Simulator::SetNetwork(std::shared_ptr<const PositionNetwork> network) {
    network_ = std::move(network);
    // The memory is made by this very network, so both are replaced together. The network must not
    // be null.
    networkMemory_ = network_->CreateMemory();
}

void Simulator::MeetGame(const Game& game, int ownSeat) {
    // Each seat draws its own numbers, or several players with random factions would all be led to the same ones. The
    // seed is drawn for the seat, because neighbouring seeds give neighbouring numbers.
    SubtractiveRandom source = game.RandGenerator;
    // Seat 2 skips two numbers and takes the third as its seed.
    for (int seat = 0; seat < ownSeat; ++seat) source.Next();
    copy_.RandGenerator = SubtractiveRandom(source.Next());
    experience_ = Experience();
    if (Tries(SearchTrial::RulesOfThumb))
        for (int seat = 0; std::cmp_less(seat, game.Players.size()); ++seat)
            for (int moveClass = 0; moveClass < MoveClass::COUNT; ++moveClass)
                experience_.SetOverall(game, seat, moveClass, 0, 1);
    caches_.Clear();
}

void Simulator::MeetPosition(const Game& game, int ownSeat, bool isAuction, int chasedSeat) {
    // Only the address is kept and each Run copies from it again, so the game has to outlive the
    // search of this position.
    original_ = &game;
    isAuction_ = isAuction;
    ownSeat_ = ownSeat;
    chasedSeat_ = chasedSeat;
    RefreshCopy();
}

void Simulator::RefreshCopy() {
    // Kept across the copying, so that a simulation goes on drawing where the last one stopped.
    const SubtractiveRandom random = copy_.RandGenerator;
    copy_.ValueCopyBase(*original_, false, true);
    copy_.RandGenerator = random;
    copy_.AwaitingEndTurnFromPlayers.clear();
    port_.Serve(copy_);
}

std::vector<AIActionHolder> Simulator::ListMoves(const Question& question, bool hasBurntPower) {
    if (question.Kind == QuestionKind::FactionBid) return {NoBids(copy_)};
    MoveList moves;
    const MoveListing listing{.hasBurntPower = hasBurntPower,
                              .onlyCheapestFederations = Tries(SearchTrial::CheapestFederations),
                              .finerValues = Tries(SearchTrial::RulesOfThumb)};
    ulvar::ListMoves(copy_, question, listing, caches_, moves);
    return moves.Take();
}

void Simulator::ClassifyMoves(const Question& question, std::span<const AIActionHolder> moves,
                              std::vector<int>& classes) const {
    classes.clear();
    for (const AIActionHolder& move : moves) classes.push_back(MoveClass::Of(copy_, question, move));
}

void Simulator::OpenRoot(SearchNode& root, const Question& question, std::vector<AIActionHolder> moves) {
    std::vector<int> classes;
    ClassifyMoves(question, moves, classes);
    root.Open(SeatOf(question.PlayerId), std::move(moves), std::move(classes));
    RateMoves(root, question);
}

void Simulator::RateMoves(SearchNode& node, const Question& question) {
    // Networks know no players without factions.
    if (!network_ || network_->Type() == NetworkType::Simple || copy_.GamePhase <= GamePhase::FactionAuctionPhase)
        return;
    // The copy has to stand at the node's position, and the node has to be open already, because
    // its classes are what gets rated.
    const PositionExample position = PositionExample::Of(copy_, question.Kind, network_->Type());
    node.SetPriors(network_->RateMoves(*networkMemory_, position, node.Classes()));
}

SeatScores Simulator::Run(SearchNode& root, const Question& question) {
    RefreshCopy();
    node_ = &root;
    isInTree_ = true;
    // If the game ends before the tree does, this leaves 0 rounds to go, so ScoreEnd gives no
    // weight to prospects_ from an earlier run.
    leafRound_ = Game::LastRound;
    scoresAtLeaf_.reset();
    path_.clear();
    looseMoves_.clear();
    try {
        Decide(question);
        while (!scoresAtLeaf_ && !copy_.MetaGameInfos.GameEnded) Answer(port_.TakeQuestion());
        SeatScores scores = scoresAtLeaf_ ? *scoresAtLeaf_ : ScoreEnd();
        if (Tries(SearchTrial::DearExchanges)) ChargeForExchanges(scores);
        Learn(root, scores);
        return scores;
    } catch (...) {
        // New nodes have no visits until Learn. A run can add several, each below the last, so
        // dropping the topmost one takes the others with it. Left in place, it would be a son
        // without a result.
        const auto unvisited = std::ranges::find(path_, 0, &SearchNode::Visits);
        if (unvisited != path_.end()) (*unvisited)->Father()->DropLastSon();
        throw;
    }
}

void Simulator::Answer(const Question& question) {
    if (question.Kind == QuestionKind::FactionBid) return Perform(question, NoBids(copy_));
    if (const auto answer = AnswerAtOnce(copy_, question)) return Perform(question, *answer);
    Decide(question);
}

void Simulator::Decide(const Question& question) {
    const int seat = SeatOf(question.PlayerId);
    if (isInTree_) return MoveInTree(question, seat);
    if (!looseMoves_.empty()) return MoveFreely(question, seat);
    // The first decision after a new node was added belongs to that node.
    OpenNode(question, seat);
    // Further decisions of the same player, such as an action and then its place, become nodes
    // too, so the tree grows by a whole turn. A sector rotation always ends the tree, even if the
    // same player goes on.
    const bool goesOn = question.Kind != QuestionKind::RotateSector && seat == node_->Father()->Seat();
    if (goesOn) return MoveInTree(question, seat);
    NotePosition();
    if (scoresAtLeaf_) return;
    const std::size_t move =
        IsWildGuess() ? Draw(node_->Moves().size()) : MostPromising(seat, node_->Moves(), node_->Classes());
    Make(question, seat, node_->Moves()[move], node_->Classes()[move]);
}

void Simulator::OpenNode(const Question& question, int seat) {
    MoveList moves;
    // MoveToHere looks into the father, so a root can't be opened here.
    const MoveListing listing{.fatherValue = static_cast<float>(node_->MoveToHere().Value),
                              .hasBurntPower = node_->HasBurntPower(),
                              .onlyCheapestFederations = Tries(SearchTrial::CheapestFederations),
                              .finerValues = Tries(SearchTrial::RulesOfThumb)};
    ulvar::ListMoves(copy_, question, listing, caches_, moves);
    std::vector<int> classes;
    ClassifyMoves(question, moves, classes);
    if (IsSecondHalf(question.Kind))
        node_->OpenAsSecondHalf(seat, moves.Take(), std::move(classes));
    else
        node_->Open(seat, moves.Take(), std::move(classes));
    RateMoves(*node_, question);
}

void Simulator::MoveInTree(const Question& question, int seat) {
    if (!node_->IsOpen()) OpenNode(question, seat);
    // A node holds the moves of one seat; they would not fit another player's question.
    if (node_->Seat() != seat) throw RulesError("Wrong player trying to play!");
    node_ = &node_->Descend(copy_, experience_);
    path_.push_back(node_);
    // A son without visits is new: the next decision opens it and leaves the tree there, unless
    // the same player goes on.
    isInTree_ = node_->Visits() > 0;
    Perform(question, node_->MoveToHere());
}

/// Where the tree ends, the position is judged for what the rest of the simulated game would miss.
void Simulator::NotePosition() {
    if (original_->GamePhase == GamePhase::RotateSectorPhase) {
        scoresAtLeaf_ = ScoreSectorRotation(copy_);
        return;
    }
    leafRound_ = copy_.CurrentRoundIndex;
    if (leafRound_ == Game::LastRound) return;
    // Rounds 0 to 2 are estimated at once if there is a network or the trial asks for it, which
    // ends the run. Otherwise the prospects are kept for ScoreEnd and the game is played on.
    constexpr int lastEstimatedRound = 2;
    if ((network_ || Tries(SearchTrial::Formula)) && leafRound_ >= 0 && leafRound_ <= lastEstimatedRound) {
        scoresAtLeaf_ = EstimatedScores(copy_);
        return;
    }
    for (auto value = prospects_.begin(); const auto& [id, player] : copy_.Players) *value++ = Prospects(copy_, player);
}

bool Simulator::IsWildGuess() {
    constexpr double shareOfGoodMoves = 0.7;
    return copy_.RandGenerator.NextDouble() >= shareOfGoodMoves;
}

std::size_t Simulator::MostPromising(int seat, std::span<const AIActionHolder> moves,
                                     const std::vector<int>& classes) const {
    double best = -9999;
    std::size_t chosen = 0;
    for (std::size_t i = 0; i < moves.size(); ++i) {
        // An expectation of 5 with a value of 10 makes 9 and beats 7 with a value of 4, which
        // makes 8.6. Among equals the first one stays. An empty list gives 0 as well, so callers
        // need at least one move.
        const double promise = experience_.Expect(copy_, seat, classes[i]) + 0.4 * moves[i].Value;
        if (promise <= best) continue;
        best = promise;
        chosen = i;
    }
    return chosen;
}

void Simulator::MoveFreely(const Question& question, int seat) {
    // Settled before the moves are listed, because a random choice needs no values and the listing
    // can leave them out.
    const bool isWildGuess = IsWildGuess();
    ulvar::ListMoves(copy_, question, {.simulationPhase = true, .withoutValues = isWildGuess}, caches_, moves_);
    if (isWildGuess) {
        const AIActionHolder& move = moves_[Draw(moves_.size())];
        return Make(question, seat, move, MoveClass::Of(copy_, question, move));
    }
    ClassifyMoves(question, moves_, classes_);
    const std::size_t move = MostPromising(seat, moves_, classes_);
    Make(question, seat, moves_[move], classes_[move]);
}

void Simulator::Make(const Question& question, int seat, const AIActionHolder& move, int moveClass) {
    // Noted before the move is made, as the move may end the round. From now on Decide turns to
    // MoveFreely.
    looseMoves_.push_back({seat, moveClass, copy_.CurrentRoundIndex});
    Player& player = copy_.Players[question.PlayerId];
    if (move.ActionIdentifier == MoveKind::RequestPass) AdvanceIncome(copy_, player);
    if (question.Kind == QuestionKind::FormFederation) RefundChargedTokens(copy_, player, move.Arguments);
    CallActualAction(copy_, player, move, port_);
}

void Simulator::Perform(const Question& question, const AIActionHolder& move) {
    CallActualAction(copy_, copy_.Players[question.PlayerId], move, port_);
}

SeatScores Simulator::ScoreEnd() const {
    const std::size_t numSeats = copy_.Players.size();
    SeatScores scores = RelativeScores(copy_);
    // Only the own seat's score is replaced; the others still count by their distance from the
    // average.
    if (chasedSeat_ >= 0 && !isAuction_)
        scores.at(static_cast<std::size_t>(ownSeat_)) = ScoreChase(copy_, ownSeat_, chasedSeat_);

    constexpr int enoughRotations = 15;
    // 18 rotations are 3 too many and cost the last seat 0.5 * 9 = 4.5.
    if (const int extra = copy_.SectorRotationsCount - enoughRotations; extra > 0)
        scores.at(numSeats - 1) -= 0.5f * static_cast<float>(extra * extra);

    if (isAuction_) return scores;
    if (original_->GamePhase <= GamePhase::SelectFactionPhase) {
        AdjustForFactions(copy_, scores);
        return scores;
    }
    // With three rounds left the factor is 9 * 0.06 = 0.54, so prospects 10 above the mean add
    // 5.4. Early leaves weigh most, and one in the last round adds nothing.
    const float roundsLeft = static_cast<float>(Game::LastRound - leafRound_);
    const float mean =
        std::accumulate(prospects_.begin(), prospects_.begin() + numSeats, 0.0f) / static_cast<float>(numSeats);
    for (std::size_t seat = 0; seat < numSeats; ++seat)
        scores[seat] += (prospects_[seat] - mean) * roundsLeft * roundsLeft * 0.06f;
    return scores;
}

void Simulator::ChargeForExchanges(SeatScores& scores) const {
    constexpr float price = 0.1f;
    // Depends on the order of the enumeration: whatever stands after None, up to Exch4c1k, is
    // charged. Three such choices in one move cost its mover 0.3; moves beyond the tree are free.
    const auto isExchange = [](int choice) { return choice > +Enumerated::None && choice <= +Enumerated::Exch4c1k; };
    for (const SearchNode* node : path_) {
        const AIActionHolder& move = node->MoveToHere();
        constexpr std::array withExchanges{MoveKind::RequestExchangeAction, MoveKind::RequestCompleteEnumList,
                                           MoveKind::RequestEnumList};
        if (!Contains(withExchanges, move.ActionIdentifier)) continue;
        scores.at(static_cast<std::size_t>(node->Father()->Seat())) -=
            price * static_cast<float>(std::ranges::count_if(move.Arguments, isExchange));
    }
}

/// Last moves first, and the nodes from the deepest one up: averages depend on the order.
void Simulator::Learn(SearchNode& root, const SeatScores& scores) {
    const auto scoreOf = [&](int seat) { return scores.at(static_cast<std::size_t>(seat)); };
    for (auto move = looseMoves_.rbegin(); move != looseMoves_.rend(); ++move)
        experience_.Record(copy_, move->seat, move->moveClass, move->round, scoreOf(move->seat));
    for (auto node = path_.rbegin(); node != path_.rend(); ++node) {
        // A node's average belongs to the mover who led to it, so the father's seat counts and not
        // the node's own.
        const int mover = (*node)->Father()->Seat();
        experience_.Record(copy_, mover, (*node)->ClassOfMoveToHere(), copy_.CurrentRoundIndex, scoreOf(mover));
        (*node)->AddResult(scoreOf(mover));
    }
    // The root has no father and is not in path_, so it takes the score of the player who decides
    // there.
    root.AddResult(scoreOf(root.Seat()));
}

}  // namespace ulvar
