#include "tests/robot/Onlooker.h"

#include "client/program/Program.h"

#include <iostream>

namespace ulvar {

namespace {

struct Watched {
    const char* Name;
    GamePanelBase* Panel;
    ports::GamePanel* Port;
};

template <typename Panel>
Watched Watch(const char* name, Panel& panel) {
    return {name, &panel, &panel};
}

std::vector<Watched> PanelsOf(GameRoom& room) {
    return {Watch("the ranking", room.Scores),          Watch("a player's board", room.FactionBoard),
            Watch("the federations", room.Federations), Watch("research", room.Research),
            Watch("the rounds", room.Rounds),           Watch("the actions", room.SharedActions),
            Watch("the factions", room.FactionChoice),  Watch("the exchanges", room.Exchange)};
}

}  // namespace

bool Onlooker::LookOn() {
    GameRoom& room = robot_.Behind().Game;
    const std::vector<Watched> panels = PanelsOf(room);
    const GameData& current = robot_.Behind().Services.Games.CurrentGame();
    const auto isHere = [&](const Guid& player) { return Contains(current.LocalPlayers, player); };
    const bool othersPlay = current.Data->GamePhase == GamePhase::ActionPhase &&
                            std::ranges::none_of(current.Data->AwaitingInputFromPlayers, isHere);
    if (next_ >= panels.size() || !othersPlay) return false;

    const Watched& watched = panels[next_];
    room.FactionBoard.SetSelectedPlayerId(current.Data->PlayerGuidsSorted.back());
    const std::size_t before = current.Data->GameHistory.size();
    if (!watched.Port->Show()) return false;
    const auto hasMoved = [&] { return current.Data->GameHistory.size() > before + 2; };
    if (robot_.WaitFor(hasMoved, 3) && watched.Port->Shown()) {
        next_++;
        if (robot_.Talks) std::cout << "  sees " << watched.Name << std::endl;
        Compare(watched.Name);
    }
    watched.Port->Hide();
    robot_.Wait(0.5);
    return true;
}

void Onlooker::Compare(const char* panel) {
    // Nothing else happens meanwhile.
    Dispatcher::Instance().SetMessagePlaybackPause(true);
    robot_.Wait(1);
    const QQuickItem& frame = *robot_.Find("close").parentItem();
    const QRect place = frame.mapRectToScene(frame.boundingRect()).toRect();
    const QImage before = robot_.Photo().copy(place);
    for (const Watched& other : PanelsOf(robot_.Behind().Game)) other.Port->UpdateView();
    robot_.Wait(0.1);
    const QImage after = robot_.Photo().copy(place);
    Dispatcher::Instance().SetMessagePlaybackPause(false);
    if (before == after) return;
    throw DeadEnd(std::string("The game has gone on, but not in ") + panel);
}

}  // namespace ulvar
