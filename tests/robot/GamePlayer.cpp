#include "tests/robot/GamePlayer.h"

#include "client/commands/core/Lifecycle.h"
#include "client/program/Program.h"
#include "rules/content/NewGame.h"
#include "tests/robot/Agreement.h"

#include <algorithm>

namespace ulvar {

namespace {

constexpr int MostClicksWithoutProgress = 400;
constexpr double LongestWaitSeconds = 40;
constexpr double PatienceSeconds = 6;

Guid SeatOf(int seat) { return {7, static_cast<std::uint64_t>(seat) + 1}; }

}  // namespace

void GamePlayer::Start(const Wishes& wishes) {
    luck_.seed(static_cast<unsigned>(wishes.Seed));
    const int seats = wishes.Seats ? wishes.Seats : 2 + wishes.Seed % 3;
    // Whoever comes first can have any faction.
    const int own = wishes.Faction.isEmpty() ? wishes.Seed / 3 % seats : 0;

    ports::GameLifecycle::NewGame order{.Local = true,
                                        .GameType = GameType::Local,
                                        .GameId = {7, static_cast<std::uint64_t>(100 + wishes.Seed)},
                                        .TurnTimeInMinutes = 3600};
    for (int seat = 0; seat < seats; ++seat) {
        const Guid id = SeatOf(seat);
        (seat == own ? order.LocalPlayers : order.AiPlayers).push_back(id);
        order.PlayerIdNamePics.push_back({.Id = id, .Name = seat == own ? "Robot" : "Pip (Easy)"});
    }
    const auto settings = std::make_shared<UlvarAdditionalData>();
    settings->RandomSeed = wishes.Seed + 1;
    settings->NumSectors = GameLogicController::UsualNumberOfSectors(seats);
    settings->OptionalRules.emplace(+OptionalRuleOptions::COUNT);
    for (int rule = 0; rule < +OptionalRuleOptions::COUNT; ++rule)
        (*settings->OptionalRules)[rule] = (wishes.Seed >> rule) % 2 == 1;
    order.AdditionalGameData = settings;
    Lifecycle::DisplayStartGame(order);
    robot_.Wait(2);
}

std::size_t GamePlayer::Progress() const {
    const GameData* game = robot_.Behind().Services.Games.CurrentGameOrNull();
    if (!game) throw DeadEnd("The game has left the screen");
    return game->Data->GameHistory.size() + game->Data->MetaGameInfos.GameEnded;
}

void GamePlayer::Play(const Wishes& wishes) {
    Start(wishes);
    PlayUntil([this] { return robot_.Behind().Services.Games.CurrentGame().Data->MetaGameInfos.GameEnded; });
    robot_.Wait(3);
    CheckRanking(robot_);
    CheckStrips(robot_);
    CheckBoard(robot_);
}

void GamePlayer::PlayUntil(const std::function<bool()>& isEnough) {
    std::size_t progress = 0;
    while (!isEnough()) {
        if (const std::size_t now = Progress(); now > progress) {
            progress = now;
            clicked_.clear();
            clicksWithoutProgress_ = 0;
            waited_ = 0;
        }
        ClickSomething();
    }
}

void GamePlayer::ClickSomething() {
    const std::vector<Offer> offers = robot_.Look();
    // What is beside the way is no reason to think that it is one's turn.
    const bool isAsked = std::ranges::any_of(offers, [](const Offer& offer) { return offer.What != Offer::Aside; });
    if (!isAsked) {
        if (waited_ > LongestWaitSeconds) throw DeadEnd("Nothing can be clicked");
        // Some moves lead to a question without an answer.
        const auto undo = std::ranges::find(offers, "Undo", &Offer::Name);
        if (waited_ > PatienceSeconds && undo != offers.end() && clicked_["Undo"] < 20) {
            waited_ = 0;
            return Click(*undo);
        }
        waited_ += 0.1;
        return robot_.Wait(0.1);
    }
    // Whoever has chosen something mostly means it.
    constexpr std::array Weights{0.3, 3.0, 20.0, 600.0};
    std::vector<double> chances;
    for (const Offer& offer : offers) {
        const int times = clicked_[offer.Name];
        const double weight = offer.Name == "Undo"                            ? 0.05
                              : offer.Name == "Pass" || offer.Name == "close" ? 0.5
                                                                              : Weights.at(offer.What);
        chances.push_back(weight / (1 + times * times));
    }
    Click(offers[std::discrete_distribution<std::size_t>(chances.begin(), chances.end())(luck_)]);
}

void GamePlayer::Click(const Offer& offer) {
    if (++clicksWithoutProgress_ > MostClicksWithoutProgress) throw DeadEnd("Clicks lead nowhere");
    clicked_[offer.Name]++;
    robot_.Click(offer);
}

}  // namespace ulvar
