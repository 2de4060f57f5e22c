/*
 * Edits the notes of one game and carries them to the disk or to the platform. Load gives text_
 * and kept_ the same value and write changes only text_, so a difference between them means that
 * there is something to save. Keep writes local notes to the disk and puts all others into
 * letters_. Send then reads what the platform has, joins it with the letter if needed, and lets
 * Write replace it. A letter stays until its newest answer is a success, and SendAgain repeats
 * those that failed.
 */
#include "client/game/chat/NotesPanelManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/commands/display/Advice.h"
#include "client/commands/lifecycle/SavedGames.h"
#include "client/core/Db.h"
#include "client/core/Texts.h"
#include "client/core/ToQString.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"

#include <QGuiApplication>

namespace ulvar {

namespace {

constexpr double SecondsUntilNextTry = 5;
constexpr double SecondsUntilSentAgain = 60;

Promise<StringSignal> AskForNotes(const Guid& gameId) {
    EmptySignal question;
    question.GameId = gameId;
    return ports::Platform::Instance().Call(GameCalls::GetNotesForGame, question);
}

}  // namespace

NotesPanelManager::NotesPanelManager() {
    // The notes are saved when the user goes to another program, because the user may not come back.
    connect(qGuiApp, &QGuiApplication::applicationStateChanged, this, &NotesPanelManager::Keep);
    connect(qGuiApp, &QGuiApplication::aboutToQuit, this, &NotesPanelManager::SendAll);
    ports::LPManager& messages = ports::LPManager::Instance();
    messages.AddListener<ports::LineIsBack>(this, [this](const auto&) {
        SendAgain();
        // A panel that is open but not editable is still without its notes, so it loads them now.
        if (Shown() && !isEditable_) Load();
    });
    messages.AddListener<ports::SignedOut>(this, [this](const auto&) {
        letters_.clear();
        // Local notes lie on the disk and don't depend on an account, so they stay on screen.
        if (!isLocal_) Forget();
    });
}

bool NotesPanelManager::Show() {
    // Help lies in the same place.
    CloseHelp();
    // An open panel isn't loaded again, because that could replace the text which the user is
    // writing.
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
    // Text that could not be saved is newer than any stored notes, so the panel opens with it as
    // it stands. This happens when SaveNotes has thrown for a local game.
    const bool isStillToKeep = gameId_ == game.Id && text_ != kept_;
    if (isStillToKeep) return;
    Forget();
    gameId_ = game.Id;
    isLocal_ = game.MetaGameInfos.GameType == GameType::Local;
    isShared_ = played->LocalPlayers.size() > 1;
    if (isLocal_) return Take(SavedGames::Instance().Notes(gameId_));
    // A letter still waiting here is newer than the notes on the platform, so they aren't asked
    // for.
    if (const auto letter = letters_.find(gameId_); letter != letters_.end()) return Take(letter->second.Text);

    const Promise<StringSignal> notes = AskForNotes(gameId_);
    notes.Done(this, [this](const StringSignal& reply) { Take(ToQString(reply.String)); });
    notes.Fail(this, [this](const StringSignal& reply) {
        Db::LogError("No notes: " + reply.Error.value_or(""));
        FrameLoop::Instance().After(SecondsUntilNextTry, CurrentVisit(), [this] {
            // Nothing is tried while offline, because the LineIsBack listener loads the notes
            // then.
            if (Shown() && ports::Platform::Instance().IsOnline()) Load();
        });
    });
}

void NotesPanelManager::Forget() {
    BeginVisit();
    gameId_ = {};
    // Both texts are cleared together. Otherwise the next Keep would take the difference for a
    // change and save it.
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
    // Text that comes before the notes have loaded is dropped, because saving it would replace
    // notes that the user hasn't seen.
    if (isEditable_) text_ = text;
}

void NotesPanelManager::Keep() {
    if (text_ == kept_) return;
    if (isLocal_) {
        try {
            SavedGames::Instance().SaveNotes(gameId_, text_);
            // This comes after the save, so that text_ still differs when SaveNotes throws and the
            // next Keep tries again.
            kept_ = text_;
        } catch (const std::exception& error) {
            Db::LogError(std::string("The notes were not kept: ") + error.what());
            ShowNotice(Translate("Notes/NotKept"));
        }
        return;
    }
    Letter& letter = letters_[gameId_];
    // Older collects the texts that this device has replaced. If the user loads "a" and saves "ab"
    // and then "abc" before the platform has answered, it holds "a" and "ab". Finding either of
    // them on the platform means that no other device has changed the notes.
    letter.Older += kept_;
    letter.Text = kept_ = text_;
    Send(gameId_);
}

void NotesPanelManager::Send(const Guid& gameId) {
    const Promise<StringSignal> notes = AskForNotes(gameId);
    // The question counts as the letter's answer too, so that a failed read also leads to another
    // try.
    Await(gameId, notes);
    notes.Done(Anywhere(), [this, gameId](const StringSignal& reply) {
        const auto found = letters_.find(gameId);
        // The letter may be gone by now, through signing out or because an earlier write has
        // succeeded.
        if (found == letters_.end()) return;
        Letter& letter = found->second;
        const QString there = ToQString(reply.String);
        // With "a" in Older and "ab" as the new text, finding "ac" on the platform gives "ac", an
        // empty line, and "ab". Text that is already part of the letter isn't put in twice.
        if (!letter.Older.contains(there) && !letter.Text.contains(there)) {
            letter.Text.prepend(there + "\n\n");
            if (gameId_ == gameId) {
                // The user may have written more since the letter was made. So text_ gets the
                // addition itself and keeps the newer words, while kept_ follows the letter.
                text_.prepend(there + "\n\n");
                kept_ = letter.Text;
                Redraw();
            }
        }
        Write(gameId);
    });
}

Promise<> NotesPanelManager::Write(const Guid& gameId) {
    StringSignal notes;
    notes.GameId = gameId;
    notes.String = letters_[gameId].Text.toStdString();
    const Promise<EmptySignal> answer = ports::Platform::Instance().Call(GameCalls::SetNotesForGame, notes);
    Await(gameId, answer);
    answer.Done(Anywhere(), [this, gameId] {
        Db::Log("Notes Saved.");
        const auto letter = letters_.find(gameId);
        // Answer may by now belong to a newer text that is still on its way. The letter then has
        // to stay, or that text would be lost if sending it fails.
        if (letter != letters_.end() && letter->second.Answer.IsResolved()) letters_.erase(letter);
    });
    return answer;
}

/// Of several answers only the newest counts.
void NotesPanelManager::Await(const Guid& gameId, const Promise<>& answer) {
    letters_[gameId].Answer = answer;
    answer.Fail(Anywhere(), [this] {
        Db::LogError("The notes were not kept");
        // One waiting task is enough for all games, because SendAgain goes through all letters.
        if (!retry_.IsWaiting())
            retry_ = FrameLoop::Instance().After(SecondsUntilSentAgain, this, [this] {
                // When a lost line is back, they are sent anyway.
                if (ports::Platform::Instance().IsOnline()) SendAgain();
            });
    });
}

void NotesPanelManager::SendAgain() {
    // The loop runs over a copy, because Send changes letters_. Letters whose answer is still
    // awaited are left alone.
    for (const auto& [gameId, letter] : std::map(letters_))
        if (letter.Answer.IsRejected()) Send(gameId);
}

Promise<> NotesPanelManager::SendAll() {
    // Keep comes first, so that the text on screen is among the letters that are written below.
    Keep();
    std::vector<Promise<>> answers;
    // Nobody waits for two answers. Those that are still awaited may have been lost, and the line may be back.
    for (const auto& [gameId, letter] : std::map(letters_)) answers.push_back(Write(gameId));
    return WhenAllEnd(answers);
}

}  // namespace ulvar
