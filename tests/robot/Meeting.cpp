#include "tests/robot/Meeting.h"

#include "client/menu/lobby/LobbyGameSettings.h"
#include "tests/robot/Robot.h"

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
constexpr int MillisecondsBetweenCuts = 1000;
/// News may still be on their way.
constexpr int MostLooks = 6;

const QStringList Names{"Ada", "Bo", "Cleo", "Dag", "Eli", "Finn", "Gus", "Hana"};

QString ToText(const Guid& id) { return QString::fromStdString(id.ToString()); }

std::string ToLine(const QJsonValue& value) {
    return QJsonDocument(QJsonArray{value}).toJson(QJsonDocument::Compact).toStdString();
}

Guid WinnerOf(const Match& match) {
    return std::ranges::max(*match.MatchResult, {}, &std::pair<Guid, int>::second).first;
}

}  // namespace

// Whoever comes

Meeting::Meeting(const Wishes& wishes)
    : platform_(static_cast<quint16>(wishes.Port)), hasCuts_(wishes.HasCuts), luck_(wishes.Seed) {
    // Their time passes faster.
    platform_.MillisecondsBetweenPings = 500;
    QObject::connect(&cuts_, &QTimer::timeout, &platform_, [this] { CutSomebody(); });
    for (int i = 0; i < wishes.People; i++) Come(i, wishes.Arguments);
    DoAll([](const Guest& guest) { return QStringList{"sign in", guest.Name + "@example.org", guest.Name}; });
}

Meeting::~Meeting() {
    for (const auto& guest : guests_) guest->Program.closeWriteChannel();
    QCoreApplication::processEvents();
}

Meeting::Guest::~Guest() {
    Program.closeWriteChannel();
    if (Program.waitForFinished(3000)) return;
    Program.kill();
    Program.waitForFinished();
}

void Meeting::Come(int number, const QStringList& arguments) {
    const QString name = Names.value(number % Names.size()) + (number < Names.size() ? "" : QString::number(number));
    const Account* account = platform_.People.Register(name + "@example.org", name, name.toStdString());
    Guest& guest = *guests_.emplace_back(std::make_unique<Guest>());
    everybody_.push_back(&guest);
    guest.Id = account->Profile.HalvexId;
    guest.Name = name;
    guest.Program.setProcessChannelMode(QProcess::ForwardedErrorChannel);
    QObject::connect(&guest.Program, &QProcess::readyReadStandardOutput, &platform_, [this, &guest] { Hear(guest); });
    guest.Program.start(QCoreApplication::applicationFilePath(),
                        arguments + QStringList{"--guest", QUrl(platform_.Url()).authority(), "--name", name});
}

void Meeting::Tell(Guest& guest, const QStringList& order) {
    guest.IsBusy = true;
    guest.Order = QJsonDocument(QJsonArray::fromStringList(order)).toJson(QJsonDocument::Compact);
}

void Meeting::Hear(Guest& guest) {
    while (guest.Program.canReadLine()) {
        const QByteArray line = guest.Program.readLine();
        if (line == "\n") {
            guest.Program.write(std::exchange(guest.Order, {}) + '\n');
            continue;
        }
        const QJsonObject answer = QJsonDocument::fromJson(line).object();
        if (answer.isEmpty()) {
            std::cout << guest.Name.toStdString() << ": " << line.toStdString() << std::flush;
            continue;
        }
        guest.Seen = answer["seen"];
        guest.IsBusy = false;
    }
}

void Meeting::Await() {
    QElapsedTimer time;
    time.start();
    for (;;) {
        bool isAnybodyBusy = false;
        for (const auto& guest : guests_) {
            if (guest->Program.state() == QProcess::NotRunning) throw DeadEnd(guest->Name.toStdString() + " has gone");
            if (guest->IsBusy && time.elapsed() > MostSeconds * 1000)
                throw DeadEnd("Nothing is heard of " + guest->Name.toStdString());
            isAnybodyBusy |= guest->IsBusy;
        }
        if (!isAnybodyBusy) return;
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents, 100);
    }
}

void Meeting::DoAll(const std::function<QStringList(Guest&)>& order) {
    if (hasCuts_) cuts_.start(MillisecondsBetweenCuts);
    for (const auto& guest : guests_) {
        const QStringList told = order(*guest);
        if (!told.isEmpty()) Tell(*guest, told);
    }
    Await();
    cuts_.stop();
}

void Meeting::CutSomebody() {
    const auto& peers = platform_.Peers();
    if (peers.empty()) return;
    peers[luck_() % peers.size()]->Cut();
}

void Meeting::Expect(const std::vector<Guest*>& guests, const QStringList& order,
                     const std::function<QJsonValue(const Guest&)>& expected) {
    std::vector<Guest*> left = guests;
    for (int looks = 0; !left.empty(); looks++) {
        for (Guest* guest : left) Tell(*guest, order);
        Await();
        if (looks == MostLooks) {
            const Guest& guest = *left.front();
            throw DeadEnd(guest.Name.toStdString() + " was told to " + order[0].toStdString() + " and sees\n" +
                          ToLine(guest.Seen) + "\nwhile the platform knows\n" + ToLine(expected(guest)));
        }
        std::erase_if(left, [&](const Guest* guest) { return guest->Seen == expected(*guest); });
    }
}

// Lobbies

std::vector<Meeting::Table> Meeting::Tables() {
    std::vector<Table> tables;
    for (Guest* guest : everybody_) {
        if (tables.empty() || tables.back().People.size() == 4) tables.push_back({guest->Name + "s table", {}});
        tables.back().People.push_back(guest);
    }
    return tables;
}

Lobby Meeting::Find(const Table& table) {
    const Guid host = table.People[0]->Id;
    const auto own = platform_.Ask(host, LobbyCalls::MyLobbys);
    for (const CompactLobby& lobby : *own.Lobbys)
        if (lobby.Host == host) return platform_.Ask(host, LobbyCalls::Lobby, GuidSignal(lobby.Id)).Lobby.value();
    throw DeadEnd(table.Name.toStdString() + " is not there");
}

void Meeting::CompareLobby(const Table& table) {
    const Lobby lobby = Find(table);
    QStringList seats;
    for (std::size_t i = 0; i < lobby.Slots->size(); i++) {
        const Guid sitter = lobby.Slots->at(i);
        seats << (sitter.IsEmpty() ? "Free seat" : NameOf(sitter)) + (lobby.Reservation->at(i) ? ", reserved" : "");
    }
    QJsonObject settings;
    for (const SettingRow& row :
         LobbyGameSettings::RowsOf(dynamic_cast<const UlvarAdditionalData&>(*lobby.GameSettings)))
        settings[row.Name] = row.Value;
    QStringList chat;
    for (const ChatThreadMessage& line : lobby.ChatThread->ChatMessages)
        chat << QString::fromStdString(line.Message.value());
    Expect(table.People, {"see lobby"}, [&](const Guest& guest) {
        // As much as there is room for.
        const auto seen = guest.Seen["chat"].toArray().size();
        const qsizetype shown = std::clamp<qsizetype>(seen, std::min<qsizetype>(chat.size(), 5), chat.size());
        return QJsonObject{{"seats", QJsonArray::fromStringList(seats)},
                           {"chat", QJsonArray::fromStringList(chat.last(shown))},
                           {"settings", settings}};
    });
}

void Meeting::PlayInLobbies() {
    const std::vector<Table> tables = Tables();
    const auto doAt = [&](std::size_t seat, const std::function<QStringList(const Table&)>& order) {
        DoAll([&](Guest& guest) {
            for (const Table& table : tables)
                if (seat < table.People.size() && table.People[seat] == &guest) return order(table);
            return QStringList();
        });
    };
    doAt(0, [](const Table& table) { return QStringList{"host", table.Name}; });
    doAt(1, [](const Table& table) { return QStringList{"find", table.Name}; });
    if (everybody_.size() >= 4) {
        doAt(0, [](const Table& table) {
            return QStringList{"reserve", "3", ToText(table.People[2]->Id), table.People[2]->Name};
        });
        doAt(0, [](const Table& table) {
            return QStringList{"invite", ToText(table.People[3]->Id), table.People[3]->Name};
        });
        doAt(3, [](const Table& table) { return QStringList{"enter", table.Name}; });
        doAt(2, [](const Table& table) { return QStringList{"enter", table.Name}; });
    }
    for (const Table& table : tables) CompareLobby(table);

    for (int round = 0; round < 3; round++) {
        DoAll([&](const Guest& guest) {
            const int choice = static_cast<int>(luck_() % 4);
            if (choice == 0) return QStringList{"set", luck_() % 2 ? "PassingPlayerOrder" : "LastPlayerRotatesTiles"};
            return QStringList{"say", QString("Round %1, says %2").arg(round).arg(guest.Name)};
        });
        for (const Table& table : tables) CompareLobby(table);
    }

    QStringList names;
    for (const Table& table : tables) names << table.Name;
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

// Ranked games

void Meeting::WaitForRankedGames() {
    DoAll([](const Guest&) { return QStringList{"wait for games", "1"}; });
    Expect(everybody_, {"see ranked games"}, [&](const Guest& guest) {
        const auto request = platform_.Ask(guest.Id, MatchMakingCalls::MatchMakingRequestInfo).MatchMakingQueueRequest;
        return request ? request->RequestedGamesCount : 0;
    });
}

// Tournaments

KoTournament Meeting::FindTournament() {
    return platform_.Ask(everybody_[0]->Id, TournamentCalls::AvailableKoTournaments).PublicTournaments->at(0);
}

void Meeting::PlayTournament() {
    Tell(*everybody_[0], {"open tournament"});
    Await();
    const QString id = ToText(FindTournament().Id);
    DoAll([&](const Guest& guest) {
        return &guest == everybody_[0] ? QStringList() : QStringList{"join tournament", id};
    });
    Tell(*everybody_[0], {"start tournament", id});
    Await();

    for (;;) {
        const KoTournament tournament = FindTournament();
        const auto rounds = static_cast<int>(tournament.Rounds.size());
        const bool isOver = tournament.CompetitionState == CompetitionState::Ended;
        QJsonArray expected;
        for (const Round& round : tournament.Rounds) expected << NamesIn(round);
        if (isOver) expected << NameOf(WinnerOf(tournament.Rounds.back().Matches.at(0)));
        Expect(everybody_, {"see tournament", id, QString::number(rounds)}, [&](const Guest&) { return expected; });
        if (isOver) return;

        std::map<Guid, QString> losers;
        for (const Match& match : tournament.Rounds.back().Matches) {
            if (match.MatchState == MatchState::Ended) continue;
            losers[match.Participants.at(luck_() % match.Participants.size()).Id] = ToText(match.Id);
        }
        DoAll([&](const Guest& guest) {
            return losers.contains(guest.Id) ? QStringList{"give up", losers[guest.Id]} : QStringList();
        });
    }
}

QString Meeting::NameOf(const Guid& id) {
    return QString::fromStdString(platform_.People.Find(id)->Profile.DisplayName.value());
}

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
