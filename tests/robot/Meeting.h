#pragma once

#include "tests/robot/Storm.h"

#include <QJsonArray>
#include <QProcess>
#include <QTemporaryDir>
#include <deque>

namespace ulvar {

/// People who meet on a platform of their own, each at a screen in another process, some of them on phones. This tells
/// them what to do, lets their lines and programs break meanwhile, and whenever all rest it compares what they see with
/// what the platform knows. Whatever is wrong is a DeadEnd.
class Meeting {
public:
    struct Wishes {
        int People = 8;
        int Seed = 1;
        int Port = 0;
        bool HasCuts = true;
        /// How the others are started, beside what they are told.
        QStringList Arguments;
    };
    explicit Meeting(const Wishes& wishes);
    virtual ~Meeting();

    void PlayInLobbies();
    void TalkToAll();
    /// Two by two, against whoever is found.
    void PlayFastGames();
    /// The same to the last round.
    void PlayToTheEnd();
    void WaitForRankedGames();
    /// Until one is left.
    void PlayTournament();

protected:
    struct Guest {
        ~Guest();
        Guid Id;
        QString Name;
        QStringList Arguments;
        QProcess Program;
        /// Those that have not been carried out. The first may have been heard.
        std::deque<QStringList> Orders;
        bool HasHeard = false;
        QJsonValue Seen;
    };
    struct Table {
        QString Name;
        std::vector<Guest*> People;
    };

    void Come(int number, const QStringList& arguments);
    static void Start(Guest& guest);
    static QStringList SignIn(const Guest& guest);
    /// Ends a program in the middle of what it does. The next one has to do it.
    void KillSomebody();
    static void Tell(Guest& guest, const QStringList& order) { guest.Orders = {order}; }
    void Hear(Guest& guest);
    static std::string HowHasGone(const Guest& guest);
    /// Until all have done what they were told.
    void Await();
    void DoAll(const std::function<QStringList(Guest&)>& order);
    /// What they see has to be this, as soon as all news have come.
    void Expect(const std::vector<Guest*>& guests, const QStringList& order,
                const std::function<QJsonValue(const Guest&)>& expected);

    std::vector<Table> Tables();
    Lobby Find(const Table& table);
    /// Whoever has never heard that a lobby is open has opened another one, and others would sit down in either.
    void CloseAllButOne(const Table& table);
    void CompareLobby(const Table& table);
    /// The end of the chat, with as many lines as the guest has.
    static QJsonArray EndOf(const ChatThread& chat, const QJsonValue& seen);
    /// Each with another one, as far as they have begun one.
    std::map<Guest*, Guid> Duels();
    std::map<Guest*, Guid> FindOpponents();
    /// Until the platform has recorded so much of each game.
    void PlayOn(const std::map<Guest*, Guid>& duels, int messages);
    void CompareGames(const std::map<Guest*, Guid>& games);
    /// Each knows how many games wait.
    void CompareBadges();
    /// Everybody's rating, on every profile.
    void CompareRatings();
    /// Nobody reads of a game's beginning or end twice, or anything that is not so.
    void CheckNotices();
    KoTournament FindTournament();
    QString NameOf(const Guid& id);
    /// Who plays whom, in the order of the names.
    QJsonArray NamesIn(const Round& round);

    PlatformServer platform_;
    std::vector<std::unique_ptr<Guest>> guests_;
    std::vector<Guest*> everybody_;
    std::mt19937 luck_;
    Storm storm_;
    bool hasStorms_;
    /// Their settings and games.
    QTemporaryDir homes_;
};

}  // namespace ulvar
