/*
 * Runs a lesson from the loading of its stored game to the question whether to go on with the next
 * chapter. StartTutorial clears the old state, makes the game current and opens the screen; Begin
 * then plays the setup, and PlayStep takes one step after another. Both hand their beats to Play,
 * which chains them by their promises. Meanwhile Allows, Happened and OnCommand pass the learner's
 * doings to the step gate and the question watch, which let waiting beats go on. BeginVisit
 * separates the steps, so that callbacks of an earlier step don't act on a later one.
 */
#include "client/tutorial/lessons/TutorialManager.h"

#include "client/commands/core/AnswerCommands.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/Lifecycle.h"
#include "client/commands/core/MessageManager.h"
#include "client/core/BuiltInFile.h"
#include "client/core/ParameterHolder.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/board/Board.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/game/Chat.h"
#include "client/ports/game/Players.h"
#include "client/ports/game/Screen.h"
#include "client/ports/menu/Start.h"
#include "client/stage/Pause.h"
#include "client/tutorial/lessons/ScreenParts.h"
#include "rules/protocol/StoredGame.h"
#include "rules/protocol/ZipHelper.h"

namespace ulvar {

using ParameterHolder::GUIMovementDuration;

namespace {

Promise<> PlayTransition(const char* name) { return ports::TransitionQueueManager::Instance().Play(name); }

bool AnswersQuestion(Step step) {
    using enum Step;
    // The steps that answer a question of the rules. EndTurn isn't among them: OnCommand reports
    // it after the question watch has noticed the command itself.
    constexpr std::array answers{
        Undo, Pass, ConfirmPayment, PassivePowerGain, ConfirmExchange, ConfirmTechTile, ConfirmRoundBooster};
    return Contains(answers, step);
}

// Needs a game with at least two seats. With fewer, `at` throws, and StartTutorial treats that as
// a lesson that can't start.
void NameSeats(Game& game) {
    const auto nameSeat = [&game](std::size_t seat, const char* term) {
        game.Players[game.PlayerGuidsSorted.at(seat)].Name = Translate(term).toStdString();
    };
    nameSeat(0, "Tutorial/You");
    nameSeat(1, "Tutorial/Tutor");
}

}  // namespace

// The game's screen

bool TutorialManager::Allows(Step step, const StepSubject& subject) const {
    return !InTutorial() || Steps.Allows(step, subject);
}

void TutorialManager::Happened(Step step, const StepSubject& subject) {
    if (!InTutorial()) return;
    // The learner has answered the open question, although the answer is still on its way to the rules.
    if (AnswersQuestion(step)) Questions.Forget();
    // This comes after Forget, because the lesson may go on at once and wait for the next
    // question. It would otherwise find the answered question still open.
    Steps.Happened(step, subject);
}

void TutorialManager::OnCommand(const ICommand& command) {
    if (!InTutorial()) return;
    Questions.Notice(command);
    if (dynamic_cast<const RequestEndTurnCommand*>(&command)) Happened(Step::EndTurn, {});
}

void TutorialManager::ReleaseBlocks() {
    IncomePhase.Release();
    VessaPhase.Release();
}

bool TutorialManager::isOnWayOut(const QPointF& place) const {
    // A button that isn't visible has no place, so it can't match.
    return std::ranges::any_of(QStringList{"Menu", "close"}, [&](const QString& name) {
        const std::optional<QRectF> button = ScreenParts::PlaceOf(name);
        return button && button->contains(place);
    });
}

void TutorialManager::openMenu() { ports::GameScreen().ToMenuView(); }

// The start of a lesson

GamePtr TutorialManager::LoadGame(int number) const {
    const QByteArray packed = ReadBuiltIn(QString(":/games/Tutorial_%1.game").arg(number));
    const auto game = std::make_shared<Game>(ulvar::LoadGame(ZipHelper::UnzipText({packed.begin(), packed.end()})));
    NameSeats(*game);
    // Each save point is a game with players of its own, so the names have to be set there too.
    for (const std::shared_ptr<Game>& savePoint : *game->SavePoints) NameSeats(*savePoint);
    game->UtcNow = FrameLoop::UtcNow;
    return game;
}

// The promise doesn't wait for the screen to be ready. It also resolves after a failure, which is
// dealt with here by a notice and the return to the main menu.
Promise<> TutorialManager::StartTutorial(int number) {
    try {
        const Lesson* lesson = Lessons::Find(number);
        if (!lesson) throw std::runtime_error("There is no such lesson");
        // The game is loaded before Reset, so a lesson that can't be loaded leaves this object's
        // state as it was.
        const GamePtr game = LoadGame(number);
        // Reset gives the focus back to the learner, so a focus set before the start is kept here
        // and restored afterwards.
        const LessonSeat focus = focus_;
        Reset();
        focus_ = focus;
        lesson_ = lesson;
        step_ = 0;
        Open(game);
        return Resolved();
    } catch (...) {
        Db::LogException("A lesson does not start", std::current_exception(), this);
        ShowNotice(Translate("Tutorial/CannotStart"));
        Lifecycle::CloseGameAndGoToMainMenu();
        return Resolved();
    }
}

void TutorialManager::Open(const GamePtr& game) {
    GameHolder& games = GameHolder::Instance();
    // No game is current while the entry for this id is written or replaced.
    games.SetCurrentGameGuid({});
    // Only the first seat, the learner's, is a local player.
    games.Games[game->Id] = {.Data = game, .IsLocal = true, .LocalPlayers = {game->PlayerGuidsSorted.front()}};
    games.SetCurrentGameGuid(game->Id);

    ports::MenuScreen().Hide();
    ports::LoadingBlockerManager::Instance().HideBlock();
    ports::SoundManager::Instance().StartPlayingGameMusic();

    ports::GameScreen().BeginLoading();
    const Promise<> ready = ports::GameScreen().InitGameScreen();
    ports::GameScreen().BeginPlaying();
    ports::GameScreen().SetResetPoint(false);
    ports::GameScreen().LoadInteraction(game);
    // The callback is attached last, so Begin runs after LoadInteraction even if the screen was
    // ready at once.
    ready.Done(this, [this] { Begin(); });
}

void TutorialManager::Begin() {
    Dialog.SetChapter(lesson_->Chapter);
    const auto openCurtain = [this] {
        // Always lets the lesson begin even if the transition fails.
        PlayTransition("PlayStart").Always(this, [this] {
            Rest(2 * GUIMovementDuration).Done(this, [this] { PlayStep(0); });
        });
    };
    // openCurtain is captured by copy, because Begin may have returned long before the setup's
    // beats are done.
    Play(lesson_->Setup, 0, [=, this] { Rest(GUIMovementDuration).Done(this, openCurtain); });
}

// The steps of a lesson

void TutorialManager::Play(const std::vector<Beat>& beats, std::size_t next, std::function<void()> end) {
    // Beats that are resolved at once are played in this loop. At the first one that isn't, the
    // method returns, and the beat's callback continues behind it: if beats 0 and 1 are done at
    // once and beat 2 has to wait, Play is called again with `next` 3. The list is held by
    // reference in the meantime, so it must outlive the wait; the lists passed here belong to the
    // lesson.
    try {
        const QPointer<const QObject> thisStep(CurrentVisit());
        for (; next < beats.size(); ++next) {
            const Promise<> beat = beats[next](*this);
            // The beat may have led to another step, which then goes on alone.
            if (!thisStep) return;
            if (beat.IsResolved()) continue;
            beat.Done(this, [this, &beats, next, end] { Play(beats, next + 1, end); });
            // A beat that fails ends the lesson, as an exception does below.
            beat.Fail(this, [] { ports::GameScreen().ToMainMenuClicked(); });
            return;
        }
        // Still inside the try, so an error while the next step is being set up is logged here
        // too.
        end();
    } catch (...) {
        Db::LogException("A lesson cannot go on", std::current_exception(), this);
        ports::GameScreen().ToMainMenuClicked();
    }
}

void TutorialManager::PlayStep(std::size_t step) {
    // Ends the visit of the step before, so that its pending beats and rests can't go on beside
    // the new step.
    BeginVisit();
    step_ = step;
    Q_EMIT stepped();
    Swelling.Rest();
    // One past the last step stands for the chapter's end. step_ is set to it as well, and
    // Progress relies on that.
    if (step == lesson_->Steps.size()) return EndOfChapter();
    Db::Log(Progress());
    Play(lesson_->Steps[step].Beats, 0, [this] { PlayStep(step_ + 1); });
}

void TutorialManager::GoTo(const char* step) {
    // Null or an unknown name runs through to the number of steps, which PlayStep takes for the
    // chapter's end. Names are compared by their text, not by their pointers.
    std::size_t next = 0;
    while (next < lesson_->Steps.size() && (!step || std::string_view(lesson_->Steps[next].Name) != step)) ++next;
    PlayStep(next);
}

QString TutorialManager::Progress() const {
    if (!lesson_) return {};
    const char* step = step_ < lesson_->Steps.size() ? lesson_->Steps[step_].Name : "EndOfChapter";
    return QString("%1: %2").arg(lesson_->Name, step);
}

// The end of a lesson

void TutorialManager::EndOfChapter() {
    const int next = lesson_->Chapter + 1;
    // Stored before the question is asked, so the chapter counts as done whatever the learner
    // answers.
    Prefs().SetInt(QString("Tutorial%1").arg(lesson_->Chapter), 1);
    // Chapters count from 0. With three chapters, the last is 2, `next` becomes 3, and there is
    // nothing left to offer.
    if (next == Lessons::NumberOfChapters) return ports::GameScreen().ToMainMenuClicked();

    const Promise<bool> answer = ports::YesNoActionPanelManager::Instance().Show(
        {.Text = Translate("Tutorial/ContinueTutorial"), .YesFirst = true});
    answer.Done(this, [this, next](bool yes) {
        if (!yes) return ports::GameScreen().ToMainMenuClicked();
        PlayTransition("ToLoadingScreen").Always(this, [next] {
            MessageManager::Instance().DisplayStartTutorial(next);
        });
    });
    answer.Fail(this, [] { ports::GameScreen().ToMainMenuClicked(); });
}

void TutorialManager::Reset() {
    // Comes first, so that no callback of the running step meets a lesson_ that is null.
    BeginVisit();
    // From here on InTutorial is false, so Allows no longer blocks anything while the rest is
    // being closed.
    lesson_ = nullptr;
    focus_ = LessonSeat::Learner;
    Dialog.Hide();
    Pointer.Hide();
    Swelling.Rest();
    Steps.Close();
    Questions.Close();
    ReleaseBlocks();
    ports::InfoLayer::Instance().Hide();
    ports::GameScreen().Map().SpeakOf({});
    ports::GameScreen().Map().LightFloor({});
}

// What steps are made of

const Game& TutorialManager::GameOnScreen() const { return *GameHolder::Instance().CurrentGame().Data; }

// The enum's values serve as indices into the sorted players: Learner is 0 and Tutor is 1.
const Guid& TutorialManager::IdOf(LessonSeat seat) const {
    return GameOnScreen().PlayerGuidsSorted.at(static_cast<std::size_t>(seat));
}

Promise<> TutorialManager::Rest(double seconds) { return Pause(seconds, this); }

// The answers and EndTurn don't ask the step gate here, so the tutor can move while the learner's
// steps are closed.
void TutorialManager::Answer(LessonSeat seat, const std::vector<Enumerated>& choices) {
    MessageManager::Instance().RequestCompleteEnumList(IdOf(seat), choices, GameOnScreen().Id);
}
void TutorialManager::Answer(LessonSeat seat, int answer) {
    MessageManager::Instance().RequestCompleteInteger(IdOf(seat), answer, GameOnScreen().Id);
}
void TutorialManager::Answer(LessonSeat seat, const std::vector<int>& answer) {
    MessageManager::Instance().RequestCompleteIntegerList(IdOf(seat), answer, GameOnScreen().Id);
}
void TutorialManager::EndTurn(LessonSeat seat) {
    MessageManager::Instance().RequestEndTurn(IdOf(seat), GameOnScreen().Id);
}

void TutorialManager::SetFocus(LessonSeat seat) {
    focus_ = seat;
    ports::PlayerInfoManager::Instance().UpdatePlayerSeatOrder(IdOf(seat));
}

}  // namespace ulvar
