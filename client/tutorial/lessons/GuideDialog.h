#pragma once

#include "client/core/Promise.h"
#include "client/foundation/transitions/Tweener.h"

namespace ulvar {

/// The guide's dialog beside the board. The learner reads a text and clicks, answers a question, or does a task.
class GuideDialog : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The tutorial has it")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    Q_PROPERTY(QString numeral READ Numeral NOTIFY changed)
    Q_PROPERTY(QString title READ Title NOTIFY changed)
    Q_PROPERTY(QStringList paragraphs READ Paragraphs NOTIFY changed)
    Q_PROPERTY(QString picture READ Picture NOTIFY changed)
    Q_PROPERTY(bool isTask READ IsTask NOTIFY changed)
    Q_PROPERTY(bool speaksOfLog READ SpeaksOfLog NOTIFY changed)
    Q_PROPERTY(bool blocksScreen READ BlocksScreen NOTIFY changed)
    Q_PROPERTY(bool onlyReads READ OnlyReads NOTIFY changed)
    Q_PROPERTY(bool canContinue READ CanContinue NOTIFY changed)
    Q_PROPERTY(bool hasYes READ HasYes NOTIFY changed)
    Q_PROPERTY(bool hasNo READ HasNo NOTIFY changed)

public:
    using Manager::Manager;

    /// Chooses the chapter whose number and title are shown. The first chapter is 0.
    void SetChapter(int chapter);
    /// Shows a picture under the text until another picture replaces it. An empty name removes the picture.
    void SetPicture(const QString& name);
    /// Moves the dialog away from the log while the guide speaks of the log.
    void SetSpeaksOfLog(bool speaks);

    /// Shows a text. Resolves when the learner has read it and clicked. Nothing else takes clicks meanwhile.
    Promise<> Read(const QString& text);
    /// Shows a task, which the learner does on the screen.
    void Say(const QString& text);
    /// Shows a text while the learner watches a move.
    void Tell(const QString& text);
    /// Shows a text with one button. Resolves when the learner presses it. The rest of the screen stays usable.
    Promise<> Continue(const QString& text);
    Promise<bool> Ask(const QString& text);
    void Hide();

    /// Goes on after a text that has been read. A click anywhere on the screen, Enter and the space bar lead here.
    Q_INVOKABLE void proceed();
    Q_INVOKABLE void answer(bool yes);

    /// How fast the learner reads. At 1 a text can be clicked away after a second for each eight words and a moment to
    /// look.
    double ReadingSpeed = 1;
    /// Whether texts that are only read go away without a click.
    bool ContinuesByItself = false;

    Tweener* Panel() { return &tweener_; }
    QString Numeral() const;
    QString Title() const;
    QStringList Paragraphs() const { return text_.split('\n', Qt::SkipEmptyParts); }
    const QString& Picture() const { return picture_; }
    bool IsTask() const { return kind_ == Kind::Task; }
    bool SpeaksOfLog() const { return speaksOfLog_; }
    bool BlocksScreen() const { return kind_ == Kind::Reading || kind_ == Kind::Watching; }
    /// Whether the guide speaks without giving a task, so that the rules' questions have to wait.
    bool OnlyReads() const { return kind_ != Kind::None && !IsTask(); }
    bool CanContinue() const { return canContinue_; }
    /// Tells the learner how to go on. Empty while the learner still reads.
    QString Prompt() const;
    bool HasYes() const { return kind_ == Kind::OneButton || kind_ == Kind::YesNo; }
    bool HasNo() const { return kind_ == Kind::YesNo; }

private:
    enum class Kind { None, Reading, Watching, Task, OneButton, YesNo };

    void Show(const QString& text, Kind kind);
    void Change();
    Promise<bool> ShowAnswers(const QString& text, Kind kind);
    double ReadingSeconds() const;

    Tweener tweener_;
    int chapter_ = 0;
    QString text_;
    QString picture_;
    bool speaksOfLog_ = false;
    Kind kind_ = Kind::None;
    bool canContinue_ = false;
    /// The wait and the promise belong to the text on the screen. They end with it.
    FrameTask reading_;
    Deferred<bool> answered_;
};

}  // namespace ulvar
