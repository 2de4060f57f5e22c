#include "tests/robot/Guest.h"

#include "client/core/Texts.h"
#include "client/program/Program.h"
#include "tests/robot/MenuTour.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <algorithm>
#include <iostream>

namespace ulvar {

namespace {

/// Pages and dialogs come and go in less.
constexpr double SecondsOfChange = 0.7;
constexpr int MostTries = 12;

/// Nobody listens any more.
struct Farewell {};

/// Words of people are kept from turning others around.
QString WithoutMarks(QString text) { return text.remove(QChar(0x2068)).remove(QChar(0x2069)); }

}  // namespace

Guest::Guest(Robot& robot) : robot_(robot) {
    // Others do more in a second than a program that nobody waits for.
    robot.SecondsPerSecond = 0.1;
    robot.Beat = [this] { KeepStep(); };
    // Whatever was on its way is lost, and Qt has a word of its own for a socket that has just gone.
    Robot::ExpectedWarnings << "The hub is closed"
                            << "The remote host closed the connection"
                            << "QSocketNotifier: Invalid socket"
                            << "The platform has fallen silent";
}

void Guest::KeepStep() {
    std::cout << std::endl;
    std::string line;
    if (!std::getline(std::cin, line)) throw Farewell();
    if (!line.empty()) order_ = line;
}

void Guest::Listen() try {
    for (;;) {
        while (order_.empty()) robot_.Wait(0.1);
        const QByteArray line = QByteArray::fromStdString(std::exchange(order_, {}));
        QStringList order = QJsonDocument::fromJson(line).toVariant().toStringList();
        const QString name = order.takeFirst();
        const QJsonObject answer{{"seen", Do(name, order)}};
        std::cout << QJsonDocument(answer).toJson(QJsonDocument::Compact).toStdString() << std::endl;
    }
} catch (const Farewell&) {
}

QJsonValue Guest::Do(const QString& order, const QStringList& details) {
    // A bad line may have led out of it.
    static const QStringList inLobby{"reserve", "invite", "say", "set", "start game", "see lobby"};
    if (inLobby.contains(order) && !IsIn(lobby_)) Enter(lobby_, true);
    const std::map<QString, std::function<QJsonValue()>> orders{
        {"see lobby", [&] { return SeeLobby(); }},
        {"see lobbies", [&] { return SeeLobbies(); }},
        {"see ranked games", [&] { return SeeRankedGames(); }},
        {"see tournament", [&] { return SeeTournament(details[0], details[1].toInt()); }},
    };
    const std::map<QString, std::function<void()>> deeds{
        {"sign in", [&] { SignIn(details[0], details[1]); }},
        {"host", [&] { Host(details[0]); }},
        {"find", [&] { Enter(details[0], false); }},
        {"enter", [&] { Enter(details[0], true); }},
        {"reserve", [&] { Reserve(details[0].toInt(), details[1], details[2]); }},
        {"invite", [&] { Invite(details[0], details[1]); }},
        {"say", [&] { Say(details[0]); }},
        {"set",
         [&] {
             Follow({"LobbySettings", details[0]});
         }},
        {"start game", [&] { StartGame(); }},
        {"wait for games", [&] { WaitForRanked(details[0].toInt()); }},
        {"open tournament", [&] { OpenTournament(); }},
        {"join tournament", [&] { JoinTournament(details[0]); }},
        {"start tournament", [&] { StartTournament(details[0]); }},
        {"give up", [&] { GiveUp(details[0]); }},
        {"go to", [&] { GoTo(details[0]); }},
    };
    if (const auto deed = deeds.find(order); deed != deeds.end()) return deed->second(), QJsonValue();
    return orders.at(order)();
}

// Ways

void Guest::Follow(const QStringList& way) {
    for (const QString& step : way) {
        if (!robot_.WaitFor([&] { return robot_.Sees(step); }, 3)) return;
        robot_.Click(step);
        robot_.Wait(SecondsOfChange);
    }
}

void Guest::Until(const char* goal, const Goal& isReached, const std::function<void()>& act) {
    for (int tries = 0; !isReached(); tries++) {
        if (tries == MostTries) throw DeadEnd(std::string("It never comes to this: ") + goal);
        act();
        robot_.WaitFor(isReached, 5);
    }
}

void Guest::GoTo(const QString& page) {
    if (!robot_.Behind().Menu.Screen.Shown()) MenuTour(robot_).LeaveGame();
    // Something may have been said meanwhile.
    if (robot_.Sees(Translate("Generic/Ok"))) Follow({Translate("Generic/Ok")});
    Follow({page});
}

QString Guest::TextOf(const QString& name) {
    return robot_.Sees(name) ? robot_.Find(name).property("text").toString() : QString();
}

void Guest::SignIn(const QString& email, const QString& password) {
    Until(
        "signed in", [&] { return robot_.Sees("ChatWords") && robot_.Find("ChatWords").isEnabled(); },
        [&] {
            if (!robot_.Sees("UserName")) GoTo("Lobbies");
            if (!robot_.WaitFor([&] { return robot_.Sees("UserName"); }, 3)) return;
            robot_.Write("UserName", email);
            robot_.Write("Password", password);
            Follow({"SignIn"});
        });
}

// Lobbies

bool Guest::IsIn(const QString& lobby) {
    const std::optional<Lobby>& open = robot_.Behind().Menu.Lobbies.Room.Current();
    return open && open->Name == lobby.toStdString() && robot_.Sees("Seat0");
}

void Guest::Host(const QString& lobby) {
    lobby_ = lobby;
    Until(
        "a lobby of one's own", [&] { return IsIn(lobby); },
        [&] {
            // It may be open already, and only the answer be lost.
            GoTo("Lobbies");
            Follow({"My lobbies", lobby});
            if (IsIn(lobby)) return;
            Follow({"New lobby"});
            robot_.Write("LobbyName", lobby);
            // Those who have sat down want to talk first.
            if (robot_.Find("Autostart").property("checked").toBool()) Follow({"Autostart"});
            Follow({"OpenLobby"});
        });
}

void Guest::Enter(const QString& lobby, bool isInvited) {
    lobby_ = lobby;
    const auto isSeated = [&] {
        return IsIn(lobby) && (TextOf("WayOut") == "Leave" || TextOf("WayOut") == "Close lobby");
    };
    Until("a seat in the lobby", isSeated, [&] {
        if (!IsIn(lobby)) {
            GoTo("Lobbies");
            Follow({isInvited ? "My lobbies" : "Public lobbies"});
            if (!isInvited) robot_.Write("SearchLobbies", lobby);
            Follow({lobby});
        }
        if (IsIn(lobby) && !isSeated()) Follow({"Commit"});
    });
}

void Guest::ChoosePlayer(const QString& id, const QString& name) {
    if (!robot_.Sees("SearchPlayers")) return;
    robot_.Write("SearchPlayers", name);
    Follow({"Player" + id});
}

void Guest::Reserve(int seat, const QString& player, const QString& name) {
    const QString place = QString("Seat%1").arg(seat);
    const auto isReserved = [&] { return robot_.Sees(place) && TextsIn(robot_.Find(place)).contains("Reserved"); };
    Until("a reserved seat", isReserved, [&] {
        Follow({place, "Reserve this seat"});
        ChoosePlayer(player, name);
    });
}

void Guest::Invite(const QString& player, const QString& name) {
    const auto isInvited = [&] {
        const std::optional<Lobby>& lobby = robot_.Behind().Menu.Lobbies.Room.Current();
        return lobby && Contains(*lobby->Invites, Guid::Parse(player.toStdString()).value());
    };
    Until("an invitation", isInvited, [&] {
        Follow({"LobbyPlayers"});
        ChoosePlayer(player, name);
    });
}

void Guest::Say(const QString& words) {
    robot_.Write("ChatWords", words);
    Follow({"ChatSend"});
}

void Guest::StartGame() {
    const auto hasLeft = [&] { return !robot_.Sees("Seat0"); };
    Until("the game begins", hasLeft, [&] { Follow({"Commit", "Yes"}); });
}

QStringList Guest::SeeChat() {
    if (!robot_.Sees("ChatLines")) return {};
    const QQuickItem& list = robot_.Find("ChatLines");
    QList<QQuickItem*> lines = list.property("contentItem").value<QQuickItem*>()->childItems();
    lines.removeIf([&](const QQuickItem* line) {
        const bool isInSight = list.contains(line->mapToItem(&list, {1, line->height() / 2}));
        return line->objectName().isEmpty() || !line->isVisible() || !isInSight ||
               TextsIn(*line).contains(Translate("Chat/NotSent"));
    });
    std::ranges::sort(lines, {}, &QQuickItem::y);
    QStringList chat;
    for (const QQuickItem* line : lines) chat << WithoutMarks(line->objectName());
    return chat;
}

QJsonValue Guest::SeeLobby() {
    robot_.Wait(1);
    QStringList seats;
    for (int i = 0; robot_.Sees(QString("Seat%1").arg(i)); i++) {
        const QQuickItem& seat = robot_.Find(QString("Seat%1").arg(i));
        seats << seat.property("text").toString() + (TextsIn(seat).contains("Reserved") ? ", reserved" : "");
    }

    const QJsonArray chat = QJsonArray::fromStringList(SeeChat());
    Follow({"LobbySettings"});
    QJsonObject settings;
    for (const SettingRow& row : robot_.Behind().Menu.Lobbies.Settings.Rows()) {
        const QQuickItem& control = robot_.Find(row.Name);
        const bool isSwitch = control.property("checked").isValid();
        settings[row.Name] = control.property(isSwitch ? "checked" : "currentIndex").toInt();
    }
    return QJsonObject{{"seats", QJsonArray::fromStringList(seats)}, {"chat", chat}, {"settings", settings}};
}

QJsonValue Guest::SeeLobbies() {
    GoTo("Lobbies");
    Follow({"Public lobbies"});
    robot_.Write("SearchLobbies", "");
    robot_.Wait(2);
    QStringList names;
    for (const CompactLobby& lobby : robot_.Behind().Menu.Lobbies.List.Shown()) {
        const QString id = QString::fromStdString(lobby.Id.ToString());
        names << robot_.Find("Lobby" + id).property("text").toString();
    }
    names.sort();
    return QJsonArray::fromStringList(names);
}

// Ranked games

void Guest::WaitForRanked(int games) {
    GoTo("Play");
    Follow({"RankedGame"});
    for (int i = 0; i < games; i++) Follow({"MoreGames"});
    Follow({"WaitForGames"});
}

QJsonValue Guest::SeeRankedGames() {
    GoTo("Play");
    Follow({"RankedGame"});
    robot_.Wait(2);
    const int games = robot_.Behind().Menu.Lobbies.Ranked.Games()->Value();
    Follow({"CancelRankedGames"});
    return games;
}

// Tournaments

void Guest::OpenTournament() {
    const auto isOpen = [&] { return TextOf("Commit") == "Start the tournament"; };
    Until("a tournament of one's own", isOpen, [&] {
        GoTo("Play");
        Follow({"Tournament", "OpenToAll"});
        // Two are enough.
        if (robot_.Sees("Fewest")) robot_.Click(*PartOf(robot_.Find("Fewest"), "minus"));
        Follow({"Commit"});
    });
}

void Guest::JoinTournament(const QString& id) {
    const auto isIn = [&] { return TextOf("WayOut") == "Leave"; };
    Until("a place in the tournament", isIn, [&] {
        GoTo("Running games");
        Follow({"Tournaments", "Game" + id, "Commit"});
    });
}

void Guest::StartTournament(const QString& id) {
    const auto hasBegun = [&] {
        return robot_.Sees("Game" + id) && TextsIn(robot_.Find("Game" + id)).contains("Running");
    };
    Until("the tournament begins", hasBegun, [&] {
        GoTo("Running games");
        // Who has joined is told to whoever comes anew.
        Follow({"Tournaments", "Refresh"});
        if (!hasBegun()) Follow({"Game" + id, "Commit"});
    });
}

void Guest::GiveUp(const QString& game) {
    const auto findButton = [&]() -> const QQuickItem* {
        const QQuickItem* button = robot_.Sees("Game" + game) ? PartOf(robot_.Find("Game" + game), "GiveUp") : nullptr;
        return button && button->isVisible() ? button : nullptr;
    };
    const auto hasGivenUp = [&] { return robot_.Sees("Game" + game) && !findButton(); };
    Until("a game given up", hasGivenUp, [&] {
        GoTo("Running games");
        Follow({"Tournaments"});
        if (robot_.WaitFor([&] { return findButton() != nullptr; }, 3)) robot_.Click(*findButton());
        Follow({"Yes"});
    });
}

QJsonValue Guest::SeeTournament(const QString& id, int rounds) {
    GoTo("Running games");
    Follow({"Tournaments", "Refresh", "Game" + id});
    robot_.Wait(2);
    QJsonArray seen;
    for (int round = 0; round < rounds; round++) {
        QStringList matches;
        for (int i = 0; robot_.Sees(QString("Match%1-%2").arg(round).arg(i)); i++) {
            QStringList names = TextsIn(robot_.Find(QString("Match%1-%2").arg(round).arg(i)));
            names.removeAll("No opponent");
            names.sort();
            matches << names.join(" and ");
        }
        matches.sort();
        seen << QJsonArray::fromStringList(matches);
    }
    if (robot_.Sees("Winner")) seen << TextsIn(*robot_.Find("Winner").parentItem()).last();
    return seen;
}

}  // namespace ulvar
