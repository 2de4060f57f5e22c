/*
 * Carries out orders for one player of an online game and reports what that player's copy holds,
 * so that copies can be compared. An order reaches Do as a name with its details, and what is not
 * about a game goes on to Guest. The orders get the game onto the screen through OpenGame, and
 * Shown gives access to its data as long as it is there as a whole. Play alternates between two
 * helpers, one for the game itself and one for plans, until enough messages are recorded.
 */
#include "tests/robot/Rival.h"

#include "client/program/Program.h"
#include "tests/robot/Agreement.h"
#include "tests/robot/GamePlayer.h"
#include "tests/robot/Planner.h"

#include <QJsonArray>
#include <QJsonObject>

namespace ulvar {

// Players come in the game's sorted order and buildings in the order of its hexes. Both go into
// arrays, so two summaries are equal only if these orders agree too.
QJsonValue SummaryOf(const Game& game) {
    QJsonArray players;
    for (const Guid& id : game.PlayerGuidsSorted) {
        const Player& player = game.Players[id];
        QJsonArray resources;
        for (const int amount : player.Resources) resources << amount;
        players << QJsonArray{QString::fromStdString(NameOf(player.Faction)), player.ScoreDetail.TotalScore, resources};
    }
    QJsonArray buildings;
    for (const int id : game.Map.HexesInPlay) {
        const Hex& hex = game.Map.Hexes[id];
        if (hex.Structure == Structure::None) continue;
        buildings << QString("%1 on %2").arg(QString::fromStdString(NameOf(hex.Structure))).arg(id);
    }
    return QJsonObject{{"messages", game.MetaGameInfos.CurrentMessageSequence},
                       {"moves", static_cast<int>(game.GameHistory.size())},
                       {"has ended", game.MetaGameInfos.GameEnded},
                       {"players", players},
                       {"buildings", buildings}};
}

Rival::Rival(Robot& robot, bool isLineBad, int seed) : Guest(robot), seed_(seed) {
    if (!isLineBad) return;
    // The list belongs to all robots of the process, so these warnings stay expected for the
    // others as well.
    Robot::ExpectedWarnings << "Error in ExecuteNextRequest: RequestEndTurnCommand"
                            << "of a game is missing"
                            << "It does not come, so the game is loaded anew"
                            << "has been left out"
                            << "The platform has not taken the turn"
                            << "The finished game could not be put away";
}

// Orders without an answer return a null value after the comma. Details count by position: the
// game comes first, then the words or the number of messages.
QJsonValue Rival::Do(const QString& order, const QStringList& details) {
    if (order == "see game") return SeeGame(details[0]);
    if (order == "see game chat") return SeeGameChat(details[0]);
    if (order == "say in game") return SayInGame(details[0], details[1]), QJsonValue();
    if (order == "play") return Play(details[0], details[1].toInt()), QJsonValue();
    return Guest::Do(order, details);
}

// While the game is being reloaded this is null even for the right one. Time that passes can
// change the answer, so callers here ask again instead of keeping the pointer.
const Game* Rival::Shown(const QString& game) {
    const GameData* open = GameHolder::PlayedGameOrNull();
    const bool isWhole = open && !robot_.Behind().Game.Screen.Reloading();
    return isWhole && QString::fromStdString(open->Data->Id.ToString()) == game ? open->Data.get() : nullptr;
}

void Rival::OpenGame(const QString& game) {
    const auto isOpen = [&] { return Shown(game) != nullptr; };
    Until("the game on the screen", isOpen, [&] {
        GoTo("Menurunning");
        Follow({"Ranked"});
        if (!robot_.WaitFor([&] { return robot_.Sees("Game" + game); }, 5)) return;
        Follow({"Game" + game});
        robot_.WaitFor(isOpen, 20);
    });
    robot_.Wait(2);
}

void Rival::Play(const QString& game, int messages) {
    GamePlayer player(robot_, seed_);
    Planner planner(robot_, seed_);
    // The other one's program may be starting anew.
    player.LongestWait = 1000;
    // Reads the game without asking whether it is there, so each condition below has to ask Shown
    // first.
    const auto hasEnough = [&] {
        const MetaGameInfos& infos = Shown(game)->MetaGameInfos;
        return infos.CurrentMessageSequence >= messages || infos.GameEnded;
    };
    // With messages at 40 and the game at 38, playing stops when 40 is reached, the game ends or
    // leaves the screen, or a plan is due. The planner acts only on a game that is still there and
    // unfinished; a lost one is opened again in the next round.
    while (!Shown(game) || !hasEnough()) {
        if (!Shown(game)) {
            OpenGame(game);
            planner.ComeBack();
        }
        player.PlayUntil([&] { return !Shown(game) || hasEnough() || planner.HasToAct(); });
        if (Shown(game) && !hasEnough()) planner.Act();
    }
}

QJsonValue Rival::SeeGame(const QString& game) {
    GoTo("Menurunning");
    OpenGame(game);
    // The drawn board is held against the data first, so that the summary stands for what the
    // player sees, too.
    CheckBoard(robot_.Behind().Board.Map.Look(), *robot_.Behind().Services.Games.CurrentGame().Data);
    return SummaryOf(*robot_.Behind().Services.Games.CurrentGame().Data);
}

// The same words from an earlier line would count as arrived, so a line that has to be noticed
// needs words of its own.
void Rival::SayInGame(const QString& game, const QString& words) {
    // It may have arrived the last time, and only the answer be lost.
    Until(
        "a line in the game's chat", [&] { return SeeGameChat(game).toArray().contains(words); },
        [&] {
            OpenGame(game);
            robot_.Behind().Game.Chat.send(words);
            // It goes out as soon as the line is back, and nobody says it twice before.
            robot_.WaitFor([&] { return !IsSaying(); }, SecondsUntilLineIsBack);
        });
}

std::vector<ChatLine> Rival::Chat() {
    std::vector<ChatLine> chat;
    const QAbstractItemModel& lines = *robot_.Behind().Game.Chat.Lines();
    for (int row = 0; row < lines.rowCount(); row++)
        chat.push_back(lines.index(row, 0).data(Qt::UserRole).value<ChatLine>());
    return chat;
}

bool Rival::IsSaying() {
    // A line that has failed keeps its first mark and gets the second. Without the second test it
    // would hold up SayInGame for the whole waiting time.
    return std::ranges::any_of(Chat(), [](const ChatLine& line) { return line.Sent && !line.NotSent; });
}

/// What was not sent says so, and may have arrived at another try.
QJsonValue Rival::SeeGameChat(const QString& game) {
    OpenGame(game);
    ports::GameChatManager& chat = robot_.Behind().Game.Chat;
    // This switches back and forth, so it may only be called while the chat is closed.
    if (!chat.Shown()) robot_.Behind().Game.Screen.ToggleChatView();
    robot_.Wait(2);
    QJsonArray seen;
    for (const ChatLine& line : Chat())
        if (!line.Sent) seen << line.Text;
    chat.SetShown(false);
    return seen;
}

}  // namespace ulvar
