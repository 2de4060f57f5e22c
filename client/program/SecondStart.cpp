#include "client/program/SecondStart.h"

#include "client/core/Db.h"
#include "client/core/Guard.h"
#include "client/core/Texts.h"
#include "client/foundation/FoundationRoom.h"
#include "client/stage/ClientApplication.h"
#include "client/stage/WindowSize.h"

#include <fcntl.h>
#include <QFile>
#include <QLocalSocket>
#include <QStandardPaths>
#include <iostream>

namespace ulvar {

namespace {

/// The later start sends a line with a game's id, or as many spaces, and the desktop's permission to come to the front.
/// The running program answers with the same line.
constexpr qint64 LengthOfId = 36;
constexpr qint64 LongestLine = 1024;
/// Here a Wayland desktop leaves the permission for a program that the user starts, and here Qt looks for it.
constexpr const char* Permission = "XDG_ACTIVATION_TOKEN";
/// The running program answers when its window has come, which takes ten seconds on a very slow computer.
constexpr int MillisecondsToAnswer = 30'000;

/// The socket at which the running program listens. It lies in the user's folder of saved games, and is reached through
/// the opened folder because the whole path may have more letters than a socket's address. Each display has its own:
/// nobody sees a window that comes to the front on another one.
QString Door() {
    static const int folder =
        open(QFile::encodeName(QStandardPaths::writableLocation(QStandardPaths::AppDataLocation)), O_PATH | O_CLOEXEC);
    return QString("/proc/self/fd/%1/running%2.socket").arg(QString::number(folder), qEnvironmentVariable("DISPLAY"));
}

}  // namespace

bool HandOver(const std::optional<QString>& gameId) {
    QByteArray id(LengthOfId, ' ');
    if (gameId) id = Guid::Parse(gameId->toStdString()).value_or(Guid()).ToString().c_str();
    const QByteArray line = id + qgetenv(Permission) + '\n';
    QLocalSocket door;
    door.connectToServer(Door());
    return door.waitForConnected(MillisecondsToAnswer) && door.write(line) == line.size() &&
           door.waitForReadyRead(MillisecondsToAnswer) && door.readAll() == line;
}

int SayThatItRuns(ClientApplication& application) {
    const QString text = Translate("Menu/RunsAlready");
    std::cerr << text.toStdString() << std::endl;
    FoundationRoom room;
    for (const ScenePart& part : room.Parts()) Scene::Instance().Add(part);
    room.Blocker.ShowBlock({text, Translate("Menu/Quit"), QGuiApplication::quit});
    WindowSize::Set(Scene::Instance().Window(), {1024, 720});
    application.Run();
    return EXIT_FAILURE;
}

LaterStarts::LaterStarts(std::function<void(const QString& gameId)> open) : open_(std::move(open)) {
    door_.setSocketOptions(QLocalServer::UserAccessOption);
    // A program that has crashed leaves its socket behind, and nobody can listen there until it is removed.
    QLocalServer::removeServer(Door());
    if (!door_.listen(Door())) Db::LogWarning("Later starts cannot hand over games: " + door_.errorString());
    connect(&door_, &QLocalServer::newConnection, this, [this] {
        while (QLocalSocket* start = door_.nextPendingConnection()) {
            start->setReadBufferSize(LongestLine);
            connect(start, &QLocalSocket::disconnected, start, &QObject::deleteLater);
            connect(start, &QLocalSocket::readyRead, this, [this, start] { Hear(*start); });
            if (start->bytesAvailable() > 0) Hear(*start);
        }
    });
}

void LaterStarts::Hear(QLocalSocket& start) {
    if (!start.canReadLine() && start.bytesAvailable() < LongestLine) return;
    const QByteArray said = start.readAll();
    const QByteArray id = said.left(LengthOfId).trimmed();
    const bool isId = id.isEmpty() || Guid::Parse(id.toStdString());
    if (said.indexOf('\n') != said.size() - 1 || !isId) return start.abort();
    qputenv(Permission, said.mid(LengthOfId).trimmed());
    if (Guard("opening a game from outside", [&] { open_(QString::fromLatin1(id)); })) start.write(said);
    start.disconnectFromServer();
}

}  // namespace ulvar
