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
/// Files are replaced whole: whoever is cut off while writing leaves the old one. What cannot be read is set aside in a
/// subfolder, never deleted.
class SavedGames : public Singleton<SavedGames> {
public:
    /// Everything lies below this folder, unless told otherwise that of the program's data.
    explicit SavedGames(const QString& folder = {});

    /// Throws when the disk refuses.
    void Save(const Game& game);
    /// The same on a worker, while people play on. Nobody may change the game any more. Of several states of one game
    /// that wait, only the last is written. `failed` is for the owner, as long as it lives.
    void SaveMeanwhile(std::shared_ptr<const Game> game, const QObject* owner,
                       std::function<void(std::exception_ptr)> failed);
    /// The disk has refused it the last time. It ends with the program.
    bool HasRefused(const Guid& gameId) const;
    /// The name under which a game is saved.
    static QString NameOf(const Guid& gameId) { return QString::fromStdString(gameId.ToString()); }

    /// The one that was played last comes first.
    QStringList Names() const;
    QDateTime SavedAt(const QString& name) const;
    /// Nothing for a game that cannot be played on: one that has ended is removed, one that cannot be read set aside,
    /// of which people hear.
    std::optional<LocalGameSummary> Summary(const QString& name);
    /// Null for one that cannot be read.
    GamePtr Load(const QString& name);
    /// The same for people who play on. A file that somebody has copied becomes a game of its own.
    GamePtr Open(const QString& name);
    void Remove(const QString& name);

    QString Notes(const Guid& gameId) const;
    /// Throws when the disk refuses.
    void SaveNotes(const Guid& gameId, const QString& notes);

    /// A copy for developers, just as the game is now. Nobody reads it back.
    void SaveForDevelopers(const Game& game);

private:
    enum class Kind { Game, Summary, Notes };

    /// What workers need, also when the program has been closed since.
    struct Disk {
        QString PathOf(Kind kind, const QString& name) const;
        void Write(const QString& path, const std::string& text) const;
        void Save(const Game& game);
        /// What was still to be written under this name; null when nothing was.
        std::shared_ptr<const Game> TakeWaiting(const QString& name);

        QString Folder;
        /// One writes at a time, so that a game never replaces a later one. The order is that of the calls: whoever
        /// writes or removes a game first takes away what still waits for it.
        std::mutex Writing;
        std::mutex Queueing;
        std::map<QString, std::shared_ptr<const Game>> Waiting;
        std::set<Guid> Refused;
    };

    QString PathOf(Kind kind, const QString& name) const { return disk_->PathOf(kind, name); }
    /// Waits until nobody writes, and forgets what was still to be written under this name.
    std::unique_lock<std::mutex> TakeOver(const QString& name) const;
    void RemoveFiles(const QString& name) const;
    void SetAside(const QString& name) const;

    std::shared_ptr<Disk> disk_ = std::make_shared<Disk>();
};

}  // namespace ulvar
