#include "client/game/chat/NotesPanelManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/commands/lifecycle/SavedGames.h"
#include "client/core/Db.h"
#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/online/Calls.h"

namespace ulvar {

namespace {

void TellThatNotesAreLost(const std::string& why) {
    Db::LogError("The notes were not kept: " + why);
    ports::NotificationsManager::Instance().NewNotification(Translate("Notes/NotKept"));
}

}  // namespace

bool NotesPanelManager::Show() {
    if (!Shown()) Load();
    return GamePanel::Show();
}

void NotesPanelManager::Load() {
    const Game& game = *GameHolder::Instance().CurrentGame().Data;
    gameId_ = game.Id;
    isLocal_ = game.MetaGameInfos.GameType == GameType::Local;
    text_.clear();
    isEditable_ = false;
    const int load = ++loading_;
    if (isLocal_) return Take(SavedGames::Instance().Notes(gameId_));

    EmptySignal question;
    question.GameId = gameId_;
    const Promise<StringSignal> notes = ports::Platform::Instance().Call(GameCalls::GetNotesForGame, question);
    notes.Done(this, [this, load](const StringSignal& reply) {
        if (load == loading_) Take(QString::fromStdString(reply.String.value_or("")));
    });
    notes.Fail(this, [](const StringSignal& reply) { Db::LogError("No notes: " + reply.Error.value_or("")); });
}

void NotesPanelManager::Take(const QString& text) {
    text_ = text;
    isEditable_ = true;
    Redraw();
}

void NotesPanelManager::submit(const QString& text) {
    if (!isEditable_ || text == text_) return;
    text_ = text;
    if (isLocal_) {
        try {
            SavedGames::Instance().SaveNotes(gameId_, text);
        } catch (const std::exception& error) {
            TellThatNotesAreLost(error.what());
        }
        return;
    }
    StringSignal notes;
    notes.GameId = gameId_;
    notes.String = text.toStdString();
    ports::Platform::Instance().Call(GameCalls::SetNotesForGame, notes).Fail(this, [](const EmptySignal& reply) {
        TellThatNotesAreLost(reply.Error.value_or(""));
    });
}

}  // namespace ulvar
