#pragma once

// This include stands before those of the rules, because Qt's build tool can't read their headers otherwise.
#include <QString>

#include "client/ports/Games.h"
#include "client/tutorial/lessons/GuideDialog.h"
#include "client/tutorial/lessons/Lesson.h"
#include "client/tutorial/lessons/PhaseBlock.h"
#include "client/tutorial/lessons/QuestionWatch.h"
#include "client/tutorial/lessons/StepGate.h"
#include "client/tutorial/lessons/SwellingParts.h"
#include "client/tutorial/lessons/TutorialPointer.h"
#include "rules/model/Vocabulary.h"

namespace ulvar {

/// The two players of a lesson, in seat order.
enum class LessonSeat { Learner, Tutor };

/// Plays the lessons on the game's own screen, step by step. The learner may do only what the guide waits for. The
/// tutor's moves are sent to the rules like those of any player. With each step the callbacks of the step before end.
class TutorialManager : public Manager, public ports::TutorialManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The tutorial's room has it")
    Q_PROPERTY(ulvar::GuideDialog* dialog READ DialogOrNull CONSTANT)
    Q_PROPERTY(ulvar::TutorialPointer* pointer READ PointerOrNull CONSTANT)
    Q_PROPERTY(QString progress READ Progress NOTIFY stepped)

public:
    // The game's screen
    bool InTutorial() const override { return lesson_; }
    bool OnlyReads() const override { return Dialog.OnlyReads(); }
    QString Prompt() const override { return Dialog.Prompt(); }
    bool Allows(Step step, const StepSubject& subject) const override;
    void Happened(Step step, const StepSubject& subject) override;
    int FocusPlayerIndex() const override { return static_cast<int>(focus_); }
    int AllowedIncreaseExchangeValue() const override { return Steps.AwaitedNumber(); }
    void OnCommand(const ICommand& command) override;
    Promise<> WaitForIncomePhaseBlock() override { return IncomePhase.Pass(); }
    Promise<> WaitForVessaPhaseBlock() override { return VessaPhase.Pass(); }
    void ReleaseBlocks() override;
    bool HoldsPhase() const override { return IncomePhase.IsSet() || VessaPhase.IsSet(); }

    Q_INVOKABLE bool isOnWayOut(const QPointF& place) const;
    Q_INVOKABLE void openMenu();

    // The course of a lesson
    Promise<> StartTutorial(int number) override;
    void Reset() override;
    /// Goes on with the step of this name, or with the chapter's end if it is null.
    void GoTo(const char* step);
    /// The names of the lesson and its present step, as in "FirstContact: TerraPlanets".
    QString Progress() const;

    // What steps are made of
    // The dialog and the pointer are children of this object, so that they outlive the QML items that show them.
    GuideDialog& Dialog = *new GuideDialog(this);
    TutorialPointer& Pointer = *new TutorialPointer(this);
    SwellingParts Swelling;
    StepGate Steps;
    QuestionWatch Questions;
    PhaseBlock IncomePhase;
    PhaseBlock VessaPhase;

    const Game& GameOnScreen() const;
    const Guid& IdOf(LessonSeat seat) const;
    /// Resolves after so many seconds, unless the lesson ends or goes to another step before.
    Promise<> Rest(double seconds);
    void Answer(LessonSeat seat, const std::vector<Enumerated>& choices);
    void Answer(LessonSeat seat, int answer);
    void Answer(LessonSeat seat, const std::vector<int>& answer);
    void EndTurn(LessonSeat seat);
    /// Puts the strip of this seat first.
    void SetFocus(LessonSeat seat);

Q_SIGNALS:
    void stepped();

private:
    GuideDialog* DialogOrNull() { return &Dialog; }
    TutorialPointer* PointerOrNull() { return &Pointer; }

    GamePtr LoadGame(int number) const;
    void Open(const GamePtr& game);
    void Begin();
    void Play(const std::vector<Beat>& beats, std::size_t next, std::function<void()> end);
    void PlayStep(std::size_t step);
    void EndOfChapter();

    const Lesson* lesson_ = nullptr;
    std::size_t step_ = 0;
    LessonSeat focus_ = LessonSeat::Learner;
};

}  // namespace ulvar
