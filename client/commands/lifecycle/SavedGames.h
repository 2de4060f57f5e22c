#pragma once

#include "client/core/Singleton.h"
#include "client/ports/Games.h"
#include "rules/protocol/GameSummary.h"

#include <QDateTime>
#include <QObject>
#include <QStringList>
#include <functional>
#include <map>
#include <mutex>
#include <set>

namespace ulvar {

/// The local games on this device's disk. Each is a file in the folder "games", with a summary for lists and the
/// player's notes beside it, all under the same name:
///
///     for (const QString& name : SavedGames::Instance().Names())
///         if (const auto summary = SavedGames::Instance().Summary(name)) ...
///
/// Files are replaced whole: if the program is cut off while it writes, the old file stays. A damaged game is moved to
/// a subfolder, never deleted. A file that the user may not read stays where it is.
class SavedGames : public Singleton<SavedGames> {
public:
    /// Keeps all files below this folder, or below the folder for the program's data when none is given.
    explicit SavedGames(const QString& folder = {});

    /// Writes the game to the disk. Throws when the disk refuses.
    void Save(const Game& game);
    /// Writes the game to the disk on a worker thread. The game must not change any more. If several states of one game
    /// wait, only the last one is written. `failed` is called only while `owner` exists.
    void SaveMeanwhile(std::shared_ptr<const Game> game, const QObject* owner,
                       std::function<void(std::exception_ptr)> failed);
    /// Whether the disk refused this game the last time. Such a game is lost when the program ends.
    bool HasRefused(const Guid& gameId) const;
    static QString NameOf(const Guid& gameId) { return QString::fromStdString(gameId.ToString()); }

    /// The names of all saved games. The game that was played last comes first.
    QStringList Names() const;
    QDateTime SavedAt(const QString& name) const;
    /// The summary of a game that can be played on, or nothing. A game that has ended is removed. The user is told once
    /// of a game that can't be read.
    std::optional<LocalGameSummary> Summary(const QString& name);
    /// The game with this name, or null when it can't be read.
    GamePtr Load(const QString& name);
    /// Loads a game to play on, or null when it can't be read. A file that the user has copied becomes a game of its
    /// own.
    GamePtr Open(const QString& name);
    void Remove(const QString& name);

    QString Notes(const Guid& gameId) const;
    /// Writes the player's notes to the disk. Throws when the disk refuses.
    void SaveNotes(const Guid& gameId, const QString& notes);

    /// Saves a copy of the game for developers. The program never reads it back.
    void SaveForDevelopers(const Game& game);

private:
    enum class Kind { Game, Summary, Notes };

    /// The data that worker threads need. They keep it alive when the program has been closed meanwhile.
    struct Disk {
        QString PathOf(Kind kind, const QString& name) const;
        void Write(const QString& path, const std::string& text) const;
        void Save(const Game& game);
        /// Takes away the game that waits to be written under this name. Null when none does.
        std::shared_ptr<const Game> TakeWaiting(const QString& name);

        QString Folder;
        /// Locked while files are written or removed, one game at a time. A thread that has locked it takes the waiting
        /// game with TakeWaiting(), so that an earlier state never replaces a later one.
        std::mutex Writing;
        std::mutex Queueing;
        std::map<QString, std::shared_ptr<const Game>> Waiting;
        std::set<Guid> Refused;
    };

    QString PathOf(Kind kind, const QString& name) const { return disk_->PathOf(kind, name); }
    /// Waits until no thread writes, and forgets the game that waits to be written under this name.
    std::unique_lock<std::mutex> TakeOver(const QString& name) const;
    void RemoveFiles(const QString& name) const;
    void SetAside(const QString& name) const;

    /// The games that can't be read, and of which the user has been told.
    std::set<QString> unreadable_;
    std::shared_ptr<Disk> disk_ = std::make_shared<Disk>();
};

}  // namespace ulvar
