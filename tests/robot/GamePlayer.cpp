#include "tests/robot/GamePlayer.h"

#include "client/commands/core/Lifecycle.h"
#include "client/core/Preferences.h"
#include "client/elements/Factions.h"
#include "client/program/Program.h"
#include "client/stage/Modal.h"
#include "tests/robot/Agreement.h"

#include <algorithm>

namespace ulvar {

namespace {

constexpr int MostClicksWithoutProgress = 400;
constexpr double PatienceSeconds = 6;

}  // namespace

std::size_t GamePlayer::Progress() const {
    const GameData* game = robot_.Behind().Services.Games.CurrentGameOrNull();
    if (!game) throw DeadEnd("The game has left the screen");
    return game->Data->GameHistory.size() + game->Data->MetaGameInfos.GameEnded;
}

void GamePlayer::Play(const GameWishes& wishes) {
    Begin(wishes);
    PlayToTheEnd();
    CheckFaction(wishes);
}

void GamePlayer::Begin(const GameWishes& wishes) {
    luck_.seed(static_cast<unsigned>(wishes.Seed));
    hasChosenFaction_ = false;
    onlooker_.StartAgain(wishes.Seed);
    faction_ = wishes.Faction != Faction::None ? wishes.Faction : static_cast<Faction>(wishes.Seed % +Faction::COUNT);
    Prefs().SetInt("AutoConfirm", wishes.Seed % 3 == 0);
    Lifecycle::DisplayStartGame(GameAsWished(wishes));
    robot_.Wait(2);
}

void GamePlayer::PlayFromMenu(int seed) {
    if (robot_.Behind().Services.Games.CurrentGameOrNull()) {
        robot_.Close();
        robot_.Open();
    }
    luck_.seed(static_cast<unsigned>(seed));
    hasChosenFaction_ = false;
    onlooker_.StartAgain(seed);
    faction_ = static_cast<Faction>(seed % +Faction::COUNT);
    robot_.Behind().Online.DebugView.setSeed(QString::number(seed));
    for (const char* step : {"LocalGame", "Candidate2", "Play"}) {
        robot_.Click(step);
        robot_.Wait(1);
    }
    if (!robot_.WaitFor([this] { return robot_.Behind().Services.Games.CurrentGameOrNull() != nullptr; })) {
        throw DeadEnd("No game begins");
    }
    robot_.Wait(2);
    PlayToTheEnd();
}

void GamePlayer::PlayToTheEnd() {
    PlayUntil([this] { return robot_.Behind().Services.Games.CurrentGame().Data->MetaGameInfos.GameEnded; });
    robot_.Wait(3);
    CheckStrips(robot_);
    CheckBoard(robot_.Behind().Board.Map.Look(), *robot_.Behind().Services.Games.CurrentGame().Data);
    onlooker_.LookAround();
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
        try {
            ClickSomething();
        } catch (const DeadEnd& end) {
            const std::string reason = end.what();
            if (reason.find("RulesError") == std::string::npos) throw;
            throw DeadEnd("The rules refuse what the screen offers. After " + presses_.join(", ").toStdString() + ": " +
                          reason);
        }
    }
}

void GamePlayer::CheckFaction(const GameWishes& wishes) const {
    const GameData& game = robot_.Behind().Services.Games.CurrentGame();
    const bool isAuction = game.Data->OptionalRules[OptionalRuleOptions::FactionAuction];
    if (wishes.Faction == Faction::None || isAuction) return;
    if (game.Data->Players[game.LocalPlayers.at(0)].Faction == wishes.Faction) return;
    throw DeadEnd(NameOf(wishes.Faction) + " was not to be had");
}

void GamePlayer::ClickSomething() {
    const bool isSetUp = robot_.Behind().Services.Games.CurrentGame().Data->CurrentRoundIndex >= 0;
    if (HistoryPanelManager& log = robot_.Behind().Game.History; IsBesideLog && isSetUp && !log.Shown() && log.Show()) {
        robot_.Wait(0.5);
    }
    const std::vector<Offer> offers = robot_.Look();
    const auto isOffered = [&](const QString& name) {
        return std::ranges::find(offers, name, &Offer::Name) != offers.end();
    };
    // What is beside the way is no reason to think that it is one's turn.
    const bool isAsked = std::ranges::any_of(offers, [](const Offer& offer) { return offer.What != Offer::Aside; });
    interruptions_.Watch();
    // While the others finish the last round, the game may end, and then there is nothing to come back to.
    const bool canEnd = robot_.Behind().Services.Games.CurrentGame().Data->CurrentRoundIndex == Game::LastRound;
    if ((isAsked || !canEnd) && std::bernoulli_distribution(Restlessness)(luck_) && Interrupt()) return;
    // What an explanation is about is shown after it.
    const bool isCurious = IsCurious && !robot_.Sees("dialogTitle");
    if (!isAsked) {
        if (isCurious && onlooker_.LookOn()) return;
        if (waited_ > LongestWait) throw DeadEnd("Nothing can be clicked");
        // What is chosen may cost more than there is.
        if (waited_ > PatienceSeconds && isOffered("Cancel") && clicked_["Cancel"]++ < 20) {
            waited_ = 0;
            return robot_.Click("Cancel");
        }
        // Some moves lead to a question without an answer.
        if (waited_ > PatienceSeconds && isOffered("Undo") && clicked_["Undo"]++ < 20) {
            waited_ = 0;
            return interruptions_.TakeBack();
        }
        waited_ += 0.3;
        return robot_.Wait(0.3);
    }
    if (isCurious && (isOffered("Pass") || isOffered("EndTurn"))) {
        onlooker_.IsThorough = IsThorough;
        if (onlooker_.LookAround()) return;
    }
    if (robot_.Sees("Home0") && !hasChosenFaction_) return ChooseFaction();
    if (isOffered("SendBids") && clicked_["Bid0"]++ == 0) return Bid();

    if (GetsMessages && !canEnd) interruptions_.SendMessages();
    if (TakeSuggestion()) return;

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
    const Offer& offer = offers[std::discrete_distribution<std::size_t>(chances.begin(), chances.end())(luck_)];
    if (++clicksWithoutProgress_ > MostClicksWithoutProgress) throw DeadEnd("Clicks lead nowhere");
    clicked_[offer.Name]++;
    offer.Name == "Undo" ? interruptions_.TakeBack() : Press(offer);
}

void GamePlayer::Press(const Offer& offer) {
    constexpr qsizetype mostPresses = 6;
    // Without a line, the same question comes again at once.
    const bool isQuestion = offer.Name == "Yes";
    const bool isLit = offer.What != Offer::Aside && !offer.IsChosen && !isQuestion && !presses_.contains(offer.Name) &&
                       !IsBesidePanel(offer);
    presses_ << offer.Name;
    if (presses_.size() > mostPresses) presses_.removeFirst();
    // Something may come by itself just then, and nobody means that. So people press once more.
    for (int presses = 0; presses < 2; presses++) {
        const std::size_t before = isLit ? robot_.Picture() : 0;
        // What was still moving has another place now.
        presses > 0 && offer.Stop ? robot_.Click(*offer.Stop) : robot_.Click(offer);
        if (!isLit || robot_.WaitFor([&] { return robot_.Picture() != before; }, 2)) return;
    }
    throw DeadEnd(offer.Name.toStdString() + " is lit, and nothing comes of a click on it");
}

bool GamePlayer::IsBesidePanel(const Offer& offer) {
    if (!robot_.Sees("close")) return false;
    const QQuickItem& panel = *robot_.Find("close").parentItem();
    return !panel.contains(panel.mapFromScene(offer.Place));
}

bool GamePlayer::TakeSuggestion() {
    const QString suggestion = QString("Suggestion%1").arg(std::uniform_int_distribution(0, 2)(luck_));
    if (!robot_.Sees(suggestion) || !robot_.Reaches(suggestion) || clicked_[suggestion]++ > 0) return false;
    presses_ << suggestion;
    robot_.Click(suggestion);
    return true;
}

bool GamePlayer::Interrupt() {
    // A game can be left before its first question, but then it is not kept.
    if (!interruptions_.CanReturn()) return false;
    if (std::bernoulli_distribution(0.3)(luck_)) {
        interruptions_.CloseAndStartAgain();
        return true;
    }
    // A large panel lies over the menu's button.
    if (!robot_.Reaches("Menu")) return false;
    interruptions_.LeaveAndComeBack();
    return true;
}

/// Turns the ring and takes the wanted faction. What others have left is up to chance.
void GamePlayer::ChooseFaction() {
    if (robot_.Sees("dialogTitle")) {
        // An explanation lies over the ring, and not over the button that takes any faction.
        const QQuickItem* dialog = &robot_.Find("dialogTitle");
        while (!qobject_cast<const Modal*>(dialog)) dialog = dialog->parentItem();
        const std::vector<Offer> offers = robot_.Look();
        const auto close = std::ranges::find_if(offers, [&](const Offer& offer) {
            return offer.What == Offer::Commit && offer.Stop && dialog->isAncestorOf(offer.Stop);
        });
        return close == offers.end() ? robot_.Wait(0.1) : robot_.Click(*close);
    }
    for (const QString& step : {QString("Home%1").arg(+HomePlanetOf(faction_)), QString("Faction%1").arg(+faction_)}) {
        // A loading screen may have got the last click.
        if (!robot_.Sees(step)) return;
        robot_.Click(step);
        robot_.Wait(0.6);
        // It may have come just before the click, and got it.
        if (robot_.Sees("dialogTitle")) return;
    }
    hasChosenFaction_ = true;
    const std::vector<Offer> offers = robot_.Look();
    const auto take = std::ranges::find(offers, "Confirm", &Offer::Name);
    if (take != offers.end()) robot_.Click(*take);
}

/// Offers more for the wanted faction than anybody else would.
void GamePlayer::Bid() {
    for (int row = 0; robot_.Sees(QString("Bid%1").arg(row)); row++) {
        const QString bid = QString("Bid%1").arg(row);
        if (!TextsIn(*robot_.Find(bid).parentItem()).contains(ProfileOf(faction_).Name)) continue;
        // A click may put new rows in place of the old ones.
        for (int points = 0; points < 8; points++) robot_.Click(QString("Counter%1plus").arg(row));
    }
    robot_.Click("SendBids");
}

}  // namespace ulvar
