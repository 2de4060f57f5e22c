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

/// Whether this one comes to hold the folder.
bool Holds(const QString& folder, const Started& program) {
    for (int tries = 0; tries < 600; ++tries) {
        QFile note(folder + "/ulvar/running.lock");
        if (note.open(QFile::ReadOnly) && note.readLine().trimmed().toLongLong() == program.processId()) return true;
        QThread::msleep(20);
    }
    return false;
}

TEST(SecondStart, LeavesTheGamesOfTheFirstAlone) {
    const QTemporaryDir folder;
    {
        const Started first(folder.path());
        ASSERT_TRUE(Holds(folder.path(), first));
        const QTemporaryDir other;
        EXPECT_TRUE(Holds(other.path(), Started(other.path())));

        Started second(folder.path());
        second.setReadChannel(QProcess::StandardError);
        ASSERT_TRUE(second.waitForReadyRead(20'000));
        EXPECT_TRUE(second.readAll().contains("Ulvar is running already"));
        EXPECT_TRUE(Holds(folder.path(), first));
    }
    // The first has been killed, and nobody has to clean up after it.
    EXPECT_TRUE(Holds(folder.path(), Started(folder.path())));
}

/// A home folder moves to another computer, and a backup brings back what lay there while the program ran.
TEST(SecondStart, IsNotHeldUpByALockFromElsewhere) {
    for (const QByteArray& note : {QByteArray(), QByteArray("1\nulvar\nanother-computer\n")}) {
        const QTemporaryDir folder;
        ASSERT_TRUE(QDir(folder.path()).mkpath("ulvar"));
        QFile lock(folder.filePath("ulvar/running.lock"));
        ASSERT_TRUE(lock.open(QFile::WriteOnly) && lock.write(note) == note.size());
        lock.close();
        EXPECT_TRUE(Holds(folder.path(), Started(folder.path()))) << note.toStdString();
    }
}

TEST(SecondStart, HandsItsGameToTheFirst) {
    // The folder's path is longer than a socket's address may be.
    const QDir homes{qEnvironmentVariable("XDG_DATA_HOME")};
    const QDir folder{homes.filePath(QString(100, 'a'))};
    ASSERT_TRUE(folder.mkpath("ulvar") && QFile::link(folder.path(), homes.filePath("short")));
    qputenv("XDG_DATA_HOME", folder.path().toUtf8());
    QCoreApplication::setApplicationName("ulvar");
    QLockFile lock(folder.filePath("ulvar/running.lock"));
    ASSERT_TRUE(lock.tryLock());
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
    for (const QString& named : {game, QString("; rm -r *")}) {
        const Started later(folder.path(), {"--game", named});
        EXPECT_TRUE(until([&] { return later.state() == QProcess::NotRunning; }));
        EXPECT_EQ(later.exitCode(), 0);
    }
    EXPECT_EQ(opened, QStringList({game, none}));

    for (const QByteArray& words :
         {QByteArray(36, '/') + '\n', game.toUtf8() + "\n" + game.toUtf8(), QByteArray(100'000, '0')}) {
        QLocalSocket stranger;
        stranger.connectToServer(door);
        stranger.write(words);
        EXPECT_TRUE(until([&] { return stranger.state() == QLocalSocket::UnconnectedState; }));
        EXPECT_EQ(stranger.readAll(), "");
    }
    EXPECT_EQ(opened.size(), 2);
    EXPECT_FALSE(QFile::permissions(door) & (QFile::WriteGroup | QFile::WriteOther));
}

}  // namespace
}  // namespace ulvar
