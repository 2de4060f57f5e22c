#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/foundation/Dialogs.h"

#include <optional>

namespace ulvar {

/// Asks yes or no over any screen, one question at a time.
class YesNoActionPanelManager : public Manager, public ports::YesNoActionPanelManager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    Q_PROPERTY(QString text READ Text NOTIFY changed)
    Q_PROPERTY(QString yesText READ YesText NOTIFY changed)
    Q_PROPERTY(QString noText READ NoText NOTIFY changed)
    Q_PROPERTY(bool yesVisible READ IsYesVisible NOTIFY changed)
    Q_PROPERTY(bool noVisible READ IsNoVisible NOTIFY changed)
    Q_PROPERTY(bool canFold READ CanFold NOTIFY changed)
    Q_PROPERTY(bool yesFirst READ IsYesFirst NOTIFY changed)

public:
    Promise<bool> Show(const QString& text) override { return Ask({text}); }
    Promise<bool> ShowNamed(const QString& text, const QString& yes, const QString& no) override {
        return Ask({.Text = text, .YesText = yes, .NoText = no});
    }
    Promise<bool> ShowYesFirst(const QString& text) override { return Ask({.Text = text, .YesFirst = true}); }
    Promise<bool> ShowExclusively(const QString& text) override { return Ask({.Text = text, .Exclusive = true}); }
    void Init(const Question& question) override { Open(question, {}); }
    void Hide() override;
    bool Active() const override { return active_; }

    Q_INVOKABLE void ask(const QString& text, bool canFold = false);
    Q_INVOKABLE void answer(bool yes);
    Q_INVOKABLE void hide() { Hide(); }
    Q_INVOKABLE void toggleVisibility();

    const QString& Text() const { return question_.Text; }
    QString YesText() const;
    QString NoText() const;
    bool IsYesVisible() const { return !question_.HideYes; }
    bool IsNoVisible() const { return !question_.HideNo; }
    bool CanFold() const { return question_.CanFold; }
    bool IsYesFirst() const { return question_.YesFirst; }
    Tweener* Panel() { return &tweener_; }

Q_SIGNALS:
    void changed();

private:
    Promise<bool> Ask(Question question);
    void Open(const Question& question, const Deferred<bool>& awaited);
    /// Whether the dialog is closing or closed. A question can't be answered any more then.
    bool IsLeaving() const { return tweener_.Current() == "Exit"; }

    Tweener tweener_{{"Hide"}};
    Question question_;
    bool active_ = false;
    Deferred<bool> awaited_;
    std::optional<bool> answer_;
};

}  // namespace ulvar
