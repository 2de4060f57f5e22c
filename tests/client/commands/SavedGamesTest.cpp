/*
 * Checks a store of saved games on a temporary folder, by what it returns, which files lie on the
 * disk afterwards and how many notices it gave. The fixture makes games with one fixed identity
 * and can cut a file in half, so a test saves, tampers with the files and asks the store again.
 * The harder cases bring in a disk without room, workers that are held back on purpose and a child
 * process that is killed while it saves.
 */
#include "client/commands/lifecycle/SavedGames.h"

#include "client/ports/foundation/Dialogs.h"
#include "rules/model/Json.h"
#include "rules/protocol/GameSummary.h"
#include "rules/protocol/StoredGame.h"
#include "tests/client/support/ClientTest.h"
#include "tests/client/support/FullDisk.h"
#include "tests/support/FirstTurn.h"

#include <sys/wait.h>
#include <unistd.h>
#include <QDateTime>
#include <QDir>
#include <QTemporaryDir>
#include <csignal>
#include <future>
#include <random>
#include <thread>

namespace ulvar {
namespace {

class SavedGamesTest : public ClientTest {
public:
    // The identity is the one that name is made from, so the tests find the file of a game that is
    // saved as it comes from here.
    static Game FirstTurnOf(Faction faction) {
        FirstTurn start({faction, Faction::Zivav});
        start.game.Id = {1, 1};
        return std::move(start.game);
    }

protected:
    /// All files that are kept.
    QString Files() const {
        // The folders come in a fixed order, and of a file's name the part behind the last
        // underscore counts: x_y.gam in games/damaged is listed as damaged/y.gam, while a name
        // without an underscore stays whole.
        QStringList files;
        for (const char* folder : {"games", "games/compact", "games/notes", "games/damaged"}) {
            for (const QString& file : QDir(disk.filePath(folder)).entryList(QDir::Files)) {
                files << QDir(folder).dirName() + '/' + file.section('_', -1);
            }
        }
        return files.join(' ');
    }
    void Damage(const QString& file) {
        QFile damaged(disk.filePath(file));
        ASSERT_TRUE(damaged.open(QFile::ReadWrite));
        damaged.resize(damaged.size() / 2);
        // Later than everything that was written in this very moment.
        damaged.setFileTime(QDateTime::currentDateTime().addSecs(1), QFile::FileModificationTime);
    }

    struct : ports::NotificationsManager {
        void NewNotification(const QString&, std::function<void()>) override { Said++; }
        int Said = 0;
    } notices;
    // The folder has to stand before saved, which takes its path on construction. Members are
    // destroyed in reverse order, so the folder is deleted after the store is gone.
    const QTemporaryDir disk;
    SavedGames saved{disk.path()};
    const QString name = SavedGames::NameOf({1, 1});
};

TEST_F(SavedGamesTest, KeepOneFileAndOneSummaryEach) {
    const Game game = FirstTurnOf(Faction::Revorov);
    saved.Save(game);
    saved.Save(game);
    saved.SaveNotes(game.Id, "Länger denken");
    saved.SaveNotes(game.Id, saved.Notes(game.Id) + "!");
    EXPECT_EQ(Files(), QString("games/%1.gam compact/%1.gam.comp notes/%1.txt").arg(name));
    EXPECT_EQ(saved.Names(), QStringList{name});
    EXPECT_EQ(SaveGame(*saved.Load(name)), SaveGame(game));
    EXPECT_EQ(ToJson(*saved.Summary(name)), ToJson(SummarizeLocal(game)));
    EXPECT_EQ(saved.Notes(game.Id), "Länger denken!");
}

TEST_F(SavedGamesTest, SurviveDamageAndEndWithTheGame) {
    Game game = FirstTurnOf(Faction::Revorov);
    saved.Save(game);
    saved.SaveNotes(game.Id, "Notes");
    // A summary can be made again from its game, so losing it is not worth a notice. When the game
    // itself breaks, the notes move to the damaged files with it and the summary goes.
    Damage("games/compact/" + name + ".gam.comp");
    EXPECT_TRUE(saved.Summary(name));
    EXPECT_EQ(notices.Said, 0);
    Damage("games/" + name + ".gam");
    EXPECT_FALSE(saved.Summary(name));
    EXPECT_EQ(Files(), QString("damaged/%1.gam damaged/%1.txt").arg(name));
    EXPECT_EQ(notices.Said, 1);

    game.MetaGameInfos.GameEnded = true;
    saved.Save(game);
    EXPECT_FALSE(saved.Summary(name));
    EXPECT_EQ(saved.Names(), QStringList());
}

TEST_F(SavedGamesTest, StayWhereTheyAreWhenTheyCannotBeOpened) {
    const QStringList files{disk.filePath("games/" + name + ".gam"), disk.filePath("games/notes/" + name + ".txt")};
    // Not even root can open a folder as if it were a file. A link to one can be replaced like any file.
    for (const QString& file : files)
        ASSERT_TRUE(QDir().mkpath(QFileInfo(file).path()) && QFile::link(disk.path(), file));
    // The second visit meets the same obstacle without a second notice; another name further down
    // brings the next one.
    for (int visit = 0; visit < 2; visit++) EXPECT_FALSE(saved.Summary(name));
    EXPECT_EQ(notices.Said, 1);
    ASSERT_TRUE(QFile::link(disk.path(), disk.filePath("games/another.gam")));
    EXPECT_FALSE(saved.Summary("another"));
    EXPECT_EQ(notices.Said, 2);
    EXPECT_ANY_THROW(saved.SaveNotes({1, 1}, "Notes"));
    for (const QString& file : files) EXPECT_TRUE(QFile::exists(file)) << file.toStdString();
}

TEST_F(SavedGamesTest, BecomeGamesOfTheirOwnWhenPeopleCopyTheirFiles) {
    const Game game = FirstTurnOf(Faction::Revorov);
    saved.Save(game);
    ASSERT_TRUE(QFile::copy(disk.filePath("games/" + name + ".gam"), disk.filePath("games/backup of tuesday.gam")));
    // The copied file still holds the identity of the original, so opening it has to give the game
    // a new one. Otherwise saving the copy, with its changed round, would write over the original.
    const GamePtr copy = saved.Open("backup of tuesday");
    ASSERT_TRUE(copy);
    copy->CurrentRoundIndex = 4;
    saved.Save(*copy);
    EXPECT_EQ(SaveGame(*saved.Open(name)), SaveGame(game));
    QStringList names = saved.Names();
    EXPECT_TRUE(names.removeOne(name));
    EXPECT_EQ(names, QStringList{SavedGames::NameOf(copy->Id)});
}

TEST_F(SavedGamesTest, LeaveAloneWhatIsNoneOfTheirs) {
    // Not even a program that reads as fast as the disk would be done soon.
    QFile endless(disk.filePath("games/" + name + ".gam"));
    QDir().mkpath(disk.filePath("games"));
    // 3LL << 30 is 3 GiB, which a 32-bit int cannot hold, hence the LL.
    ASSERT_TRUE(endless.open(QFile::WriteOnly) && endless.resize(3LL << 30));
    EXPECT_FALSE(saved.Summary(name));
    EXPECT_EQ(Files(), QString("damaged/%1.gam").arg(name));

    const QTemporaryDir elsewhere;
    ASSERT_TRUE(QFile(elsewhere.filePath("letter")).open(QFile::WriteOnly));
    ASSERT_TRUE(QFile::link(elsewhere.path(), disk.filePath("games/drafts")));
    // The constructor clears games/drafts away. Here that is a link, so the link has to go while
    // the folder behind it keeps its file.
    const SavedGames next(disk.path());
    EXPECT_TRUE(QFile::exists(elsewhere.filePath("letter")));
    EXPECT_FALSE(QFile::exists(disk.filePath("games/drafts/letter")));
}

TEST_F(SavedGamesTest, OutliveTheirSummaries) {
    const Game game = FirstTurnOf(Faction::Revorov);
    for (const char* text : {"", "{}", "null", "[]", R"({"GameEnded":true})"}) {
        // A new save gives each text a sound game to start from. The summary is overwritten after
        // it, so its age alone doesn't give it away.
        saved.Save(game);
        QFile summary(disk.filePath("games/compact/" + name + ".gam.comp"));
        ASSERT_TRUE(summary.open(QFile::WriteOnly));
        summary.write(text);
        summary.close();
        const auto made = saved.Summary(name);
        ASSERT_TRUE(made) << text;
        EXPECT_EQ(ToJson(*made), ToJson(SummarizeLocal(game))) << text;
    }
}

TEST_F(SavedGamesTest, SayWhenTheDiskRefuses) {
    ASSERT_TRUE(QFile(disk.filePath("games")).open(QFile::WriteOnly));
    EXPECT_ANY_THROW(saved.Save(FirstTurnOf(Faction::Revorov)));
}

TEST_F(SavedGamesTest, StayAsTheyWereWhenTheDiskIsFull) {
    const Game old = FirstTurnOf(Faction::Revorov);
    saved.Save(old);
    const std::string text = SaveGame(old);
    Game later = FirstTurnOf(Faction::Revorov);
    later.CurrentRoundIndex++;
    // Saving is taken to need the text and 3 bytes more, which makes whole - 1 one byte short. The
    // loop adds rooms in steps of a fiftieth: with a whole of 100000 they would be 1000, 3000 and
    // so on up to 99000.
    const std::size_t whole = SaveGame(later).size() + 3;
    std::vector<std::size_t> rooms{0, 1, 2, 3, 4, whole - 1};
    for (std::size_t room = 1000; room < whole; room += whole / 50) rooms.push_back(room);
    for (const std::size_t room : rooms) {
        SCOPED_TRACE(room);
        {
            const FullDisk disk(room);
            EXPECT_ANY_THROW(saved.Save(later));
        }
        // The refusal is remembered until a save of the same game succeeds, as the end of the test
        // shows.
        EXPECT_TRUE(saved.HasRefused(old.Id));
        ASSERT_EQ(SaveGame(*saved.Load(name)), text);
    }
    EXPECT_TRUE(saved.Summary(name));
    saved.Save(later);
    EXPECT_FALSE(saved.HasRefused(old.Id));
    EXPECT_EQ(saved.Load(name)->CurrentRoundIndex, later.CurrentRoundIndex);
}

/// Whatever a busy worker is still to write, the disk ends up with what was done last to each game.
TEST(SavesInTheirOrder, AnOlderOneNeitherReplacesANewerOneNorBringsBackADeletedGame) {
    const QTemporaryDir folder;
    FrameLoop loop;
    SavedGames saved(folder.path());
    const QObject owner;
    std::mt19937 random(1);
    const std::array ids{Guid{1, 1}, Guid{2, 2}};
    for (int story = 0; story < 40; story++) {
        SCOPED_TRACE(story);
        std::array<int, 2> last{-1, -1};
        for (const Guid& id : ids) saved.Remove(SavedGames::NameOf(id));
        std::optional<Workers> workers(std::in_place, 2);
        std::promise<void> go;
        const std::shared_future<void> isFree = go.get_future();
        for (int worker = 0; worker < 2; worker++) {
            // Two such jobs occupy both workers until go is set, so what SaveMeanwhile hands over
            // meanwhile has to wait. The job takes no notice of its stop token.
            workers->Run(
                &owner, [isFree](const std::stop_token&) { return isFree.wait(), true; }, [](bool) {});
        }
        for (int round = 0; round < 6; round++) {
            const std::size_t which = random() % 2;
            const auto game = std::make_shared<Game>(SavedGamesTest::FirstTurnOf(Faction::Revorov));
            game->Id = ids[which];
            game->CurrentRoundIndex = round;
            last[which] = round;
            // One case in four saves at once, one deletes and two save in the background, so late
            // background work meets newer steps.
            switch (random() % 4) {
            case 0: saved.Save(*game); break;
            case 1:
                saved.Remove(SavedGames::NameOf(game->Id));
                last[which] = -1;
                break;
            default: saved.SaveMeanwhile(game, &owner, {});
            }
            // Now and then the workers have time in between.
            if (round == 3 && story % 2 == 0) go.set_value();
        }
        // Even stories free the workers after the fourth round, odd ones after the last. A second
        // set_value on the same promise would throw.
        if (story % 2 == 1) go.set_value();
        // They end their work first.
        workers.reset();
        for (std::size_t which = 0; which < 2; which++) {
            const GamePtr left = saved.Load(SavedGames::NameOf(ids[which]));
            EXPECT_EQ(left ? left->CurrentRoundIndex : -1, last[which]) << which;
        }
    }
}

/// With --gtest_repeat=20 it is killed 200 times.
TEST_F(SavedGamesTest, OutliveAProgramThatIsKilledWhileSaving) {
    const std::array games{FirstTurnOf(Faction::Revorov), FirstTurnOf(Faction::Dizav)};
    const std::array texts{SaveGame(games[0]), SaveGame(games[1])};
    // A child that is killed before its first save is complete has to leave a game behind as well.
    saved.Save(games[0]);
    for (int kill = 0; kill < 10; ++kill) {
        const pid_t program = fork();
        if (program == 0) {
            for (int i = 0;; ++i) saved.Save(games[i % 2]);
        }
        // The pause grows from 5 ms to about 20.6 ms (5000 + 9 * 1733 microseconds), so the kills
        // hit different moments.
        std::this_thread::sleep_for(std::chrono::microseconds(5000 + kill * 1733));
        ::kill(program, SIGKILL);
        waitpid(program, nullptr, 0);

        const GamePtr left = saved.Load(name);
        ASSERT_TRUE(left);
        // Both games have the same identity and so share one file. Either text will do, but not a
        // mixture or a part of one.
        EXPECT_TRUE(Contains(texts, SaveGame(*left)));
        EXPECT_EQ(ToJson(*saved.Summary(name)), ToJson(SummarizeLocal(*left)));
        EXPECT_EQ(Files(), QString("games/%1.gam compact/%1.gam.comp").arg(name));
    }
}

}  // namespace
}  // namespace ulvar
