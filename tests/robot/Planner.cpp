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

/// What others have, and the plan still offers: empty, or the first thing of that kind.
std::string FindTaken(const Game& real, const Game& plan, const Guid& planner) {
    const auto isTaken = [&](const Guid& owner, const Guid& ownerInPlan) {
        return !owner.IsEmpty() && owner != planner && owner != ownerInPlan;
    };
    for (const int id : real.Map.HexesInPlay)
        if (isTaken(real.Map.Hexes[id].PrimaryOwner, plan.Map.Hexes[id].PrimaryOwner))
            return "hex " + std::to_string(id);
    for (std::size_t i = 0; i < real.RoundBoosters.size(); i++)
        if (isTaken(real.RoundBoosters[i].Owner, plan.RoundBoosters[i].Owner))
            return "round booster " + std::to_string(real.RoundBoosters[i].Id);
    for (std::size_t kind = 0; kind < real.FederationTilesLeft.size(); kind++)
        if (real.FederationTilesLeft[kind] < plan.FederationTilesLeft[kind])
            return "federation token " + std::to_string(kind);
    for (int track = 0; track < +ResearchArea::COUNT; track++)
        if (real.AdvancedTechsOnResearchAreas[track] < 0 && plan.AdvancedTechsOnResearchAreas[track] >= 0)
            return "the advanced tile of track " + std::to_string(track);
    // Whoever is the last to pass plans the next round.
    if (real.CurrentRoundIndex != plan.CurrentRoundIndex) return {};
    const auto findUsed = [](const auto& actions, const auto& inPlan) -> std::string {
        for (std::size_t i = 0; i < actions.size(); i++)
            if (actions[i]->Exhausted && !inPlan[i]->Exhausted) return NameOf(actions[i]->EnumeratedId);
        return {};
    };
    const std::string power = findUsed(real.PowerActions, plan.PowerActions);
    return power.empty() ? findUsed(real.QICActions, plan.QICActions) : power;
}

}  // namespace

bool Planner::IsPlanning() { return robot_.Behind().Game.Planning.Planning(); }

QString Planner::Question() {
    const YesNoActionPanelManager& dialog = robot_.Behind().Foundation.YesNo;
    const QString& text = dialog.Text();
    const bool isAboutPlan = text.startsWith("Save this plan") || text.startsWith("Forget ") ||
                             text.contains("planned") || text.contains("no longer possible");
    return dialog.Active() && isAboutPlan ? text : QString();
}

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

bool Planner::HasToAct() {
    if (!Question().isEmpty()) return true;
    if (!kept_) kept_ = Kept();
    ExpectKept(*kept_, "without a word");
    const bool isOwnTurn = robot_.Sees("Pass") && !IsOff("Pass");
    if (isOwnTurn && !kept_->empty()) throw DeadEnd("A turn begins, and nobody asks about the plan for it");
    // Once in each wait.
    return robot_.Reaches("Plan") && HasMovedOn();
}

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
    kept_.reset();
}

void Planner::PlanAhead() {
    const PlanningModeManager& planning = robot_.Behind().Game.Planning;
    robot_.Click("Plan");
    if (!robot_.WaitFor([&] { return IsPlanning() || !planning.IsPressedAhead(); }, SecondsOfPatience))
        throw DeadEnd("It never comes to a plan");
    if (!IsPlanning()) return;
    panel_ = nullptr;
    if (Chance(0.4)) OpenPanel();

    GamePlayer player(robot_, static_cast<int>(luck_()));
    player.IsCurious = false;
    player.LongestWait = SecondsOfPatience;
    const double haste = Chance(0.5) ? 0.1 : 0;
    player.PlayUntil([&] {
        if (!IsPlanning() || !Question().isEmpty()) return true;
        Watch();
        return planning.HasMoves() && Chance(haste);
    });
    Return();
}

void Planner::OpenPanel() {
    GameRoom& room = robot_.Behind().Game;
    const std::array<ports::GamePanel*, 3> panels{&room.Research, &room.SharedActions, &room.Federations};
    ports::GamePanel& panel = *panels.at(luck_() % panels.size());
    panel.Show();
    panel_ = &panel;
    robot_.Wait(0.5);
}

void Planner::Watch() {
    const GameData& real = *GameHolder::PlayedGameOrNull();
    const Game& plan = *robot_.Behind().Services.Games.CurrentGame().Data;
    const Guid planner = robot_.Behind().Identity.Identity.HalvexId();
    const std::string taken = FindTaken(*real.Data, plan, planner);
    const bool isLeftBehind = IsAwaited(*real.Data, planner) && !robot_.Sees("OwnTurn");
    if (taken.empty() && !isLeftBehind) {
        looksBehind_ = 0;
        if (HasMovedOn() && panel_) onlooker_.Read(*panel_);
    } else if (++looksBehind_ > MostLooksBehind) {
        throw DeadEnd(taken.empty() ? "Nobody says in the plan that the turn has come"
                                    : "A plan offers what somebody else has: " + taken);
    }
}

void Planner::Return() {
    const auto isBack = [&] { return !IsPlanning() || !Question().isEmpty(); };
    while (IsPlanning()) {
        if (const QString question = Question(); !question.isEmpty()) {
            Answer(question);
            continue;
        }
        QStringList ways;
        const auto isReady = [&] {
            ways = {"Plan", "OwnTurn", "EndTurn"};
            ways.removeIf([&](const QString& way) { return !robot_.Reaches(way) || IsOff(way); });
            return isBack() || !ways.isEmpty();
        };
        // The plan may only be coming in.
        if (robot_.WaitFor(isReady, SecondsOfPatience) && !isBack())
            robot_.Click(ways[static_cast<qsizetype>(luck_()) % ways.size()]);
        if (!robot_.WaitFor(isBack, SecondsOfPatience)) throw DeadEnd("Nothing leads out of the plan");
    }
}

void Planner::Answer(const QString& question) {
    const Plan before = Kept();
    const bool isTold = !robot_.Behind().Foundation.YesNo.IsNoVisible();
    const bool yes = isTold || Chance(0.7);
    if (robot_.Talks) std::cout << "  " << question.toStdString() << std::endl;
    const QString answer = isTold ? Translate("Generic/Ok") : yes ? "Yes" : "No";
    if (!robot_.WaitFor([&] { return robot_.Reaches(answer); }, SecondsOfPatience))
        throw DeadEnd("Nobody can answer: " + question.toStdString());
    robot_.Click(answer);
    const auto isBusy = [&] { return Question() == question || robot_.Behind().Game.Planning.Executing(); };
    if (!robot_.WaitFor([&] { return !isBusy(); }, SecondsOfPatience))
        throw DeadEnd("Nothing comes of the answer to: " + question.toStdString());
    const bool isForgotten = question.startsWith("Forget ");
    if (!isForgotten && !question.startsWith("Save this plan")) return;
    if (!yes) return ExpectKept(before, "although people said no");
    if (Kept().empty() != isForgotten) throw DeadEnd("Nothing comes of yes to: " + question.toStdString());
}

}  // namespace ulvar
