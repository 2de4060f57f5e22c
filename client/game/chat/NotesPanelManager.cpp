#include "client/game/chat/NotesPanelManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/commands/lifecycle/SavedGames.h"
#include "client/core/Db.h"
#include "client/core/Texts.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/online/Calls.h"

#include <QGuiApplication>

namespace ulvar {

namespace {

void TellThatNotesAreLost(const std::string& why) {
    Db::LogError("The notes were not kept: " + why);
    ports::NotificationsManager::Instance().NewNotification(Translate("Notes/NotKept"));
}

}  // namespace

NotesPanelManager::NotesPanelManager() {
    // The notes are saved when the user goes to another program, because the user may not come back.
    connect(qGuiApp, &QGuiApplication::applicationStateChanged, this, &NotesPanelManager::Keep);
    connect(qGuiApp, &QGuiApplication::aboutToQuit, this, &NotesPanelManager::Keep);
}

bool NotesPanelManager::Show() {
    if (!Shown()) Load();
    return GamePanel::Show();
}

void NotesPanelManager::Hide() {
    if (Shown()) Keep();
    GamePanel::Hide();
}

void NotesPanelManager::Load() {
    const GameData* played = GameHolder::PlayedGameOrNull();
    if (!played) throw std::runtime_error("No game is played");
    const Game& game = *played->Data;
    const bool isStillToKeep = gameId_ == game.Id && text_ != kept_;
    if (isStillToKeep) return;
    gameId_ = game.Id;
    isLocal_ = game.MetaGameInfos.GameType == GameType::Local;
    isShared_ = played->LocalPlayers.size() > 1;
    text_ = kept_ = {};
    isEditable_ = false;
    BeginVisit();
    if (isLocal_) return Take(SavedGames::Instance().Notes(gameId_));

    EmptySignal question;
    question.GameId = gameId_;
    const Promise<StringSignal> notes = ports::Platform::Instance().Call(GameCalls::GetNotesForGame, question);
    notes.Done(this, [this](const StringSignal& reply) { Take(QString::fromStdString(reply.String.value_or(""))); });
    notes.Fail(this, [](const StringSignal& reply) { Db::LogError("No notes: " + reply.Error.value_or("")); });
}

void NotesPanelManager::Take(const QString& text) {
    text_ = kept_ = text;
    isEditable_ = true;
    Redraw();
}

void NotesPanelManager::write(const QString& text) {
    if (isEditable_) text_ = text;
}

void NotesPanelManager::Keep() {
    if (text_ == kept_) return;
    if (isLocal_) {
        try {
            SavedGames::Instance().SaveNotes(gameId_, text_);
            kept_ = text_;
        } catch (const std::exception& error) {
            TellThatNotesAreLost(error.what());
        }
        return;
    }
    StringSignal notes;
    notes.GameId = gameId_;
    notes.String = text_.toStdString();
    const QString before = std::exchange(kept_, text_);
    ports::Platform::Instance()
        .Call(GameCalls::SetNotesForGame, notes)
        .Done([] { Db::Log("Notes Saved."); })
        .Fail(this, [this, before] { kept_ = before; })
        .Fail(Anywhere(), [](const EmptySignal& reply) { TellThatNotesAreLost(reply.Error.value_or("")); });
}

}  // namespace ulvar
