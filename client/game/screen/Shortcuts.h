#pragma once

#include "client/ports/game/Keys.h"

#include <QKeyEvent>

namespace ulvar {

class ActionBarManager;
class Tweener;

/// The keys of the game screen: letters for its parts, numbers for its players, and arrows that move the board. The
/// screen gets only keys that no field or dialog uses. It also tells what the action bar asks, so that the focus can
/// follow the questions when the user plays by keys.
class Shortcuts : public ports::GameKeys {
public:
    Shortcuts(const Tweener& frame, const ActionBarManager& bar) : frame_(frame), bar_(bar) {}

    bool IsShown() const override;
    QString Question() const override;
    bool IsAnswer(const QString& name) const override;
    bool IsOffer(const QString& name) const override;
    bool IsSelecting() const override;
    bool IsForWords() const override;
    bool IsWaiting() const override;
    QString Occasion() const override;
    int Step() const override;
    bool Hear(QKeyEvent& key) override;

private:
    bool Use(const QKeyEvent& press);

    const Tweener& frame_;
    const ActionBarManager& bar_;
};

}  // namespace ulvar
