/*
 * Opens panels beside a running game and has their contents compared with the game's data. LookOn
 * keeps a panel open while others move, and LookAround opens panels anew once something has
 * happened; next_ and opened_ remember how far each has come. Both read through ExpectSoon, which
 * repeats a comparison until it holds or time is up. StartAgain resets all this for a new game.
 */
#include "tests/robot/Onlooker.h"

#include "client/commands/core/Dispatcher.h"
#include "client/ports/foundation/Widgets.h"
#include "client/program/Program.h"
#include "client/stage/Surfaces.h"
#include "tests/robot/Agreement.h"
#include "tests/robot/Trials.h"

#include <iostream>

namespace ulvar {

namespace {

constexpr int PanelsPerTurn = 2;
/// What moves comes to rest in this time, and others' moves are shown one by one, on a busy machine, too.
constexpr double SecondsUntilStill = 15;

/// What is seen of a panel; null when it is closed.
const QQuickItem* FindOpen(const ports::GamePanel& panel) {
    const std::vector<Modal*> open = Surfaces(Scene::Instance().Window()).Open();
    // The port and the QObject are different bases of the same object, so the cast is needed to
    // compare addresses.
    const auto found = std::ranges::find(open, dynamic_cast<const QObject*>(&panel),
                                         [](const Modal* modal) { return modal->property("panel").value<QObject*>(); });
    return found == open.end() ? nullptr : *found;
}

}  // namespace

void Onlooker::StartAgain(int seed) {
    log_.Close();
    luck_.seed(static_cast<unsigned>(seed));
    // With round_ at -1 the first look in a running game counts as a new round and opens all
    // panels.
    next_ = progress_ = 0;
    round_ = -1;
    // A start drawn from the seed, so that different games begin with different panels. It is
    // taken modulo their number when used.
    opened_ = luck_();
}

bool Onlooker::LookOn() {
    GameRoom& room = robot_.Behind().Game;
    const std::vector<PanelToRead> panels = PanelsOf(room);
    // A copy, as the game may be loaded anew meanwhile.
    const GameData current = robot_.Behind().Services.Games.CurrentGame();
    const auto isHere = [&](const Guid& player) { return Contains(current.LocalPlayers, player); };
    const bool othersPlay = current.Data->GamePhase == GamePhase::ActionPhase &&
                            std::ranges::none_of(current.Data->AwaitingInputFromPlayers, isHere);
    if (next_ >= panels.size() || !othersPlay) return false;

    const PanelToRead& panel = panels[next_];
    room.FactionBoard.SetSelectedPlayerId(current.Data->PlayerGuidsSorted.back());
    const std::size_t before = current.Data->GameHistory.size();
    if (!panel.Port->Show()) return false;
    // Panels have to follow the game while they are open, so they are read after more than two new
    // entries: from 10 on, at 13.
    const auto hasMoved = [&] { return current.Data->GameHistory.size() > before + 2; };
    // If too little happens or the panel is closed by something else, next_ stays and the same
    // panel is tried again.
    if (robot_.WaitFor(hasMoved, 3) && panel.Port->Shown()) {
        next_++;
        Read(panel);
    }
    panel.Port->Hide();
    robot_.Wait(0.5);
    return true;
}

bool Onlooker::LookAround() {
    const auto game = robot_.Behind().Services.Games.CurrentGame().Data;
    const bool isOver = game->MetaGameInfos.GameEnded;
    // Before the first round there is little to compare.
    if (game->CurrentRoundIndex < 0) return false;
    // Stores the new length and compares the old one: no new entry means this turn has been looked
    // at. A finished game skips this and is looked at each time.
    if (!isOver && std::exchange(progress_, game->GameHistory.size()) == game->GameHistory.size()) return false;
    const bool isNewRound = std::exchange(round_, game->CurrentRoundIndex) != game->CurrentRoundIndex;

    if (!isOver) ExpectSoon("Around the board", [&] { CheckSurroundings(robot_, *game); });
    GameRoom& room = robot_.Behind().Game;
    const std::vector<PanelToRead> panels = PanelsOf(room);
    const std::size_t count = IsThorough || isNewRound || isOver ? panels.size() : PanelsPerTurn;
    for (std::size_t i = 0; i < count; i++) {
        // Goes on where the last turn stopped and wraps around. With 9 panels, 8 is followed by 0,
        // so all get their turn over time.
        const PanelToRead& panel = panels[opened_++ % panels.size()];
        room.FactionBoard.SetSelectedPlayerId(game->PlayerGuidsSorted[luck_() % game->PlayerGuidsSorted.size()]);
        OpenAndRead(panel);
    }
    if (isOver) return true;
    if (isNewRound) LookBack();
    // The log tells no more than what has been shown.
    robot_.WaitFor([] { return Dispatcher::Instance().AllShown().IsFulfilled(); }, SecondsUntilStill);
    log_.Check();
    // Rings and tips need a mouse, and a person who is free to act.
    if (!robot_.HasMouse() || !robot_.Sees("Pass")) return true;
    const Player& player = game->Players[robot_.Behind().Services.Games.CurrentGame().LocalPlayers.at(0)];
    if (IsThorough) CheckRings(robot_, player, luck_);
    if (ports::DesktopViewManager::Instance().DesktopViewEnabled()) CheckTips(robot_, player, luck_);
    return true;
}

void Onlooker::LookBack() {
    GameRoom& room = robot_.Behind().Game;
    room.History.Show();
    robot_.Wait(0.5);
    // The first moment is from before anybody had a faction.
    const int rounds = room.History.Now() - 1;
    // With Now at 5 this picks a moment from 1 to 4, leaving out the first one and the present.
    if (rounds > 0) room.History.goTo(1 + static_cast<int>(luck_() % static_cast<unsigned>(rounds)));
    robot_.Wait(0.5);
    // Has to be compared while the history is open, as the board and ShownGame both stand at the
    // chosen moment.
    CheckBoard(robot_.Behind().Board.Map.Look(), *ShownGame());
    const std::vector<PanelToRead> panels = PanelsOf(room);
    for (int i = 0; i < PanelsPerTurn; i++) {
        const PanelToRead& panel = panels[opened_++ % panels.size()];
        // Nothing can be exchanged there.
        if (panel.Port != &room.Exchange) OpenAndRead(panel);
    }
    room.History.Hide();
    robot_.Wait(0.5);
}

void Onlooker::OpenAndRead(const PanelToRead& panel) {
    // A question can keep its place.
    if (!panel.Port->Show()) return;
    robot_.Wait(0.5);
    Read(panel);
    panel.Port->Hide();
    robot_.Wait(0.5);
}

void Onlooker::Read(const PanelToRead& panel) {
    if (robot_.Talks) std::cout << "  reads " << panel.Name << std::endl;
    // Everything is looked up inside, since this may run many times and the panel or the game may
    // change between two tries.
    ExpectSoon(std::string("In ") + panel.Name, [&] {
        // A question may have taken its place.
        const QQuickItem* items = FindOpen(*panel.Port);
        if (!items) return;
        const GameData& current = robot_.Behind().Services.Games.CurrentGame();
        const FactionBoardPanelManager& board = robot_.Behind().Game.FactionBoard;
        // The faction board shows whoever is selected there; the other panels are read for the
        // person at this screen.
        const Guid player = panel.Port == &board ? board.SelectedPlayerId() : current.LocalPlayers.at(0);
        // In the history it is an earlier moment.
        const std::shared_ptr<const Game> game = ShownGame();
        panel.Check(*items, *game, game->Players[player]);
    });
}

// The check may run often, so it must not change anything. Only a DeadEnd means not yet; other
// exceptions go straight through. The last reason is the one that is reported.
void Onlooker::ExpectSoon(const std::string& where, const std::function<void()>& check) {
    std::string wrong;
    const auto isRight = [&] {
        try {
            check();
            return true;
        } catch (const DeadEnd& end) {
            wrong = end.what();
            return false;
        }
    };
    if (!robot_.WaitFor(isRight, SecondsUntilStill)) throw DeadEnd(where + ": " + wrong);
}

}  // namespace ulvar
