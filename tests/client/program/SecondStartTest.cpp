#include "client/program/SecondStart.h"

#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QDir>
#include <QFile>
#include <QLocalSocket>
#include <QLockFile>
#include <QProcess>
#include <QTemporaryDir>
#include <QThread>

namespace ulvar {
namespace {

/// The program as people start it, with games and settings in this folder.
struct Started : QProcess {
    explicit Started(const QString& folder, const QStringList& arguments = {}) {
        qunsetenv("DISPLAY");
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        environment.insert("XDG_DATA_HOME", folder);
        environment.insert("XDG_ACTIVATION_TOKEN", "come to the front");
        setProcessEnvironment(environment);
        start(QCoreApplication::applicationDirPath() + "/ulvar", arguments);
    }
    ~Started() override {
        kill();
        waitForFinished();
    }
};

/// Whether a program comes to hold the folder. It listens there for later starts.
bool IsHeld(const QTemporaryDir& folder) {
    for (int tries = 0; tries < 600; ++tries) {
        QLocalSocket door;
        door.connectToServer(folder.filePath("ulvar/running.socket"));
        if (door.waitForConnected()) return true;
        QThread::msleep(20);
    }
    return false;
}

/// Whether the start ends by itself, because the program that holds the folder comes to the front instead.
bool GivesWay(Started&& start) { return start.waitForFinished() && start.exitCode() == 0; }

TEST(SecondStart, LeavesTheGamesOfTheFirstAlone) {
    const QTemporaryDir folder;
    {
        const Started first(folder.path());
        ASSERT_TRUE(IsHeld(folder));
        const QTemporaryDir other;
        const Started elsewhere(other.path());
        EXPECT_TRUE(IsHeld(other));

        EXPECT_TRUE(GivesWay(Started(folder.path())));
        EXPECT_TRUE(IsHeld(folder));
    }
    // The first has been killed, and nobody has to clean up after it.
    const Started next(folder.path());
    EXPECT_TRUE(IsHeld(folder));
}

/// A backup brings back the lock of a program that ran at that time. It may belong to another user now.
TEST(SecondStart, IsNotHeldUpByALockFromElsewhere) {
    for (const bool isOfOthers : {false, true}) {
        SCOPED_TRACE(isOfOthers);
        const QTemporaryDir folder;
        const QString lock = folder.filePath("ulvar/running.lock");
        // Not even root can write to a folder as if it were a file.
        ASSERT_TRUE(QDir().mkpath(isOfOthers ? lock : folder.filePath("ulvar")));
        ASSERT_TRUE(isOfOthers || QFile(lock).open(QFile::WriteOnly));
        const Started first(folder.path());
        EXPECT_TRUE(IsHeld(folder));
        EXPECT_TRUE(GivesWay(Started(folder.path())));
    }
}

TEST(SecondStart, HandsItsGameToTheFirst) {
    // The folder's path is longer than a socket's address may be.
    const QDir homes{qEnvironmentVariable("XDG_DATA_HOME")};
    const QDir folder{homes.filePath(QString(100, 'a'))};
    ASSERT_TRUE(folder.mkpath("ulvar") && QFile::link(folder.path(), homes.filePath("short")));
    qputenv("XDG_DATA_HOME", folder.path().toUtf8());
    QCoreApplication::setApplicationName("ulvar");
    // Older versions of the program hold the folder like this.
    QLockFile lock(folder.filePath("ulvar/running.lock"));
    ASSERT_TRUE(lock.tryLock());
    Started second(folder.path());
    second.setReadChannel(QProcess::StandardError);
    EXPECT_TRUE(second.waitForReadyRead(20'000)) << "the first runs on another machine";
    EXPECT_TRUE(second.readAll().contains("Ulvar is running already"));

    const auto until = [](const std::function<bool()>& isSo) {
        for (int tries = 0; tries < 1000 && !isSo(); ++tries) {
            QCoreApplication::processEvents();
            QThread::msleep(20);
        }
        return isSo();
    };
    const QString game = "0f8fad5b-d9cb-469f-a165-70867728950e";
    const QString none = "00000000-0000-0000-0000-000000000000";
    const QString door = homes.filePath("short/ulvar/running.socket");
    QStringList opened;
    const LaterStarts starts([&](const QString& id) {
        opened << id;
        EXPECT_EQ(qgetenv("XDG_ACTIVATION_TOKEN"), "come to the front");
    });
    for (const QStringList& arguments : {QStringList{"--game", game}, {"--game", "; rm -r *"}, {}}) {
        const Started later(folder.path(), arguments);
        EXPECT_TRUE(until([&] { return later.state() == QProcess::NotRunning; }));
        EXPECT_EQ(later.exitCode(), 0);
    }
    EXPECT_EQ(opened, QStringList({game, none, ""}));

    for (const QByteArray& words :
         {QByteArray(36, '/') + '\n', game.toUtf8() + "\n" + game.toUtf8(), QByteArray(100'000, '0')}) {
        QLocalSocket stranger;
        stranger.connectToServer(door);
        stranger.write(words);
        EXPECT_TRUE(until([&] { return stranger.state() == QLocalSocket::UnconnectedState; }));
        EXPECT_EQ(stranger.readAll(), "");
    }
    EXPECT_EQ(opened.size(), 3);
    EXPECT_FALSE(QFile::permissions(door) & (QFile::WriteGroup | QFile::WriteOther));
}

}  // namespace
}  // namespace ulvar
