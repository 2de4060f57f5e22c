/*
 * Goes in and out of planning mode the way a player would, and checks that the stored plan changes
 * only when it may. HasToAct tells whether a question about the plan is open or there is a new
 * chance to plan; Act then answers, or plans ahead by letting a GamePlayer make moves before
 * Return finds a way out. Between two acts kept_ remembers the plan, and any difference from it is
 * a DeadEnd. Waits are bounded as well, so a screen that leads nowhere ends in a DeadEnd too.
 */
#include "tests/robot/Planner.h"

#include "client/core/Texts.h"
#include "client/program/Program.h"
#include "tests/robot/GamePlayer.h"

#include <algorithm>
#include <iostream>

namespace ulvar {

namespace {

/// Until all that moves has been shown, and perhaps a lost line is back.
constexpr double SecondsOfPatience = 100;
/// Each takes a click or a short wait.
constexpr int MostLooksBehind = 100;

}  // namespace

bool Planner::IsPlanning() { return robot_.Behind().Game.Planning.Planning(); }

// Empty unless a question about the plan is open. The text of "Really Menu" doesn't mention a
// plan, so it counts only while one is being made.
QString Planner::Question() {
    const YesNoActionPanelManager& dialog = robot_.Behind().Foundation.YesNo;
    const QString& text = dialog.Text();
    const bool isAboutPlan = text.startsWith("Save this plan") || text.contains("planned") ||
                             (IsPlanning() && text == Translate("Game/Really Menu"));
    return dialog.Active() && isAboutPlan ? text : QString();
}

// Without a game, stored actions or an entry for this player, the plan is simply empty.
Planner::Plan Planner::Kept() {
    const GameData* game = GameHolder::PlayedGameOrNull();
    if (!game || !game->Data->StoredOfflineActions) return {};
    const Plan* kept = game->Data->StoredOfflineActions->Find(robot_.Behind().Identity.Identity.HalvexId());
    return kept ? *kept : Plan();
}

void Planner::ExpectKept(const Plan& expected, const char* after) {
    if (!std::ranges::equal(Kept(), expected, &AIActionHolder::IsEqual))
        throw DeadEnd(std::string("What was planned is another thing ") + after);
}

// The question comes first, because the checks below hold only while none is open. The first call
// after an act records the plan, later ones compare with it.
bool Planner::HasToAct() {
    if (!Question().isEmpty()) return true;
    if (!kept_) kept_ = Kept();
    ExpectKept(*kept_, "without a word");
    const bool isOwnTurn = robot_.Sees("Pass") && !IsOff("Pass");
    // HasMovedOn stands last because it uses up the progress it sees; asked while "Plan" is out of
    // reach, it would waste the chance.
    if (isOwnTurn && !kept_->empty()) throw DeadEnd("A turn begins, and nobody asks about the plan for it");
    // Once in each wait.
    return robot_.Reaches("Plan") && HasMovedOn();
}

// True once for each change in the length of the history: with 12 remembered, 12 gives false, 15
// gives true, and 15 again gives false.
bool Planner::HasMovedOn() {
    const std::size_t progress = GameHolder::PlayedGameOrNull()->Data->GameHistory.size();
    return std::exchange(progress_, progress) != progress;
}

/// Pressed, it does nothing, or only says why.
bool Planner::IsOff(const QString& button) const {
    const QQuickItem& found = robot_.Find(button);
    return !found.isEnabled() || found.property("explains").toBool();
}

void Planner::Act() {
    const QString question = Question();
    question.isEmpty() ? PlanAhead() : Answer(question);
    // The act may have changed the plan, so the next HasToAct has to record it anew.
    kept_.reset();
}

void Planner::PlanAhead() {
    const PlanningModeManager& planning = robot_.Behind().Game.Planning;
    robot_.Click("Plan");
    if (!robot_.WaitFor([&] { return IsPlanning() || !planning.IsEntering(); }, SecondsOfPatience))
        throw DeadEnd("It never comes to a plan");
    // Entering can also end without a plan, which is no error.
    if (!IsPlanning()) return;

    GamePlayer player(robot_, static_cast<int>(luck_()));
    player.IsCurious = false;
    player.LongestWait = SecondsOfPatience;
    // About three plans in ten may be broken off early, with a chance of 0.1 at each look.
    const double haste = Chance(0.3) ? 0.1 : 0;
    player.PlayUntil([&] {
        if (!IsPlanning() || !Question().isEmpty()) return true;
        Watch();
        return Chance(haste);
    });
    Return();
}

void Planner::Watch() {
    const Game& real = *GameHolder::PlayedGameOrNull()->Data;
    const bool isOver = real.MetaGameInfos.GameEnded;
    const bool isLeftBehind = IsAwaited(real, robot_.Behind().Identity.Identity.HalvexId()) && !robot_.Sees("nextGame");
    // Only looks in a row count; one without trouble starts again from 0, and the 101st throws.
    looksBehind_ = isOver || isLeftBehind ? looksBehind_ + 1 : 0;
    if (looksBehind_ > MostLooksBehind)
        throw DeadEnd(isOver ? "The game is over, and the plan stays" : "Nobody says that the turn has come");
}

void Planner::Return() {
    const auto isBack = [&] { return !IsPlanning() || !Question().isEmpty(); };
    while (IsPlanning()) {
        if (const QString question = Question(); !question.isEmpty()) {
            Answer(question);
            continue;
        }
        QStringList ways;
        // Fills the list anew at each look, so the click below chooses among what was last within
        // reach. It is also true when isBack is, perhaps with an empty list, and the second test
        // of isBack then keeps % from dividing by zero.
        const auto isReady = [&] {
            ways = {"Plan", "nextGame", "EndTurn"};
            ways.removeIf([&](const QString& way) { return !robot_.Reaches(way) || IsOff(way); });
            return isBack() || !ways.isEmpty();
        };
        if (robot_.WaitFor(isReady, SecondsOfPatience) && !isBack())
            robot_.Click(ways[static_cast<qsizetype>(luck_()) % ways.size()]);
        if (!robot_.WaitFor(isBack, SecondsOfPatience)) throw DeadEnd("Nothing leads out of the plan");
    }
}

void Planner::Answer(const QString& question) {
    // Read before the click, as the measure for a no.
    const Plan before = Kept();
    const bool isTold = !robot_.Behind().Foundation.YesNo.IsNoVisible();
    const bool yes = isTold || Chance(0.7);
    if (robot_.Talks) std::cout << "  " << question.toStdString() << std::endl;
    const QString answer = isTold ? Translate("Generic/Ok") : yes ? "Yes" : "No";
    if (!robot_.WaitFor([&] { return robot_.Reaches(answer); }, SecondsOfPatience))
        throw DeadEnd("Nobody can answer: " + question.toStdString());
    // Others may have taken what was planned.
    const QStringList expected = Robot::ExpectedWarnings;
    // The list is shared by all robots, so the addition is taken back once the answer is through.
    Robot::ExpectedWarnings << "Error in ExecuteNextInteraction: DisplayRequestCommand";
    const auto isAnswered = [&] {
        // The loading screen may come over the question just before the click, and got it.
        if (Question() == question && robot_.Reaches(answer)) robot_.Click(answer);
        // Carrying out the planned moves may go on after the question has gone, so that is waited
        // for as well.
        return Question() != question && !robot_.Behind().Game.Planning.Executing();
    };
    if (!robot_.WaitFor(isAnswered, SecondsOfPatience))
        throw DeadEnd("Nothing comes of the answer to: " + question.toStdString());
    Robot::ExpectedWarnings = expected;
    if (!question.startsWith("Save this plan")) return;
    if (!yes) return ExpectKept(before, "although people said no");
    if (Kept().empty()) throw DeadEnd("Nothing comes of yes to: " + question.toStdString());
}

}  // namespace ulvar
