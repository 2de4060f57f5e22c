/*
 * Runs a platform in this process, starts several copies of the program as its guests, and checks
 * that what each of them sees agrees with what the platform knows. Orders wait in a guest's queue,
 * go out when the guest asks for work, and leave the queue with its answer, which is kept in Seen.
 * DoAll and Expect give orders and then wait in Await, whose event loop gives the platform, the
 * guests' output and the timers their turn. DoAll puts a storm around its orders, while Expect
 * begins none. What goes wrong is thrown as a DeadEnd.
 */
#include "tests/robot/Meeting.h"

#include "client/commands/push/PushedNews.h"
#include "client/core/Texts.h"
#include "client/menu/lobby/LobbyGameSettings.h"
#include "tests/robot/Rival.h"

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <iostream>

namespace ulvar {

namespace {

/// Of anything that somebody is told. Busy machines are slow.
constexpr int MostSeconds = 180;
constexpr int MillisecondsBetweenKills = 6000;
/// News may still be on their way. A line that was refused a few times comes back after a minute, and a look takes a
/// second or two.
constexpr int MostLooks = 60;
/// They come to turns that can be planned.
constexpr int MessagesOfGame = 48;
/// Nobody plays for longer without a word.
constexpr int MessagesAtATime = 12;

const QStringList Names{"Ada", "Bo", "Cleo", "Dag", "Eli", "Finn", "Gus", "Hana"};

QString ToText(const Guid& id) { return QString::fromStdString(id.ToString()); }

// A QJsonDocument holds only an array or an object, so the value is wrapped: the text x is written
// as ["x"].
std::string ToLine(const QJsonValue& value) {
    return QJsonDocument(QJsonArray{value}).toJson(QJsonDocument::Compact).toStdString();
}

// The highest number wins, and of equals the first is taken. The result must be set and not empty,
// so this is for matches that have ended.
Guid WinnerOf(const Match& match) {
    return std::ranges::max(*match.MatchResult, {}, &std::pair<Guid, int>::second).first;
}

}  // namespace

// Whoever comes

Meeting::Meeting(const Wishes& wishes)
    : platform_(static_cast<quint16>(wishes.Port)),
      luck_(wishes.Seed),
      storm_(platform_, wishes.Seed),
      hasStorms_(wishes.HasCuts) {
    platform_.Seed(wishes.Seed);
    // Their time passes faster.
    platform_.MillisecondsBetweenPings = 500;
    // Each person's seed follows from that of the meeting: with 10 they get 10, 11, 12 and so on.
    for (int i = 0; i < wishes.People; i++)
        Come(i, wishes.Arguments + QStringList{"--seed", QString::number(wishes.Seed + i)});
    // The constructor returns when all have signed in, so any part can begin at once. If there are
    // storms, the first one comes already here.
    DoAll(&Meeting::SignIn);
}

Meeting::~Meeting() {
    // All are told to end before the first is waited for in ~Guest, so they leave side by side and
    // not one after another.
    for (const auto& guest : guests_) guest->Program.closeWriteChannel();
    QCoreApplication::processEvents();
}

Meeting::Guest::~Guest() {
    Program.closeWriteChannel();
    // The closed input says that no more orders come. Who is still there after three seconds is
    // killed and waited for, since a QProcess shouldn't be destroyed while its program runs.
    if (Program.waitForFinished(3000)) return;
    Program.kill();
    Program.waitForFinished();
}

void Meeting::Come(int number, const QStringList& arguments) {
    // People are counted from 0. The first eight have plain names, and after them the number is
    // added: person 8 is "Ada8", so nobody shares an account or a home folder.
    const QString name = Names.value(number % Names.size()) + (number < Names.size() ? "" : QString::number(number));
    // These are the address and the name that SignIn tells the guest to use, so both places have
    // to change together.
    const Account* account = platform_.People.Register(name + "@example.org", name, name.toStdString());
    // Hear is connected with a reference to this guest, and everybody_ keeps a pointer. Both stay
    // good while guests_ grows, because the vector moves only the unique_ptr and not the guest.
    Guest& guest = *guests_.emplace_back(std::make_unique<Guest>());
    everybody_.push_back(&guest);
    guest.Id = account->Profile.HalvexId;
    guest.Name = name;
    // Errors go straight to our own error output. The standard output is kept apart, as it carries
    // the answers that Hear reads.
    guest.Program.setProcessChannelMode(QProcess::ForwardedErrorChannel);
    QObject::connect(&guest.Program, &QProcess::readyReadStandardOutput, &platform_, [this, &guest] { Hear(guest); });
    // The home folder goes by the name, so a program that is killed and started again with the
    // same arguments finds what it had saved.
    guest.Arguments =
        arguments +
        QStringList{"--guest", QUrl(platform_.Url()).authority(), "--name", name, "--home", homes_.filePath(name)};
    // People 2, 5, 8 and so on have a phone. Among the first eight they are Cleo and Finn.
    if (number % 3 == 2) guest.Arguments << "--mobile";
    Start(guest);
}

void Meeting::Start(Guest& guest) { guest.Program.start(QCoreApplication::applicationFilePath(), guest.Arguments); }

QStringList Meeting::SignIn(const Guest& guest) { return {"sign in", guest.Name + "@example.org", guest.Name}; }

void Meeting::KillSomebody() {
    Guest& guest = *everybody_[luck_() % everybody_.size()];
    // Who has nothing to do is spared, so a kill hits a program that still owes an answer.
    if (guest.Orders.empty()) return;
    guest.Program.kill();
    guest.Program.waitForFinished();
    // Where there is no safe place for secrets, nobody stays signed in.
    guest.Orders.push_front(SignIn(guest));
    // The new program has heard nothing yet. With this cleared it is sent the sign-in and after
    // that, from its beginning, the order that was cut off, which is still in the queue.
    guest.HasHeard = false;
    Start(guest);
}

// Speaks with a guest line by line. An empty line asks for work and gets the front order as a JSON
// array, or an empty line if there is nothing new. A JSON object answers that order. Anything else
// is talk and is printed under the guest's name.
void Meeting::Hear(Guest& guest) {
    while (guest.Program.canReadLine()) {
        const QByteArray line = guest.Program.readLine();
        if (line == "\n") {
            // An order stays in the queue until it is answered, so HasHeard keeps it from being
            // sent twice when the guest asks again meanwhile. With an empty queue the && stops
            // before the exchange, and the flag stays free for the next order.
            const bool isTold = !guest.Orders.empty() && !std::exchange(guest.HasHeard, true);
            const QJsonArray order = isTold ? QJsonArray::fromStringList(guest.Orders.front()) : QJsonArray();
            guest.Program.write((isTold ? QJsonDocument(order).toJson(QJsonDocument::Compact) : "") + '\n');
            continue;
        }
        const QJsonObject answer = QJsonDocument::fromJson(line).object();
        // Text that is no JSON gives an empty object too, so an answer needs at least one key to
        // be known as one.
        if (answer.isEmpty()) {
            std::cout << guest.Name.toStdString() << ": " << line.toStdString() << std::flush;
            continue;
        }
        guest.Seen = answer["seen"];
        guest.Orders.pop_front();
        guest.HasHeard = false;
    }
}

std::string Meeting::HowHasGone(const Guest& guest) {
    QString words = guest.Name + " has gone";
    if (guest.Program.exitStatus() == QProcess::CrashExit)
        words += QString(", by signal %1").arg(guest.Program.exitCode());
    if (!guest.Orders.empty()) words += ", and was told to " + guest.Orders.front().join(' ');
    return words.toStdString();
}

// Returns when the platform is quiet and no guest has an order left. A program that isn't running
// counts as a failure, even if it had nothing to do. KillSomebody starts its victim again before
// it returns, so that one isn't taken for gone.
void Meeting::Await() {
    QElapsedTimer time;
    time.start();
    for (;;) {
        bool isAnybodyBusy = !platform_.IsQuiet();
        for (const auto& guest : guests_) {
            if (guest->Program.state() == QProcess::NotRunning) throw DeadEnd(HowHasGone(*guest));
            // The clock runs from the beginning of the wait and not from each order, so several
            // orders of one guest share the 180 seconds.
            if (!guest->Orders.empty() && time.elapsed() > MostSeconds * 1000)
                throw DeadEnd("Nothing is heard of " + guest->Name.toStdString());
            isAnybodyBusy |= !guest->Orders.empty();
        }
        if (!isAnybodyBusy) return;
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents, 100);
    }
}

// Gives each guest what the function returns for them, where an empty list means nothing to do,
// and comes back when all have answered. The storm ends only after Await, so it covers the whole
// time in which the orders are carried out.
void Meeting::DoAll(const std::function<QStringList(Guest&)>& order) {
    if (hasStorms_) storm_.Begin();
    for (const auto& guest : guests_) {
        const QStringList told = order(*guest);
        if (!told.isEmpty()) Tell(*guest, told);
    }
    Await();
    if (hasStorms_) storm_.End();
}

// Asks until what each guest sees equals what is expected, as news may come late. The expected
// value is worked out anew after each look, because the platform may have changed and because
// EndOf makes it depend on what was seen. Who has agreed once isn't asked again.
void Meeting::Expect(const std::vector<Guest*>& guests, const QStringList& order,
                     const std::function<QJsonValue(const Guest&)>& expected) {
    std::vector<Guest*> left = guests;
    for (int looks = 0; !left.empty(); looks++) {
        for (Guest* guest : left) Tell(*guest, order);
        Await();
        if (looks == MostLooks) {
            Guest& guest = *left.front();
            // Whoever stops keeps a picture.
            Tell(guest, {"stop"});
            // Await would throw as soon as the program has gone, and here its going is what is
            // waited for.
            while (guest.Program.state() != QProcess::NotRunning)
                QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents, 100);
            throw DeadEnd(guest.Name.toStdString() + " was told to " + order[0].toStdString() + " and sees\n" +
                          ToLine(guest.Seen) + "\nwhile the platform knows\n" + ToLine(expected(guest)));
        }
        std::erase_if(left, [&](const Guest* guest) { return guest->Seen == expected(*guest); });
    }
}

// Lobbies

std::vector<Meeting::Table> Meeting::Tables() {
    // Nobody sits alone.
    const std::size_t count = (everybody_.size() + 3) / 4;
    std::vector<Table> tables;
    for (std::size_t i = 0; i < everybody_.size(); i++) {
        Guest* guest = everybody_[i];
        // Whole-number division spreads the people evenly. Five of them need (5 + 3) / 4 = 2
        // tables, and i * 2 / 5 gives 0, 0, 0, 1, 1, so three sit at the first and two at the
        // second. A table is begun when the number first reaches the count of those already there.
        if (i * count / everybody_.size() == tables.size()) tables.push_back({guest->Name + "s table", {}});
        tables.back().People.push_back(guest);
    }
    return tables;
}

// The first person at a table is its host. The list holds only compact lobbies, so the one found
// is asked for again by its id to get seats, chat and settings. If the host has several, the first
// is taken.
Lobby Meeting::Find(const Table& table) {
    const Guid host = table.People[0]->Id;
    const auto own = platform_.Ask(host, LobbyCalls::MyLobbys);
    for (const CompactLobby& lobby : *own.Lobbys)
        if (lobby.Host == host) return platform_.Ask(host, LobbyCalls::Lobby, GuidSignal(lobby.Id)).Lobby.value();
    throw DeadEnd(table.Name.toStdString() + " is not there");
}

void Meeting::CloseAllButOne(const Table& table) {
    const Guid& host = table.People[0]->Id;
    // Keeps the one that Find picks, so later calls of Find mean the same lobby.
    const Guid kept = Find(table).Id;
    const auto own = platform_.Ask(host, LobbyCalls::MyLobbys);
    for (const CompactLobby& lobby : *own.Lobbys)
        if (lobby.Host == host && lobby.Id != kept) platform_.Ask(host, LobbyCalls::CloseLobby, GuidSignal(lobby.Id));
}

void Meeting::CompareLobby(const Table& table) {
    Expect(table.People, {"see lobby"}, [&](const Guest& guest) {
        const Lobby lobby = Find(table);
        QJsonArray seats;
        for (std::size_t i = 0; i < lobby.Slots->size(); i++) {
            const Guid sitter = lobby.Slots->at(i);
            // Gives texts such as "Free seat" or "Cleo, reserved", which have to equal the guest's
            // letter by letter.
            seats << (sitter.IsEmpty() ? "Free seat" : NameOf(sitter)) + (lobby.Reservation->at(i) ? ", reserved" : "");
        }
        QJsonObject settings;
        for (const SettingRow& row :
             LobbyGameSettings::RowsOf(dynamic_cast<const UlvarAdditionalData&>(*lobby.GameSettings)))
            settings[row.Name] = row.Value;
        return QJsonObject{
            {"seats", seats}, {"chat", EndOf(*lobby.ChatThread, guest.Seen["chat"])}, {"settings", settings}};
    });
}

QJsonArray Meeting::EndOf(const ChatThread& chat, const QJsonValue& seen) {
    // Builds the expected end of a chat from the back, as long as what the guest shows but at
    // least three lines. An empty text stands for a message that wasn't sent: it is copied and
    // uses up no line of the platform. If "a", "", "b" are shown and the platform has "x", "a",
    // "b", the result is "a", "", "b", which agrees.
    const QJsonArray shown = seen.toArray();
    auto line = chat.ChatMessages.rbegin();
    QJsonArray end;
    // Three are there at least. Those that were not sent stand among the others.
    for (qsizetype i = 1; i <= std::max<qsizetype>(shown.size(), 3); i++) {
        if (i <= shown.size() && shown.at(shown.size() - i) == "") {
            end.prepend("");
        } else if (line != chat.ChatMessages.rend()) {
            end.prepend(QString::fromStdString(*line++->Message));
        }
    }
    return end;
}

void Meeting::PlayInLobbies() {
    const std::vector<Table> tables = Tables();
    // The seat is a place in the table's list of people, not in the lobby. Tables with fewer
    // people are passed over, and whoever isn't meant gets an empty order, so DoAll leaves them
    // alone.
    const auto doAt = [&](std::size_t seat, const std::function<QStringList(const Table&)>& order) {
        DoAll([&](Guest& guest) {
            for (const Table& table : tables)
                if (seat < table.People.size() && table.People[seat] == &guest) return order(table);
            return QStringList();
        });
    };
    // What a bad line keeps from the platform has to be done again.
    const auto doUntil = [&](const std::function<bool(const Table&)>& isDone,
                             const std::function<QStringList(const Table&)>& order) {
        // The platform is looked at before each try, so a table where it has worked isn't told
        // again while others still try.
        for (int tries = 0; !std::ranges::all_of(tables, isDone); tries++) {
            if (tries == MostLooks) throw DeadEnd("The platform doesn't hear of it");
            doAt(0, [&](const Table& table) { return isDone(table) ? QStringList() : order(table); });
        }
    };
    doAt(0, [](const Table& table) { return QStringList{"host", table.Name}; });
    for (const Table& table : tables) CloseAllButOne(table);
    doAt(0, [](const Table& table) { return QStringList{"enter", table.Name}; });
    doAt(1, [](const Table& table) { return QStringList{"find", table.Name}; });
    // A table with too few people counts as done. The || then stops before People[2] or People[3]
    // is read, and no order is made for somebody who isn't there.
    const auto isMissing = [](const Table& table, std::size_t seat) { return seat >= table.People.size(); };
    doUntil(
        [&](const Table& table) { return isMissing(table, 2) || Contains(*Find(table).Slots, table.People[2]->Id); },
        [](const Table& table) {
            return QStringList{"reserve", "3", ToText(table.People[2]->Id), table.People[2]->Name};
        });
    doUntil(
        [&](const Table& table) { return isMissing(table, 3) || Contains(*Find(table).Invites, table.People[3]->Id); },
        [](const Table& table) {
            return QStringList{"invite", ToText(table.People[3]->Id), table.People[3]->Name};
        });
    for (const std::size_t seat : {3, 2})
        doAt(seat, [](const Table& table) { return QStringList{"enter", table.Name}; });
    for (const Table& table : tables) CompareLobby(table);

    for (int round = 0; round < 3; round++) {
        DoAll([&](const Guest& guest) {
            // On average one in four changes a setting and the others say something. The numbers
            // are drawn in the order of the guests, not in that of their answers.
            const int choice = static_cast<int>(luck_() % 4);
            if (choice == 0) return QStringList{"set", luck_() % 2 ? "PassingPlayerOrder" : "LastPlayerRotatesTiles"};
            return QStringList{"say", QString("Round %1, says %2").arg(round).arg(guest.Name)};
        });
        for (const Table& table : tables) CompareLobby(table);
    }

    // Whoever comes back first has the first free seat.
    for (const std::size_t seat : {1, 3}) doAt(seat, [](const Table&) { return QStringList{"stand up"}; });
    // At a table of four two have just stood up, so two seats must hold the empty id. This has to
    // be asked before they come back and fill them.
    for (const Table& table : tables)
        if (std::ranges::count(*Find(table).Slots, Guid()) < 2) throw DeadEnd("Somebody still has a seat");
    for (const std::size_t seat : {3, 1})
        doAt(seat, [](const Table& table) { return QStringList{"find", table.Name}; });
    for (const Table& table : tables) CompareLobby(table);

    QStringList names;
    for (const Table& table : tables) names << table.Name;
    // JSON arrays are compared place by place, so the order of the names matters as much as the
    // names.
    names.sort();
    Expect(everybody_, {"see lobbies"}, [&](const Guest&) { return QJsonArray::fromStringList(names); });
    DoAll([&](const Guest& guest) {
        for (const Table& table : tables)
            if (std::ranges::find(table.People, &guest) != table.People.end()) return QStringList{"enter", table.Name};
        return QStringList();
    });
    for (const Table& table : tables) CompareLobby(table);
    doAt(0, [](const Table&) { return QStringList{"start game"}; });
}

void Meeting::TalkToAll() {
    for (int line = 1; line <= 2; line++)
        DoAll([&](const Guest& guest) {
            return QStringList{"say to all", QString("Line %1 of %2").arg(line).arg(guest.Name)};
        });
    // Here the chat is the whole of Seen, while in CompareLobby it is one field among others.
    Expect(everybody_, {"see global chat"}, [&](const Guest& guest) {
        return EndOf(*platform_.Ask(guest.Id, LobbyCalls::GlobalChat).ChatThread, guest.Seen);
    });
}

// Games against whoever is found

std::map<Meeting::Guest*, Guid> Meeting::Duels() {
    // Finds the running ranked games between two of our guests and enters both under the same id.
    // Nobody is entered twice: once somebody has a duel, the search finds no partner for their
    // other games. Games that have ended are left out, so an empty map means that all duels are
    // over.
    std::map<Guest*, Guid> duels;
    for (Guest* one : everybody_)
        for (const Guid& id : platform_.Games.GamesOf(one->Id)) {
            const Game& game = platform_.Games.Find(id).State();
            const auto other = std::ranges::find_if(everybody_, [&](Guest* guest) {
                return guest != one && !duels.contains(one) && !duels.contains(guest) && game.Players.Find(guest->Id);
            });
            const MetaGameInfos& infos = game.MetaGameInfos;
            if (infos.GameType != GameType::Ranked || infos.GameEnded || other == everybody_.end()) continue;
            duels[one] = duels[*other] = id;
        }
    return duels;
}

void Meeting::CompareGames(const std::map<Guest*, Guid>& games) {
    for (const auto& [guest, id] : games)
        Expect({guest}, {"see game", ToText(id)},
               [&](const Guest&) { return SummaryOf(platform_.Games.Find(id).State()); });
}

void Meeting::CompareBadges() {
    // They have no friends here, who could write or ask for something.
    Expect(everybody_, {"see badges"}, [&](const Guest& guest) {
        const auto games = platform_.Ask(guest.Id, GameCalls::MyGamesCompact).RunningGames;
        const auto awaited = std::ranges::count_if(
            *games, [&](const CompactGame& game) { return Contains(*game.CurrentPlayers, guest.Id); });
        const int invitations = platform_.Ask(guest.Id, LobbyCalls::LobbysInfo).MyInvitesCount;
        // A count of zero gets no entry at all. An entry with 0 would make the objects unequal.
        QJsonObject waiting;
        if (awaited > 0) waiting[Translate("Menu/Running games")] = static_cast<int>(awaited);
        if (invitations > 0) waiting[Translate("Menu/Lobbies")] = invitations;
        return waiting;
    });
}

void Meeting::CompareRatings() {
    // The ids go out in the order of everybody_, and the expected rows below are built in that
    // same order, so the answers can be compared place by place.
    QStringList order{"see ratings"};
    for (const Guest* guest : everybody_) order << ToText(guest->Id);
    Expect(everybody_, order, [&](const Guest& reader) {
        const auto ranking = platform_.Ask(reader.Id, GameCalls::Ranking, GuidSignal(reader.Id)).RankingInfo.value();
        QJsonArray rows;
        for (const Guest* guest : everybody_) {
            const auto row = std::ranges::find(*ranking.Top10, guest->Id, &RankingEntry::AccountId);
            rows << QJsonArray{QString::number(row->Rank), QString::fromStdString(*row->DisplayName),
                               QString::number(row->EloScore)};
        }
        return rows;
    });
}

void Meeting::CheckNotices() {
    DoAll([](const Guest&) { return QStringList{"see notices"}; });
    for (const Guest* guest : everybody_) {
        const QString start = Translate("Notifications/GameStarted");
        const QString result = Translate("Notifications/NotificationRanking");
        const std::vector<Guid> games = platform_.Games.GamesOf(guest->Id);
        // Holds each text as often as it may be read, and each one read is crossed out. With two
        // games, one of them ended, that is two starts and one result, so a third start stops the
        // run. A notice that is missing doesn't.
        QStringList mayRead(std::ssize(games), start);
        for (const Guid& id : games)
            if (platform_.Games.Find(id).State().MetaGameInfos.GameEnded) mayRead << result;
        for (const QJsonValue& notice : guest->Seen.toArray()) {
            const QString text = notice.toString();
            const bool isOfGame = text == start || text == result || text.contains("game with ");
            if (isOfGame && !mayRead.removeOne(text))
                throw DeadEnd((guest->Name + " reads what is not so, or twice: " + text).toStdString());
        }
    }
}

std::map<Meeting::Guest*, Guid> Meeting::FindOpponents() {
    DoAll([](const Guest&) { return QStringList{"wait for games", "0", "fast"}; });
    const std::map<Guest*, Guid> duels = Duels();
    if (duels.empty()) throw DeadEnd("Nobody has found an opponent");
    return duels;
}

void Meeting::PlayOn(const std::map<Guest*, Guid>& duels, int messages) {
    DoAll([&](Guest& guest) {
        const auto duel = duels.find(&guest);
        return duel == duels.end() ? QStringList()
                                   : QStringList{"play", ToText(duel->second), QString::number(messages)};
    });
}

void Meeting::PlayToTheEnd() {
    const std::map<Guest*, Guid> duels = FindOpponents();
    // Duels() is asked anew before each round, so this ends when the last game does. The number
    // goes up by 12 each time: 12, 24, 36 and so on.
    for (int messages = MessagesAtATime; !Duels().empty(); messages += MessagesAtATime) PlayOn(duels, messages);
}

void Meeting::PlayFastGames() {
    const std::map<Guest*, Guid> duels = FindOpponents();

    QTimer kills;
    // On a busy machine nobody would come back before the next one goes, so this has an end, as storms have.
    std::size_t left = everybody_.size();
    // Each tick counts, even one that finds nobody to kill. With eight people there are at most
    // eight ticks in 48 seconds. They come only while events are processed, which is mostly in
    // Await.
    QObject::connect(&kills, &QTimer::timeout, &platform_, [&] {
        KillSomebody();
        if (--left == 0) kills.stop();
    });
    if (hasStorms_) kills.start(MillisecondsBetweenKills);
    for (int messages = MessagesAtATime; messages <= MessagesOfGame; messages += MessagesAtATime)
        PlayOn(duels, messages);
    // Nobody is killed from here on, so the comparisons below meet programs that keep running.
    kills.stop();
    CompareGames(duels);
    DoAll([&](Guest& guest) {
        const auto duel = duels.find(&guest);
        return duel == duels.end() ? QStringList() : QStringList{"say in game", ToText(duel->second), guest.Name};
    });
    for (const auto& [guest, id] : duels)
        Expect({guest}, {"see game chat", ToText(id)}, [&](const Guest&) {
            QJsonArray lines;
            const auto chat = platform_.Ask(guest->Id, GameCalls::RequestChatThreadForGame, GuidSignal(id)).ChatThread;
            for (const ChatThreadMessage& line : chat->ChatMessages) lines << QString::fromStdString(*line.Message);
            return lines;
        });
    CompareBadges();

    for (int tries = 0; !Duels().empty(); tries++) {
        if (tries == MostLooks) throw DeadEnd("Nobody gets out of a game");
        std::map<Guid, Guest*> losers;
        // Both players of a game are in Duels(), and the second overwrites the first, so just one
        // of them is told to give up. If the platform doesn't hear of it, the game is still there
        // at the next try.
        for (const auto& [guest, id] : Duels()) losers[id] = guest;
        DoAll([&](Guest& guest) {
            const auto game = std::ranges::find(losers, &guest, &std::pair<const Guid, Guest*>::second);
            return game == losers.end() ? QStringList() : QStringList{"give up", ToText(game->first), "Ranked"};
        });
    }
    CheckNotices();
    CompareBadges();
    CompareRatings();
}

void Meeting::WaitForRankedGames() {
    const auto compare = [&] {
        // Checks that guests and platform agree, not that the number asked for has arrived. No
        // request on the platform counts as 0 games.
        Expect(everybody_, {"see awaited games"}, [&](const Guest& guest) {
            const auto wishes = platform_.Ask(guest.Id, MatchMakingCalls::MatchMakingRequestInfo);
            const auto& ranked = wishes.MatchMakingQueueRequest;
            return QJsonObject{{"games", ranked ? static_cast<int>(ranked->RequestedGamesCount) : 0},
                               {"fast", wishes.FastQueueMatchMakingRequest.has_value()}};
        });
    };
    DoAll([&](const Guest&) { return QStringList{"wait for games", QString::number(1 + luck_() % 5)}; });
    compare();
    DoAll([](const Guest&) { return QStringList{"wait for games", "0"}; });
    compare();
}

// Tournaments

KoTournament Meeting::FindTournament() {
    return platform_.Ask(everybody_[0]->Id, TournamentCalls::AvailableKoTournaments).PublicTournaments->at(0);
}

void Meeting::PlayTournament() {
    // The first person opens and starts the tournament, the others join. Opening and starting go
    // through Tell, so no storm is begun for them. The id can be read only after the wait, when
    // the tournament is there.
    Tell(*everybody_[0], {"open tournament"});
    Await();
    const QString id = ToText(FindTournament().Id);
    DoAll([&](const Guest& guest) {
        return &guest == everybody_[0] ? QStringList() : QStringList{"join tournament", id};
    });
    Tell(*everybody_[0], {"start tournament", id});
    Await();

    // Each pass compares all rounds so far and then lets one player of each open match give up. If
    // four people make two matches and a final, that takes three passes when no call is lost: the
    // first round, the final, and the end with the winner's name after the rounds.
    for (;;) {
        const KoTournament tournament = FindTournament();
        const auto rounds = static_cast<int>(tournament.Rounds.size());
        const bool isOver = tournament.CompetitionState == CompetitionState::Ended;
        QJsonArray expected;
        for (const Round& round : tournament.Rounds) expected << NamesIn(round);
        if (isOver) expected << NameOf(WinnerOf(tournament.Rounds.back().Matches.at(0)));
        Expect(everybody_, {"see tournament", id, QString::number(rounds)}, [&](const Guest&) { return expected; });
        if (isOver) break;

        std::map<Guid, QString> losers;
        for (const Match& match : tournament.Rounds.back().Matches) {
            // An ended match has its loser already. One that is still open after a lost call gets
            // a new draw, and this time the other player may be the one to give up.
            if (match.MatchState == MatchState::Ended) continue;
            losers[match.Participants.at(luck_() % match.Participants.size()).Id] = ToText(match.Id);
        }
        DoAll([&](const Guest& guest) {
            return losers.contains(guest.Id) ? QStringList{"give up", losers[guest.Id]} : QStringList();
        });
    }
    CheckNotices();
    CompareBadges();
    CompareRatings();
}

QString Meeting::NameOf(const Guid& id) {
    return QString::fromStdString(platform_.People.Find(id)->Profile.DisplayName.value());
}

// Sorted twice, within a match and among the matches, so the order on the platform doesn't matter:
// Dag against Ada and Cleo against Bo become "Ada and Dag", "Bo and Cleo".
QJsonArray Meeting::NamesIn(const Round& round) {
    QStringList matches;
    for (const Match& match : round.Matches) {
        QStringList names;
        for (const Participant& player : match.Participants) names << NameOf(player.Id);
        names.sort();
        matches << names.join(" and ");
    }
    matches.sort();
    return QJsonArray::fromStringList(matches);
}

}  // namespace ulvar
