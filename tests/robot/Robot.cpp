#include "tests/robot/Robot.h"

#include "client/commands/core/Lifecycle.h"
#include "client/core/ParameterHolder.h"
#include "rules/content/NewGame.h"

#include <QTest>
#include <iostream>

namespace ulvar {

namespace {

constexpr int MostClicksWithoutProgress = 400;
constexpr double LongestWaitSeconds = 60;
constexpr double PatienceSeconds = 3;
/// Fewer pictures than on a screen: most of the time goes into drawing them.
constexpr double SecondsPerFrame = 0.05;

Guid SeatOf(int seat) { return {7, static_cast<std::uint64_t>(seat) + 1}; }

}  // namespace

void Robot::Wait(double seconds) {
    for (double passed = 0; passed < seconds; passed += SecondsPerFrame) {
        loop_.RunFrame(SecondsPerFrame);
        QCoreApplication::processEvents();
    }
}

void Robot::SkipIntro() {
    QTest::keyClick(&Scene::Instance().Window(), Qt::Key_Space);
    Wait(3);
}

void Robot::Start(const Wishes& wishes) {
    luck_.seed(static_cast<unsigned>(wishes.Seed));
    faction_ = wishes.Faction;
    const int seats = wishes.Seats ? wishes.Seats : 2 + wishes.Seed % 3;
    const int own = wishes.Seed % seats;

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
    settings->OptionalRules.emplace(5);
    for (std::size_t rule = 0; rule < 5; ++rule)
        (*settings->OptionalRules)[rule] = (wishes.Seed >> rule) % 2 == 0 && wishes.Seed > 2;
    settings->FactionSelectionMethod = FactionSelectionMethod::Assigned;
    settings->Factions.emplace();
    for (int seat = 0; seat < seats; ++seat)
        settings->Factions->push_back(static_cast<Faction>((wishes.Seed * 2 + seat * 2) % 14));
    (*settings->OptionalRules)[+OptionalRuleOptions::FactionAuction] = false;
    order.AdditionalGameData = settings;
    Lifecycle::DisplayStartGame(order);
    Wait(2);
}

std::size_t Robot::Progress() const {
    const GameData* game = program_.Services.Games.CurrentGameOrNull();
    if (!game) throw DeadEnd("The game has left the screen");
    return game->Data->GameHistory.size() + game->Data->MetaGameInfos.GameEnded;
}

void Robot::Play(const Wishes& wishes) {
    Start(wishes);
    progress_ = 0;
    while (!program_.Services.Games.CurrentGame().Data->MetaGameInfos.GameEnded) {
        if (const std::size_t now = Progress(); now > progress_) {
            progress_ = now;
            clicked_.clear();
            clicksWithoutProgress_ = 0;
            waited_ = 0;
        }
        ClickSomething();
    }
    Wait(3);
    CheckScreen();
}

void Robot::ClickSomething() {
    const std::vector<Offer> offers = LookAround(Scene::Instance().Window());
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
        return Wait(0.1);
    }
    // Whoever has chosen something mostly means it.
    constexpr std::array Weights{0.3, 3.0, 20.0, 600.0};
    std::vector<double> chances;
    for (const Offer& offer : offers) {
        const int times = clicked_[offer.Name];
        const double weight = offer.Name == "Undo"                            ? 0.05
                              : offer.Name == "Pass" || offer.Name == "close" ? 0.5
                              : offer.Name == faction_                        ? 1000
                                                                              : Weights.at(offer.What);
        chances.push_back(weight / (1 + times * times));
    }
    Click(offers[std::discrete_distribution<std::size_t>(chances.begin(), chances.end())(luck_)]);
}

void Robot::Click(const Offer& offer) {
    if (clicks_ >= MostClicks) throw DeadEnd("Stopped");
    if (++clicksWithoutProgress_ > MostClicksWithoutProgress) throw DeadEnd("Clicks lead nowhere");
    clicked_[offer.Name]++;
    clicks_++;
    if (Talks) std::cout << "  " << offer.Name.toStdString() << std::endl;
    QTest::mouseClick(&Scene::Instance().Window(), Qt::LeftButton, {}, offer.Place.toPoint());
    Wait(0.1);
    Check();
}

QImage Robot::Photo() {
    Scene::Instance().Window().grabWindow();
    return Scene::Instance().Window().grabWindow();
}

/// A fresh view of the same game looks the same: nothing on the screen is out of date.
void Robot::CheckScreen() {
    if (!ports::ScoringBoardPanelManager::Instance().Shown()) throw DeadEnd("There is no ranking");
    const QImage before = Photo();
    const GamePtr game = program_.Services.Games.CurrentGame().Data;
    program_.Game.Screen.UpdateHUDInfos(game);
    program_.Game.Board.UpdateView();
    Wait(0.5);
    if (Photo() == before) return;
    outdated_ = before;
    throw DeadEnd("The screen did not show how the game stands");
}

}  // namespace ulvar
