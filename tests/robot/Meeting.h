#pragma once

#include "tests/platform/PlatformServer.h"

#include <QJsonArray>
#include <QProcess>
#include <QTimer>

namespace ulvar {

/// People who meet on a platform of their own, each at a screen in another process. This tells them what to do, cuts
/// their lines meanwhile, and whenever all rest it compares what they see with what the platform knows. Whatever is
/// wrong is a DeadEnd.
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
    void WaitForRankedGames();
    /// Until one is left.
    void PlayTournament();

protected:
    struct Guest {
        ~Guest();
        Guid Id;
        QString Name;
        QProcess Program;
        /// Until it is heard.
        QByteArray Order;
        bool IsBusy = false;
        QJsonValue Seen;
    };
    struct Table {
        QString Name;
        std::vector<Guest*> People;
    };

    void Come(int number, const QStringList& arguments);
    void Tell(Guest& guest, const QStringList& order);
    void Hear(Guest& guest);
    /// Until all have done what they were told.
    void Await();
    void DoAll(const std::function<QStringList(Guest&)>& order);
    /// What they see has to be this, as soon as all news have come.
    void Expect(const std::vector<Guest*>& guests, const QStringList& order,
                const std::function<QJsonValue(const Guest&)>& expected);
    void CutSomebody();

    std::vector<Table> Tables();
    Lobby Find(const Table& table);
    void CompareLobby(const Table& table);
    KoTournament FindTournament();
    QString NameOf(const Guid& id);
    /// Who plays whom, in the order of the names.
    QJsonArray NamesIn(const Round& round);

    PlatformServer platform_;
    std::vector<std::unique_ptr<Guest>> guests_;
    std::vector<Guest*> everybody_;
    bool hasCuts_;
    QTimer cuts_;
    std::mt19937 luck_;
};

}  // namespace ulvar
