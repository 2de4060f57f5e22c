#pragma once

#include "client/core/Promise.h"
#include "client/foundation/transitions/Tweener.h"

namespace ulvar {

/// What the guide says, beside the board. The learner reads and clicks, answers, or does on the screen what it says.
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

    /// Which chapter it is, counted from 0.
    void SetChapter(int chapter);
    /// Under the text, until another takes its place; an empty name takes it away.
    void SetPicture(const QString& name);
    /// It moves out of the way of what it speaks of.
    void SetSpeaksOfLog(bool speaks);

    /// Ends when the text has been read and clicked away. Nothing else on the screen takes clicks.
    Promise<> Read(const QString& text);
    /// The learner does what it says.
    void Say(const QString& text);
    /// The learner watches.
    void Tell(const QString& text);
    /// Ends with a click on its button. The rest of the screen can be used meanwhile.
    Promise<> Continue(const QString& text);
    Promise<bool> Ask(const QString& text);
    void Hide();

    /// A click anywhere, or the space key.
    Q_INVOKABLE void proceed();
    Q_INVOKABLE void answer(bool yes);

    /// How fast people read; 1 gives them a second for each eight words, and a moment to look.
    double ReadingSpeed = 1;
    /// Texts that are only read go away without a click.
    bool ContinuesByItself = false;

    Tweener* Panel() { return &tweener_; }
    QString Numeral() const;
    QString Title() const;
    QStringList Paragraphs() const { return text_.split('\n', Qt::SkipEmptyParts); }
    const QString& Picture() const { return picture_; }
    bool IsTask() const { return kind_ == Kind::Task; }
    bool SpeaksOfLog() const { return speaksOfLog_; }
    bool BlocksScreen() const { return kind_ == Kind::Reading || kind_ == Kind::Watching; }
    /// There is nothing to answer but the guide, who may let people look around.
    bool OnlyReads() const { return kind_ != Kind::None && !IsTask(); }
    bool CanContinue() const { return canContinue_; }
    /// How to go on, once the text has been read.
    QString Prompt() const;
    bool HasYes() const { return kind_ == Kind::OneButton || kind_ == Kind::YesNo; }
    bool HasNo() const { return kind_ == Kind::YesNo; }

Q_SIGNALS:
    void changed();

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
    /// What still waits belongs to the text that is shown; another text, or none, ends it.
    FrameTask reading_;
    Deferred<bool> answered_;
};

}  // namespace ulvar
