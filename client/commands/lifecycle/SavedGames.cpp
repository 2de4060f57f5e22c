#include "client/commands/lifecycle/SavedGames.h"

#include "client/core/Texts.h"
#include "client/core/ToQString.h"
#include "client/core/WholeFile.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/stage/Workers.h"
#include "rules/model/Json.h"
#include "rules/protocol/StoredGame.h"

#include <QDir>
#include <QFileInfo>
#include <QStandardPaths>
#include <filesystem>

namespace ulvar {

namespace {

constexpr char ByteOrderMark[] = "\xEF\xBB\xBF";
/// Many times the size of the longest game. Reading a larger file would keep the user waiting.
constexpr qint64 LargestGame = 64 << 20;

/// The text of a file, or nothing when it can't be read, for example because there is none.
std::optional<std::string> ReadText(const QString& path) {
    QFile file(path);
    if (!file.open(QFile::ReadOnly)) return {};
    std::string text = file.readAll().toStdString();
    if (file.error() != QFile::NoError) return {};
    if (text.starts_with(ByteOrderMark)) text.erase(0, sizeof(ByteOrderMark) - 1);
    return text;
}

/// The game in a file, or null when the file can't be read. Throws when it holds no game.
GamePtr ReadGame(const QString& path) {
    if (QFileInfo(path).size() > LargestGame) throw std::runtime_error("It is too long for a game");
    const std::optional<std::string> text = ReadText(path);
    return text ? std::make_shared<Game>(LoadGame(*text)) : nullptr;
}

void Move(const QString& from, const QString& to) {
    QDir().mkpath(QFileInfo(to).path());
    std::filesystem::rename(from.toStdU16String(), to.toStdU16String());
}

bool CanBePlayedOn(const CompactGame& game) { return game.GameType == GameType::Local && !game.GameEnded; }

}  // namespace

SavedGames::SavedGames(const QString& folder) {
    disk_->Folder = folder.isEmpty() ? QStandardPaths::writableLocation(QStandardPaths::AppDataLocation) : folder;
    // Removes what an interrupted program had begun to write. If the folder is a link elsewhere, only the link goes.
    std::error_code error;
    std::filesystem::remove_all((disk_->Folder + "/games/drafts").toStdU16String(), error);
}

QString SavedGames::Disk::PathOf(Kind kind, const QString& name) const {
    if (name.contains('/') || name.contains('\\')) throw std::runtime_error("No name of a game: " + name.toStdString());
    switch (kind) {
    case Kind::Summary: return Folder + "/games/compact/" + name + ".gam.comp";
    case Kind::Notes: return Folder + "/games/notes/" + name + ".txt";
    default: return Folder + "/games/" + name + ".gam";
    }
}

void SavedGames::Disk::Write(const QString& path, const std::string& text) const {
    // The draft doesn't lie beside the file, because every file there is taken for a game.
    const QString draftPath = Folder + "/games/drafts/" + QFileInfo(path).fileName();
    QDir().mkpath(QFileInfo(draftPath).path());
    QSaveFile draft(draftPath);
    // Games are long, and saved after every decision, so the text isn't copied.
    const auto bytes = QByteArray::fromRawData(text.data(), static_cast<qsizetype>(text.size()));
    const bool isWritten = draft.open(QFile::WriteOnly) && draft.write(ByteOrderMark) > 0 && ReplaceBy(bytes, draft);
    if (!isWritten) throw std::runtime_error(path.toStdString() + ": " + draft.errorString().toStdString());
    Move(draftPath, path);
}

void SavedGames::Disk::Save(const Game& game) {
    const QString name = NameOf(game.Id);
    Refused.insert(game.Id);
    // A missing summary is made anew. An old one could seem to be as new as the game, because clocks of disks are
    // coarse.
    QFile::remove(PathOf(Kind::Summary, name));
    Write(PathOf(Kind::Game, name), SaveGame(game));
    Refused.erase(game.Id);
    Write(PathOf(Kind::Summary, name), ToJson(SummarizeLocal(game)));
}

std::shared_ptr<const Game> SavedGames::Disk::TakeWaiting(const QString& name) {
    const std::lock_guard queueing(Queueing);
    const auto waiting = Waiting.extract(name);
    return waiting.empty() ? nullptr : waiting.mapped();
}

std::unique_lock<std::mutex> SavedGames::TakeOver(const QString& name) const {
    std::unique_lock writing(disk_->Writing);
    disk_->TakeWaiting(name);
    return writing;
}

void SavedGames::Save(const Game& game) {
    const auto writing = TakeOver(NameOf(game.Id));
    disk_->Save(game);
}

void SavedGames::SaveMeanwhile(std::shared_ptr<const Game> game, const QObject* owner,
                               std::function<void(std::exception_ptr)> failed) {
    const QString name = NameOf(game->Id);
    {
        const std::lock_guard queueing(disk_->Queueing);
        disk_->Waiting[name] = std::move(game);
    }
    const auto write = [disk = disk_, name](const std::stop_token&) {
        const std::lock_guard writing(disk->Writing);
        if (const auto waiting = disk->TakeWaiting(name)) disk->Save(*waiting);
        return true;
    };
    Workers::Instance().Run(
        owner, write, [](bool) {}, std::move(failed));
}

bool SavedGames::HasRefused(const Guid& gameId) const {
    const std::lock_guard writing(disk_->Writing);
    return disk_->Refused.contains(gameId);
}

QStringList SavedGames::Names() const {
    QStringList names;
    for (const QFileInfo& file : QDir(disk_->Folder + "/games").entryInfoList({"*.gam"}, QDir::Files, QDir::Time)) {
        names << file.completeBaseName();
    }
    return names;
}

QDateTime SavedGames::SavedAt(const QString& name) const { return QFileInfo(PathOf(Kind::Game, name)).lastModified(); }

std::optional<LocalGameSummary> SavedGames::Summary(const QString& name) {
    const QFileInfo game(PathOf(Kind::Game, name));
    const QFileInfo summary(PathOf(Kind::Summary, name));
    if (summary.exists() && summary.lastModified() >= game.lastModified()) {
        try {
            auto known = FromJson<LocalGameSummary>(ReadText(summary.filePath()).value_or(""));
            if (CanBePlayedOn(known)) return known;
        } catch (const std::exception& error) {
            Db::LogWarning("The summary of a saved game is made anew: " + std::string(error.what()));
        }
    }

    // The lock keeps another thread from writing a newer game meanwhile. Only the game itself says that it has ended.
    const std::lock_guard writing(disk_->Writing);
    const GamePtr saved = Load(name);
    if (!saved) {
        if (unreadable_.insert(name).second)
            ports::NotificationsManager::Instance().NewNotification(Translate("Notifications/GameSetAside"));
        return {};
    }
    LocalGameSummary made = SummarizeLocal(*saved);
    if (!CanBePlayedOn(made)) {
        RemoveFiles(name);
        return {};
    }
    try {
        disk_->Write(summary.filePath(), ToJson(made));
    } catch (const std::exception& error) {
        Db::LogWarning(std::string("The summary of a saved game is not kept: ") + error.what());
    }
    return made;
}

GamePtr SavedGames::Load(const QString& name) {
    const QString path = PathOf(Kind::Game, name);
    try {
        const GamePtr game = ReadGame(path);
        // A file that can't be read isn't damaged. After a backup was restored, it may belong to another user.
        if (game) game->UtcNow = FrameLoop::UtcNow;
        return game;
    } catch (...) {
        Db::LogException("A saved game cannot be read", std::current_exception());
        SetAside(name);
        return nullptr;
    }
}

GamePtr SavedGames::Open(const QString& name) {
    const GamePtr game = Load(name);
    if (!game || name == NameOf(game->Id)) return game;
    game->Id = Guid::NewGuid();
    try {
        Save(*game);
        Remove(name);
    } catch (...) {
        Db::LogException("A copied game keeps its file", std::current_exception());
    }
    return game;
}

void SavedGames::SetAside(const QString& name) const {
    const QString folder = disk_->Folder + "/games/damaged/" + QString::number(FrameLoop::UtcNow().Ticks) + '_';
    for (const Kind kind : {Kind::Game, Kind::Notes}) {
        const QString path = PathOf(kind, name);
        try {
            if (QFile::exists(path)) Move(path, folder + QFileInfo(path).fileName());
        } catch (...) {
            Db::LogException("It cannot be set aside either", std::current_exception());
        }
    }
    QFile::remove(PathOf(Kind::Summary, name));
}

void SavedGames::Remove(const QString& name) {
    const auto writing = TakeOver(name);
    RemoveFiles(name);
}

void SavedGames::RemoveFiles(const QString& name) const {
    for (const Kind kind : {Kind::Game, Kind::Summary, Kind::Notes}) QFile::remove(PathOf(kind, name));
}

QString SavedGames::Notes(const Guid& gameId) const { return ToQString(ReadText(PathOf(Kind::Notes, NameOf(gameId)))); }

void SavedGames::SaveNotes(const Guid& gameId, const QString& notes) {
    const QString path = PathOf(Kind::Notes, NameOf(gameId));
    // The player hasn't seen notes that can't be read, and doesn't mean to replace them.
    if (QFile::exists(path) && !ReadText(path)) throw std::runtime_error("The older notes cannot be read");
    disk_->Write(path, notes.toStdString());
}

void SavedGames::SaveForDevelopers(const Game& game) {
    disk_->Write(
        disk_->Folder + "/debuggames/" + QString::number(FrameLoop::UtcNow().Ticks) + '_' + NameOf(game.Id) + ".gam",
        SaveGame(game));
}

}  // namespace ulvar
