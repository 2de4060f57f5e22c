#include "client/commands/lifecycle/SavedGames.h"

#include "client/stage/FrameLoop.h"
#include "rules/model/Json.h"
#include "rules/protocol/StoredGame.h"

#include <QDir>
#include <QFileInfo>
#include <QSaveFile>
#include <QStandardPaths>
#include <filesystem>

namespace ulvar {

namespace {

constexpr char ByteOrderMark[] = "\xEF\xBB\xBF";

/// Nothing when there is no such file.
std::optional<std::string> ReadText(const QString& path) {
    QFile file(path);
    if (!file.open(QFile::ReadOnly)) return {};
    std::string text = file.readAll().toStdString();
    if (text.starts_with(ByteOrderMark)) text.erase(0, sizeof(ByteOrderMark) - 1);
    return text;
}

/// Replaces what is there.
void Move(const QString& from, const QString& to) {
    QDir().mkpath(QFileInfo(to).path());
    std::filesystem::rename(from.toStdU16String(), to.toStdU16String());
}

bool CanBePlayedOn(const CompactGame& game) { return game.GameType == GameType::Local && !game.GameEnded; }

}  // namespace

SavedGames::SavedGames(const QString& folder)
    : folder_(folder.isEmpty() ? QStandardPaths::writableLocation(QStandardPaths::AppDataLocation) : folder) {
    // What somebody who was cut off had begun to write.
    QDir(folder_ + "/games/drafts").removeRecursively();
}

QString SavedGames::PathOf(Kind kind, const QString& name) const {
    if (name.contains('/') || name.contains('\\')) throw std::runtime_error("No name of a game: " + name.toStdString());
    switch (kind) {
    case Kind::Summary: return folder_ + "/games/compact/" + name + ".gam.comp";
    case Kind::Notes: return folder_ + "/games/notes/" + name + ".txt";
    default: return folder_ + "/games/" + name + ".gam";
    }
}

void SavedGames::Write(const QString& path, const std::string& text) const {
    // Not beside the file: whatever lies there is taken for a game.
    const QString draftPath = folder_ + "/games/drafts/" + QFileInfo(path).fileName();
    QDir().mkpath(QFileInfo(draftPath).path());
    QSaveFile draft(draftPath);
    const bool isWritten = draft.open(QFile::WriteOnly) && draft.write(ByteOrderMark) > 0 &&
                           draft.write(text.data(), static_cast<qint64>(text.size())) >= 0 && draft.commit();
    if (!isWritten) throw std::runtime_error(path.toStdString() + ": " + draft.errorString().toStdString());
    Move(draftPath, path);
}

void SavedGames::Save(const Game& game) {
    const QString name = NameOf(game.Id);
    // A summary that is older than its game is made anew, so it has to come second.
    Write(PathOf(Kind::Game, name), SaveGame(game));
    Write(PathOf(Kind::Summary, name), ToJson(SummarizeLocal(game)));
}

QStringList SavedGames::Names() const {
    QStringList names;
    for (const QFileInfo& file : QDir(folder_ + "/games").entryInfoList({"*.gam"}, QDir::Files, QDir::Time)) {
        names << file.completeBaseName();
    }
    return names;
}

std::optional<LocalGameSummary> SavedGames::Summary(const QString& name) {
    const QFileInfo game(PathOf(Kind::Game, name));
    const QFileInfo summary(PathOf(Kind::Summary, name));
    if (summary.exists() && summary.lastModified() >= game.lastModified()) {
        try {
            auto known = FromJson<LocalGameSummary>(ReadText(summary.filePath()).value_or(""));
            if (CanBePlayedOn(known)) return known;
            Remove(name);
            return {};
        } catch (const std::exception& error) {
            Db::LogWarning("The summary of a saved game is made anew: " + std::string(error.what()));
        }
    }

    const GamePtr saved = Load(name);
    if (!saved) return {};
    LocalGameSummary made = SummarizeLocal(*saved);
    if (!CanBePlayedOn(made)) {
        Remove(name);
        return {};
    }
    try {
        Write(summary.filePath(), ToJson(made));
    } catch (const std::exception& error) {
        Db::LogWarning(std::string("The summary of a saved game is not kept: ") + error.what());
    }
    return made;
}

GamePtr SavedGames::Load(const QString& name) {
    const auto text = ReadText(PathOf(Kind::Game, name));
    if (!text) return nullptr;
    try {
        const auto game = std::make_shared<Game>(LoadGame(*text));
        game->UtcNow = FrameLoop::UtcNow;
        return game;
    } catch (...) {
        Db::LogException("A saved game cannot be read", std::current_exception());
        SetAside(name);
        return nullptr;
    }
}

void SavedGames::SetAside(const QString& name) const {
    const QString folder = folder_ + "/games/damaged/" + QString::number(FrameLoop::UtcNow().Ticks) + '_';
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
    for (const Kind kind : {Kind::Game, Kind::Summary, Kind::Notes}) QFile::remove(PathOf(kind, name));
}

QString SavedGames::Notes(const Guid& gameId) const {
    return QString::fromStdString(ReadText(PathOf(Kind::Notes, NameOf(gameId))).value_or(""));
}

void SavedGames::SaveNotes(const Guid& gameId, const QString& notes) {
    Write(PathOf(Kind::Notes, NameOf(gameId)), notes.toStdString());
}

void SavedGames::SaveForDevelopers(const Game& game) {
    Write(folder_ + "/debuggames/" + QString::number(FrameLoop::UtcNow().Ticks) + '_' + NameOf(game.Id) + ".gam",
          SaveGame(game));
}

}  // namespace ulvar
