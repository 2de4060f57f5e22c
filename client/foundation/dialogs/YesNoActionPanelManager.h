/*
 * Gives QML and the rest of the client the same dialog: the lowercase invokables pass on to the
 * port's methods, and the text and flag properties read from the current question. Show replaces
 * that question as a whole, so one signal serves all of these properties.
 */
#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/foundation/Dialogs.h"

namespace ulvar {

/// Asks yes or no over any screen, one question at a time.
class YesNoActionPanelManager : public Manager, public ports::YesNoActionPanelManager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    Q_PROPERTY(QString text READ Text NOTIFY changed)
    Q_PROPERTY(QString yesText READ YesText NOTIFY changed)
    Q_PROPERTY(QString noText READ NoText NOTIFY changed)
    Q_PROPERTY(bool noVisible READ IsNoVisible NOTIFY changed)
    Q_PROPERTY(bool canFold READ CanFold NOTIFY changed)
    Q_PROPERTY(bool yesFirst READ IsYesFirst NOTIFY changed)

public:
    // Rejects at once and shows nothing while the current question is exclusive.
    Promise<bool> Show(const Question& question) override;
    void Answer(bool yes) override;
    void Hide() override;
    // Answer settles the promise only after the exit transition, so an answered question still
    // counts as active until then.
    bool Active() const override { return !answer_.IsFulfilled(); }

    // Drops the promise, so the caller doesn't learn the answer from this call.
    Q_INVOKABLE void ask(const QString& text, bool canFold = false) { Show({.Text = text, .CanFold = canFold}); }
    Q_INVOKABLE void answer(bool yes) { Answer(yes); }
    Q_INVOKABLE void hide() { Hide(); }
    Q_INVOKABLE void toggleVisibility();

    const QString& Text() const { return question_.Text; }
    QString YesText() const;
    QString NoText() const;
    bool IsNoVisible() const { return !question_.OnlyTells; }
    bool CanFold() const { return question_.CanFold; }
    bool IsYesFirst() const { return question_.YesFirst; }
    Tweener* Panel() { return &tweener_; }

private:
    /// Whether the dialog is closing or closed. A question can't be answered any more then.
    bool IsLeaving() const { return tweener_.Current() == "Exit"; }

    Tweener tweener_{{"Hide"}};
    // Keeps its texts after an answer, because the dialog still shows them while it closes.
    Question question_;
    // Starts out rejected, as nobody waits for an answer before the first Show.
    Deferred<bool> answer_ = Deferred<bool>().Reject();
};

}  // namespace ulvar
