#include "client/game/chat/NotesPanelManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/commands/lifecycle/SavedGames.h"
#include "client/core/Db.h"
#include "client/core/Texts.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"

#include <QGuiApplication>

namespace ulvar {

namespace {

constexpr double SecondsUntilNextTry = 5;

void TellThatNotesAreNotKept(const std::string& why) {
    Db::LogError("The notes were not kept: " + why);
    ports::NotificationsManager::Instance().NewNotification(Translate("Notes/NotKept"));
}

}  // namespace

NotesPanelManager::NotesPanelManager() {
    // The notes are saved when the user goes to another program, because the user may not come back.
    connect(qGuiApp, &QGuiApplication::applicationStateChanged, this, &NotesPanelManager::Keep);
    connect(qGuiApp, &QGuiApplication::aboutToQuit, this, &NotesPanelManager::Keep);
    ports::LPManager& messages = ports::LPManager::Instance();
    messages.AddListener<ports::LineIsBack>(this, [this](const auto&) { SendAgain(); });
    messages.AddListener<ports::SignedOut>(this, [this](const auto&) {
        letters_.clear();
        if (!isLocal_) Forget();
    });
}

bool NotesPanelManager::Show() {
    if (!Shown()) Load();
    return GamePanel::Show();
}

void NotesPanelManager::Hide() {
    // The user may have opened notes that could not be saved only to try again.
    if (Shown()) text_ == kept_ ? SendAgain() : Keep();
    GamePanel::Hide();
}

void NotesPanelManager::Load() {
    const GameData* played = GameHolder::PlayedGameOrNull();
    if (!played) throw std::runtime_error("No game is played");
    const Game& game = *played->Data;
    const bool isStillToKeep = gameId_ == game.Id && text_ != kept_;
    if (isStillToKeep) return;
    Forget();
    gameId_ = game.Id;
    isLocal_ = game.MetaGameInfos.GameType == GameType::Local;
    isShared_ = played->LocalPlayers.size() > 1;
    if (isLocal_) return Take(SavedGames::Instance().Notes(gameId_));
    if (const auto letter = letters_.find(gameId_); letter != letters_.end()) {
        Take(letter->second.Text);
        // They are sent again when the panel closes.
        if (letter->second.IsRefused) kept_.clear();
        return;
    }

    EmptySignal question;
    question.GameId = gameId_;
    const Promise<StringSignal> notes = ports::Platform::Instance().Call(GameCalls::GetNotesForGame, question);
    notes.Done(this, [this](const StringSignal& reply) { Take(QString::fromStdString(reply.String.value_or(""))); });
    notes.Fail(this, [this](const StringSignal& reply) {
        Db::LogError("No notes: " + reply.Error.value_or(""));
        FrameLoop::Instance().After(SecondsUntilNextTry, CurrentVisit(), [this] {
            if (Shown()) Load();
        });
    });
}

void NotesPanelManager::Forget() {
    BeginVisit();
    gameId_ = {};
    text_ = kept_ = {};
    isEditable_ = false;
    Redraw();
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
            TellThatNotesAreNotKept(error.what());
        }
        return;
    }
    kept_ = text_;
    Send(gameId_, text_);
}

void NotesPanelManager::Send(const Guid& gameId, const QString& text) {
    StringSignal notes;
    notes.GameId = gameId;
    notes.String = text.toStdString();
    const Promise<EmptySignal> answer = ports::Platform::Instance().Call(GameCalls::SetNotesForGame, notes);
    letters_.insert_or_assign(gameId, Letter{text, answer});
    // Of several answers only that to the newest notes counts.
    answer
        .Done(Anywhere(),
              [this, gameId] {
                  Db::Log("Notes Saved.");
                  const auto letter = letters_.find(gameId);
                  if (letter != letters_.end() && letter->second.Answer.IsResolved()) letters_.erase(letter);
              })
        .Fail(Anywhere(), [this, gameId](const EmptySignal& reply) {
            const auto letter = letters_.find(gameId);
            if (letter == letters_.end() || !letter->second.Answer.IsRejected()) return;
            TellThatNotesAreNotKept(reply.Error.value_or(""));
            // The platform may refuse them each time, for example because the game is gone.
            letter->second.IsRefused = ports::Platform::Instance().HasRefused(reply);
        });
}

void NotesPanelManager::SendAgain() {
    for (const auto& [gameId, letter] : std::map(letters_))
        if (letter.Answer.IsRejected() && !letter.IsRefused) Send(gameId, letter.Text);
}

Promise<> NotesPanelManager::SendAll() {
    // Answers that are still awaited may have been lost, and the line may be back.
    for (const auto& [gameId, letter] : std::map(letters_))
        if (!letter.IsRefused) Send(gameId, letter.Text);
    Keep();
    std::vector<Promise<>> answers;
    for (const auto& [gameId, letter] : letters_)
        if (!letter.IsRefused) answers.push_back(letter.Answer);
    return WhenAllEnd(answers);
}

}  // namespace ulvar
