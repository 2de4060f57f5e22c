/*
 * Acts as one person in the program under orders from outside: each order comes as a line of JSON
 * on the standard input, and what was seen goes back on the standard output. Whenever the robot
 * beats, KeepStep exchanges a line, so the program moves on in step with whoever gives the orders;
 * Listen takes the order from there and passes it to Do. Many deeds use Until, which repeats a
 * walk through the pages until a goal is seen, because clicks and answers can get lost. The lobby
 * entered last is remembered, and so are the notices that have come by.
 */
#include "tests/robot/Guest.h"

#include "client/core/Texts.h"
#include "client/program/Program.h"
#include "tests/robot/MenuTour.h"
#include "tests/robot/Trace.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <algorithm>
#include <iostream>

namespace ulvar {

namespace {

/// Pages and dialogs come and go in less.
constexpr double SecondsOfChange = 0.7;
constexpr int MostTries = 15;
constexpr double SecondsOfNotices = 12;

/// Nobody listens any more.
struct Farewell {};

/// Words of people are kept from turning others around.
QString WithoutMarks(QString text) { return text.remove(QChar(0x2068)).remove(QChar(0x2069)); }

}  // namespace

Guest::Guest(Robot& robot) : robot_(robot) {
    // Others do more in a second than a program that nobody waits for.
    robot.SecondsPerSecond = 0.1;
    robot.Beat = [this] { KeepStep(); };
    HearNotices();
    // Whatever was on its way is lost, and Qt has words of its own for a socket that has just gone, and for a list that
    // gets shorter while its rows are made.
    Robot::ExpectedWarnings << "The hub is closed"
                            << "/core closed"
                            << "The remote host closed the connection"
                            << "QSocketNotifier: Invalid socket"
                            << "Unknown error"
                            << "DelegateModel::cancel"
                            << "The platform has fallen silent"
                            << "Status Code: 503"
                            << "Cannot ask which pictures have changed"
                            << "Missing messages cannot be asked for";
}

// Every text is kept when it changes, as a notice may be gone before anybody asks. The list grows
// until SeeNotices empties it.
void Guest::HearNotices() {
    NotificationsManager& notices = robot_.Behind().Foundation.Notices;
    QObject::connect(&notices, &NotificationsManager::changed, &notices, [&] { notices_ << notices.Text(); });
}

// An empty line lets time go on without an order. Reading blocks, so the program stands still
// until a line comes. An order that comes while another is carried out stays in order_ until
// Listen takes it, and a second one would replace it. At the end of the input, Farewell leaves
// whatever is being done.
void Guest::KeepStep() {
    std::cout << std::endl;
    std::string line;
    if (!std::getline(std::cin, line)) throw Farewell();
    if (!line.empty()) order_ = line;
}

// The end of the input is the usual way out and returns as if nothing had happened; a DeadEnd goes
// on to the caller.
void Guest::Listen() try {
    for (;;) {
        while (order_.empty()) robot_.Wait(0.1);
        // The order is taken out before it is carried out, since KeepStep may store the next one
        // meanwhile. The line is an array of strings with at least a name: ["host","Hall"] gives
        // the name "host" and the detail "Hall".
        const QByteArray line = QByteArray::fromStdString(std::exchange(order_, {}));
        QStringList order = QJsonDocument::fromJson(line).toVariant().toStringList();
        Trace::Note("told to " + order.join(' '));
        const QString name = order.takeFirst();
        // Until then nobody can see what the platform knows.
        if (name.startsWith("see"))
            robot_.WaitFor([&] { return robot_.Behind().Online.Hub.IsOnline(); }, SecondsUntilLineIsBack);
        const QJsonObject answer{{"seen", Do(name, order)}};
        std::cout << QJsonDocument(answer).toJson(QJsonDocument::Compact).toStdString() << std::endl;
    }
} catch (const Farewell&) {
}

QJsonValue Guest::Do(const QString& order, const QStringList& details) {
    if (order == "stop") throw DeadEnd("Stopped");
    // A bad line may have led out of it.
    static const QStringList inLobby{"reserve", "invite", "say", "set", "stand up", "start game", "see lobby"};
    // Only orders that need an open lobby lead back to the one of the last Host or Enter.
    if (inLobby.contains(order) && !IsIn(lobby_)) Enter(lobby_, true);
    const std::map<QString, std::function<QJsonValue()>> orders{
        {"see lobby", [&] { return SeeLobby(); }},
        {"see lobbies", [&] { return SeeLobbies(); }},
        {"see global chat", [&] { return SeeGlobalChat(); }},
        {"see awaited games", [&] { return SeeAwaitedGames(); }},
        {"see tournament", [&] { return SeeTournament(details[0], details[1].toInt()); }},
        {"see ratings", [&] { return SeeRatings(details); }},
        {"see notices", [&] { return SeeNotices(); }},
        {"see badges", [&] { return SeeBadges(); }},
    };
    const std::map<QString, std::function<void()>> deeds{
        {"sign in", [&] { SignIn(details[0], details[1]); }},
        {"host", [&] { Host(details[0]); }},
        {"find", [&] { Enter(details[0], false); }},
        {"enter", [&] { Enter(details[0], true); }},
        {"reserve", [&] { Reserve(details[0].toInt(), details[1], details[2]); }},
        {"invite", [&] { Invite(details[0], details[1]); }},
        {"say", [&] { Say(details[0]); }},
        {"say to all", [&] { SayToAll(details[0]); }},
        {"set", [&] { Set(details[0]); }},
        {"stand up", [&] { StandUp(); }},
        {"start game", [&] { StartGame(); }},
        {"wait for games", [&] { WaitForGames(details[0].toInt(), details.contains("fast")); }},
        {"open tournament", [&] { OpenTournament(); }},
        {"join tournament", [&] { JoinTournament(details[0]); }},
        {"start tournament", [&] { StartTournament(details[0]); }},
        {"give up", [&] { GiveUp(details[0], details.value(1, "Tournaments")); }},
        {"go to", [&] { GoTo(details[0]); }},
    };
    // Details are taken by position and must be there, except for the tab of "give up" and the
    // word "fast". An order that neither map knows makes at() throw.
    if (const auto deed = deeds.find(order); deed != deeds.end()) return deed->second(), QJsonValue();
    return orders.at(order)();
}

// Ways

void Guest::Follow(const QStringList& way) {
    // A step that doesn't come within three seconds ends the way without a word. Callers have to
    // look for the result themselves, as Until does with its goal.
    for (const QString& step : way) {
        if (!robot_.WaitFor([&] { return robot_.Sees(step); }, 3)) return;
        robot_.Click(step);
        robot_.Wait(SecondsOfChange);
    }
}

void Guest::Reveal(const QString& thing, const QString& button) {
    if (!robot_.Sees(thing)) Follow({button});
}

// The goal is asked for before each act, so nothing is done when it is reached already. With 15
// tries of up to 5 seconds each, it waits for about 75 seconds at most besides the time the acts
// take, and then throws.
void Guest::Until(const char* goal, const Goal& isReached, const std::function<void()>& act) {
    for (int tries = 0; !isReached(); tries++) {
        if (tries == MostTries) throw DeadEnd(std::string("It never comes to this: ") + goal);
        act();
        robot_.WaitFor(isReached, 5);
    }
}

void Guest::GoTo(const QString& page) {
    // Something may have been said or asked meanwhile.
    const auto answer = [this] {
        // Messages are closed and questions are declined, so that an old question doesn't decide
        // anything on the way.
        for (const QString& button : {Translate("Generic/Ok"), QString("No")})
            if (robot_.Sees(button)) Follow({button});
    };
    answer();
    if (!robot_.Behind().Menu.Screen.Shown()) MenuTour(robot_).LeaveGame();
    answer();
    // The entry of the open page does nothing: to see it anew, people go elsewhere first.
    for (const MenuEntry& entry : robot_.Behind().Menu.Screen.Entries())
        if (entry.IsCurrent && "Menu" + entry.Sign == page) Follow({"Menuabout"});
    Follow({page});
}

void Guest::OpenProfile(const QString& tab) {
    // What closes may still lie over the bar.
    for (int tries = 0; tries < MostTries; tries++) {
        GoTo("Menuperson");
        // This button belongs to the own profile, so seeing it tells that the click on the bar was
        // not lost.
        if (robot_.WaitFor([&] { return robot_.Sees("ChangeName"); }, 10)) break;
    }
    Follow({tab});
}

QString Guest::TextOf(const QString& name) {
    return robot_.Sees(name) ? robot_.Find(name).property("text").toString() : QString();
}

void Guest::SignIn(const QString& email, const QString& password) {
    Until(
        "signed in", [&] { return robot_.Sees("ChatWords") && robot_.Find("ChatWords").isEnabled(); },
        [&] {
            if (!robot_.Sees("UserName")) GoTo("Menulobbies");
            if (!robot_.WaitFor([&] { return robot_.Sees("UserName"); }, 3)) return;
            robot_.Write("UserName", email);
            robot_.Write("Password", password);
            Follow({"SignIn"});
        });
}

// Lobbies

bool Guest::IsIn(const QString& lobby) {
    // The room may still hold the lobby while another page is shown, so the screen has to agree.
    const std::optional<Lobby>& open = robot_.Behind().Menu.Lobbies.Room.Current();
    return open && open->Name == lobby.toStdString() && robot_.Sees("LobbySettings");
}

void Guest::OpenLobby(const QString& lobby, bool isOwn) {
    GoTo("Menulobbies");
    Follow({isOwn ? "My lobbies" : "Public lobbies"});
    // Public lobbies are searched by name. The same button brings the search field and afterwards
    // the list, whenever one of them is not seen.
    if (!isOwn) {
        Reveal("SearchLobbies", "ShowColumn");
        robot_.Write("SearchLobbies", lobby);
        Reveal("RefreshLobbies", "ShowColumn");
    }
    Follow({lobby});
}

void Guest::ShowSeats() {
    // Either the settings or the list of players stands in place of the seats. The button that
    // belongs to it leads back, and the search field tells which one it is.
    if (!robot_.Sees("Seat0")) Follow({robot_.Sees("SearchPlayers") ? "LobbyPlayers" : "LobbySettings"});
}

void Guest::Host(const QString& lobby) {
    lobby_ = lobby;
    bool hasTried = false;
    Until(
        "a lobby of one's own", [&] { return IsIn(lobby); },
        [&] {
            GoTo("Menulobbies");
            Follow({"My lobbies"});
            // It may be open already, and only the answer be lost.
            const auto isListed = [&] { return robot_.Sees(lobby); };
            // Once a lobby has been asked for, it is looked for up to four times, with five
            // seconds each, before another one is opened. Otherwise a slow answer would lead to
            // two of the same name.
            for (int looks = 0; hasTried && looks < 4 && !robot_.WaitFor(isListed, 5); looks++) GoTo("Menulobbies");
            Follow({lobby});
            if (IsIn(lobby)) return;
            Follow({"New lobby"});
            // The one that is listed may have taken its time to open.
            if (!robot_.Sees("LobbyName")) return;
            hasTried = true;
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
        if (!IsIn(lobby)) OpenLobby(lobby, isInvited);
        // The same button starts the game for those who are seated, see StartGame, so it is
        // clicked only while there is no seat.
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
        // The list of players is loaded whenever it is opened.
        Follow({"LobbySettings"});
        ShowSeats();
        Follow({place});
        // It may be reserved by now, and another choice would undo that.
        if (!robot_.WaitFor([&] { return robot_.Sees("Reserve this seat"); }, 1)) return;
        Follow({"Reserve this seat"});
        ChoosePlayer(player, name);
        ShowSeats();
    });
}

void Guest::Invite(const QString& player, const QString& name) {
    const auto isInvited = [&] {
        const std::optional<Lobby>& lobby = robot_.Behind().Menu.Lobbies.Room.Current();
        return lobby && Contains(*lobby->Invites, Guid::Parse(player.toStdString()).value());
    };
    Until("an invitation", isInvited, [&] {
        Follow({"LobbySettings", "LobbyPlayers"});
        ChoosePlayer(player, name);
    });
    // It is shown at once, and taken back when the platform has not heard of it.
    robot_.Wait(5);
}

// Sends once and doesn't look whether it worked: a line that was not sent is seen as an empty one
// by SeeChat.
void Guest::Say(const QString& words) {
    ShowSeats();
    robot_.Write("ChatWords", words);
    Follow({"ChatSend"});
}

// One click turns a switch to its other side, whatever it was before, so whoever gives the order
// has to know the present value.
void Guest::Set(const QString& rule) {
    Reveal(rule, "LobbySettings");
    Follow({rule});
}

void Guest::StandUp() {
    const auto isOutside = [&] { return IsIn(lobby_) && TextOf("Commit") == "Join"; };
    // A lobby that was lost is opened again without Enter, which would take a seat.
    Until("a free seat", isOutside, [&] { IsIn(lobby_) ? Follow({"WayOut"}) : OpenLobby(lobby_, false); });
}

void Guest::StartGame() {
    // Do has made sure that the lobby is on the screen. Otherwise the missing button would pass
    // for a game that has begun.
    const auto hasLeft = [&] { return !robot_.Sees("LobbySettings"); };
    Until("the game begins", hasLeft, [&] { Follow({"Commit", "Yes"}); });
}

QStringList Guest::SeeChat() {
    QStringList chat;
    // A list of chat lines is known by its property `follows`. The lines are read from its model,
    // so those that are scrolled away count too.
    for (const QQuickItem* list : PartsWith(*Scene::Instance().Window().contentItem(), "follows")) {
        const auto& lines = *list->property("model").value<QAbstractItemModel*>();
        // The newest line is the first one.
        for (int row = lines.rowCount() - 1; row >= 0; row--) {
            // A line that was not sent stays in its place as an empty string, so nobody takes its
            // words for sent.
            const auto line = lines.index(row, 0).data(Qt::UserRole).value<WrittenLine>();
            // A game's chat has lines of another kind.
            if (line.Line) chat << (line.IsNotSent ? "" : WithoutMarks(line.Words()));
        }
    }
    return chat;
}

QJsonValue Guest::SeeLobby() {
    robot_.Wait(1);
    ShowSeats();
    QStringList seats;
    for (int i = 0; robot_.Sees(QString("Seat%1").arg(i)); i++) {
        const QQuickItem& seat = robot_.Find(QString("Seat%1").arg(i));
        seats << seat.property("text").toString() + (TextsIn(seat).contains("Reserved") ? ", reserved" : "");
    }

    const QJsonArray chat = QJsonArray::fromStringList(SeeChat());
    Reveal("PassingPlayerOrder", "LobbySettings");
    QJsonObject settings;
    for (const SettingRow& row : robot_.Behind().Menu.Lobbies.Settings.Rows()) {
        const QQuickItem& control = robot_.Find(row.Name);
        // A control with a property `checked` is a switch and gives 0 or 1. Others give the index
        // of their choice, so the third one gives 2.
        const bool isSwitch = control.property("checked").isValid();
        settings[row.Name] = control.property(isSwitch ? "checked" : "currentIndex").toInt();
    }
    return QJsonObject{{"seats", QJsonArray::fromStringList(seats)}, {"chat", chat}, {"settings", settings}};
}

QJsonValue Guest::SeeLobbies() {
    GoTo("Menulobbies");
    Follow({"Public lobbies"});
    Reveal("SearchLobbies", "ShowColumn");
    robot_.Write("SearchLobbies", "");
    Reveal("RefreshLobbies", "ShowColumn");
    robot_.Wait(2);
    QStringList names;
    for (const CompactLobby& lobby : robot_.Behind().Menu.Lobbies.List.Shown()) {
        const QString id = QString::fromStdString(lobby.Id.ToString());
        names << robot_.Find("Lobby" + id).property("text").toString();
    }
    names.sort();
    return QJsonArray::fromStringList(names);
}

// The chat of all

void Guest::SayToAll(const QString& words) {
    GoTo("Menulobbies");
    Follow({"Global chat"});
    robot_.Write("ChatWords", words);
    Follow({"ChatSend"});
}

QJsonValue Guest::SeeGlobalChat() {
    GoTo("Menulobbies");
    Follow({"Global chat"});
    robot_.Wait(1);
    return QJsonArray::fromStringList(SeeChat());
}

// Games against whoever is found

void Guest::WaitForGames(int games, bool isFast) {
    const auto rankedGames = [&] { return robot_.Behind().Menu.Running.Tabs().at(0).toMap()["count"].toInt(); };
    // A game counts as found only when there are more than now, as older ones may still be
    // running.
    const int before = rankedGames();
    std::optional<qsizetype> noticesBefore;
    // A wish can come true at once. Then the game is there, and nobody waits.
    const auto isHeard = [&] {
        // Before the first wish is sent, no notice counts. Afterwards those from that moment on
        // do: with 4 notices before, mid(4) begins with the fifth.
        const QStringList notices = noticesBefore ? notices_.mid(*noticesBefore) : QStringList();
        constexpr std::array answers{"FastQueueJoined", "MatchmakingJoined", "MatchmakingCanceled"};
        return rankedGames() > before || notices.contains(Translate("Notifications/GameStarted")) ||
               std::ranges::any_of(answers, [&](const char* answer) {
                   return robot_.Sees(Translate(QString("Notifications/") + answer));
               });
    };
    // A refusal or an unreachable platform ends the wait as well, but doesn't reach the goal, so
    // Until asks once more.
    const auto isAnswered = [&] {
        return isHeard() || robot_.Sees(Translate("RankedGames/NotChanged")) ||
               robot_.Sees(Translate("Account/Unreachable"));
    };
    bool isIdle = false;
    const auto ask = [&] {
        GoTo("Menuplay");
        Follow({"RankedGame"});
        // The dialog opens when the platform has told what is wished for by now.
        robot_.WaitFor([&] { return robot_.Sees("WaitForGames") || isAnswered(); }, SecondsUntilLineIsBack);
        if (!robot_.Sees("WaitForGames")) return;
        const Counter& count = *robot_.Behind().Menu.Lobbies.Ranked.Games();
        while (count.Value() != games) robot_.Click(count.Value() < games ? "MoreGames" : "FewerGames");
        if (robot_.Find("FastGame").property("checked").toBool() != isFast) robot_.Click("FastGame");
        const bool hasWish = games > 0 || isFast;
        // There is nothing to send when the button is disabled. With 0 games and no fast one, that
        // reaches the goal; with a wish, it is a DeadEnd.
        isIdle = !robot_.Find("WaitForGames").isEnabled();
        if (isIdle && hasWish) throw DeadEnd("The dialog has forgotten what is wished for");
        if (isIdle) return Follow({"CancelRankedGames"});
        noticesBefore = notices_.size();
        robot_.Click("WaitForGames");
        if (!robot_.WaitFor(isAnswered, 100)) throw DeadEnd("Nobody says whether the wish for games was heard");
    };
    Until(
        "the platform has heard a wish for games", [&] { return isIdle || isHeard(); }, ask);
}

QJsonValue Guest::SeeAwaitedGames() {
    GoTo("Menuplay");
    Follow({"RankedGame"});
    if (!robot_.WaitFor([&] { return robot_.Sees("WaitForGames"); }, 5)) return {};
    RankedGamesManager& wishes = robot_.Behind().Menu.Lobbies.Ranked;
    const QJsonObject seen{{"games", wishes.Games()->Value()}, {"fast", wishes.WantsFastGame()}};
    Follow({"CancelRankedGames"});
    return seen;
}

// Tournaments

void Guest::OpenTournament() {
    const auto isOpen = [&] { return TextOf("Commit") == "Start the tournament"; };
    Until("a tournament of one's own", isOpen, [&] {
        GoTo("Menuplay");
        Follow({"Tournament", "OpenToAll"});
        // Two are enough.
        if (robot_.Sees("Fewest")) robot_.Click(*PartOf(robot_.Find("Fewest"), "minus"));
        Follow({"Commit"});
    });
}

void Guest::JoinTournament(const QString& id) {
    const auto isIn = [&] { return TextOf("WayOut") == "Leave"; };
    Until("a place in the tournament", isIn, [&] {
        GoTo("Menurunning");
        Follow({"Tournaments", "Game" + id, "Commit"});
    });
}

void Guest::StartTournament(const QString& id) {
    const auto hasBegun = [&] {
        return robot_.Sees("Game" + id) && TextsIn(robot_.Find("Game" + id)).contains("Running");
    };
    Until("the tournament begins", hasBegun, [&] {
        GoTo("Menurunning");
        // Who has joined is told to whoever comes anew.
        Follow({"Tournaments", "Refresh"});
        // After a lost answer the tournament may be running already, and then a look at the list
        // is enough.
        if (!hasBegun()) Follow({"Game" + id, "Commit"});
    });
}

void Guest::GiveUp(const QString& game, const QString& tab) {
    const auto findButton = [&]() -> const QQuickItem* {
        const QQuickItem* button = robot_.Sees("Game" + game) ? PartOf(robot_.Find("Game" + game), "GiveUp") : nullptr;
        return button && button->isVisible() ? button : nullptr;
    };
    // What nobody has begun to play disappears.
    bool hasAsked = false;
    // Without hasAsked, a button that isn't seen yet would pass for a game that is gone. If there
    // is still no button after the refresh, one round is enough.
    Until(
        "a game given up", [&] { return hasAsked && !findButton(); },
        [&] {
            GoTo("Menurunning");
            Follow({tab, "Refresh"});
            if (robot_.WaitFor([&] { return findButton() != nullptr; }, 3)) robot_.Click(*findButton());
            Follow({"Yes"});
            hasAsked = true;
        });
}

QJsonValue Guest::SeeTournament(const QString& id, int rounds) {
    GoTo("Menurunning");
    Follow({"Tournaments", "Refresh", "Game" + id});
    robot_.Wait(2);
    QJsonArray seen;
    for (int round = 0; round < rounds; round++) {
        QStringList matches;
        for (int i = 0; robot_.Sees(QString("Match%1-%2").arg(round).arg(i)); i++) {
            QStringList names = TextsIn(robot_.Find(QString("Match%1-%2").arg(round).arg(i)));
            // A player without an opponent stands alone, so the match is just that name. Names are
            // sorted before they are joined, so B against A reads "A and B", whoever stands first
            // on the screen.
            names.removeAll("No opponent");
            names.sort();
            matches << names.join(" and ");
        }
        matches.sort();
        seen << QJsonArray::fromStringList(matches);
    }
    // The answer has one array for each round, and after them the winner as a plain string once
    // there is one.
    if (robot_.Sees("Winner")) seen << TextsIn(*robot_.Find("Winner").parentItem()).last();
    return seen;
}

QJsonValue Guest::SeeRatings(const QStringList& people) {
    OpenProfile("Ranking");
    robot_.Wait(2);
    QJsonArray seen;
    for (const QString& person : people)
        if (robot_.Sees("Ranked" + person)) seen << QJsonArray::fromStringList(TextsIn(robot_.Find("Ranked" + person)));
    return seen;
}

QJsonValue Guest::SeeNotices() {
    // One after the other has its time.
    robot_.Wait(SecondsOfNotices);
    // The list is emptied, so the next call tells only what has come since.
    return QJsonArray::fromStringList(std::exchange(notices_, {}));
}

QJsonValue Guest::SeeBadges() {
    GoTo("Menuplay");
    robot_.Wait(1);
    QJsonObject seen;
    // Entries without a count are left out, so an empty object means that no badge is shown.
    for (const MenuEntry& entry : robot_.Behind().Menu.Screen.Entries())
        if (entry.Count > 0) seen[entry.Text] = entry.Count;
    return seen;
}

}  // namespace ulvar
