#include "tests/robot/Interruptions.h"

#include "client/core/Texts.h"
#include "client/foundation/dialogs/Message.h"
#include "client/program/Program.h"
#include "rules/protocol/StoredGame.h"

#include <algorithm>
#include <iostream>

namespace ulvar {

namespace {

/// The first place at which two texts differ, for people who look for the reason.
std::string Difference(const std::string& before, const std::string& now) {
    const auto place = static_cast<std::size_t>(std::ranges::mismatch(before, now).in1 - before.begin());
    const std::size_t start = place < 60 ? 0 : place - 60;
    return before.substr(start, 120) + " became " + now.substr(start, 120);
}

/// Without the versions, which are only noted in files, and the time, which goes on.
std::string Stored(const Game& game) {
    // What the platform notes beside the game stays behind, too.
    Game copy(game, true, false);
    MetaGameInfos& infos = copy.MetaGameInfos;
    infos.InitialBaseLogicVersion = infos.InitialGameLogicVersion = {};
    infos.ActiveBaseLogicVersion = infos.ActiveGameLogicVersion = {};
    infos.PlayerDueTimes = {};
    infos.PlayerTurnTimeQuotas = {};
    return SaveGame(copy);
}

}  // namespace

/// What the bar says and offers, whatever time is left. What lies open beside it is the person's business.
QStringList Interruptions::Question() {
    QStringList question = robot_.Sees("ActionBar") ? TextsIn(robot_.Find("ActionBar")) : QStringList();
    question.removeOne(robot_.Behind().Game.Timer.Text());
    question.removeOne(Translate("Game/ClaimVictory"));
    question.removeOne(Translate("Scoring/Rival"));
    return question;
}

void Interruptions::Watch() {
    const GamePtr point = robot_.Behind().Game.Screen.LastStadium();
    if (!point || point == undoPoint_) return;
    undoPoint_ = point;
    game_ = Stored(*point);
    // A choice that is being made at this moment is not asked for again.
    question_ = robot_.Behind().Game.Bar.IsSelecting() ? QStringList() : Question();
    isBesideLog_ = robot_.Behind().Game.History.Shown();
}

void Interruptions::SendMessages() {
    constexpr int MostClicksToRead = 30;
    constexpr double Chance = 0.03;
    if (unread_ && ++clicksSinceMessage_ > MostClicksToRead) throw DeadEnd("A message can't be read");
    if (unread_ || !std::bernoulli_distribution(Chance)(luck_)) return;
    unread_ = &robot_.Behind().Foundation.Blocker;
    clicksSinceMessage_ = 0;
    const double seconds = std::uniform_real_distribution(0.0, 3.0)(luck_);
    FrameLoop::Instance().After(
        seconds, unread_, [this] { ShowMessage("The platform will rest tonight.", [this] { unread_ = nullptr; }); });
}

void Interruptions::Compare(const char* after) {
    // Computer players have gone on meanwhile.
    const std::vector<Guid>& awaited = undoPoint_->AwaitingInputFromPlayers;
    const auto current = [&]() -> GameData& { return robot_.Behind().Services.Games.CurrentGame(); };
    if (awaited.empty() || !Contains(current().LocalPlayers, awaited.front())) return;

    std::string game;
    if (!robot_.WaitFor([&] { return (game = Stored(*current().Data)) == game_; }, 5)) {
        throw DeadEnd(std::string("The game is another one ") + after + ": " + Difference(game_, game));
    }
    if (question_.isEmpty()) return;
    // The bar then lists the choices that otherwise stand on a panel.
    if (isBesideLog_) robot_.Behind().Game.History.Show();
    QStringList question;
    // Whoever takes back a planned turn is asked once more whether to play it, and about the turn only then.
    const YesNoActionPanelManager& dialog = robot_.Behind().Foundation.YesNo;
    if (!robot_.WaitFor([&] { return dialog.Active() || (question = Question()) == question_; }, 5)) {
        throw DeadEnd(std::string("The question is another one ") + after + ": " + question_.join(", ").toStdString() +
                      " became " + question.join(", ").toStdString());
    }
}

void Interruptions::TakeBack() {
    // A message that comes now would take the press.
    if (unread_) return robot_.Wait(0.3);
    robot_.Click("Undo");
    robot_.Wait(1);
    Compare("after Undo");
}

void Interruptions::OpenFromList() {
    const QString entry = "Game" + QString::fromStdString(undoPoint_->Id.ToString());
    if (!robot_.WaitFor([&] { return robot_.Sees(entry); })) throw DeadEnd("The game is not among the running ones");
    robot_.Wait(0.5);
    robot_.Click(entry);
    robot_.Wait(2);
}

void Interruptions::LeaveAndComeBack() {
    robot_.Click("Menu");
    // A question that comes at this moment can open its panel over it.
    if (!robot_.WaitFor([&] { return robot_.Reaches("Main menu"); }, 2)) return;
    robot_.Click("Main menu");
    const bool isAsked = robot_.WaitFor([&] { return robot_.Sees("Yes"); }, 1);
    if (isAsked) robot_.Click("Yes");
    OpenFromList();
    Compare("when somebody comes back");
}

void Interruptions::CloseAndStartAgain() {
    robot_.Close();
    robot_.Open();
    robot_.Click("Menurunning");
    OpenFromList();
    Compare("after a new start");
}

}  // namespace ulvar
