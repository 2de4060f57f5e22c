#pragma once

#include "client/core/Singleton.h"
#include "client/foundation/input/Fingertip.h"
#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/Gate.h"
#include "client/foundation/input/Scroller.h"

#include <optional>

class QKeyEvent;

namespace ulvar {

class Answers;
class Gamepad;

/// Leads through the whole window without a pointer. It alone takes keys, and the buttons of a gamepad become keys
/// here. A key is heard in this order:
///
/// 1. The Gate drops it when it comes too soon, or when the focus had to move first.
/// 2. Tab goes on to the next thing. Enter presses what has a frame, or else the mint button.
/// 3. The chosen item gets the key, then what lies around it.
/// 4. An arrow leads to a neighbour. While the mouse is in use, arrows belong to the game.
/// 5. The game has its letters, and Escape leads back.
///
/// While a game is on screen, each question gives the frame to its first answer.
class Steering : public Manager, public Singleton<Steering> {
    Q_OBJECT

public:
    /// Made after the FocusManager.
    Steering();

private:
    void Update(double seconds);
    /// Whatever has the focus shows its frame, and is in sight.
    void ShowFocus();

    void ReadPad(double seconds);
    bool IsNextPush(const Gamepad& pad);
    /// As if it came from the keyboard.
    void Send(QKeyEvent&& press);

    bool eventFilter(QObject* object, QEvent* event) override;
    /// Before the chosen item gets the key.
    bool Take(QKeyEvent& press);
    /// When neither the chosen item nor anything around it has a use for it.
    bool TakeUnused(QKeyEvent& key);
    bool TakeArrow(const QKeyEvent& press);
    /// Enter, the space bar, or A on a gamepad.
    void TakePress(QKeyEvent& press);
    void Press(QQuickItem& item, const QKeyEvent& cause);
    bool Cancel();

    void GoToNextStop(bool forwards);
    void Lead(QPointF direction);
    /// Enter doesn't search for something to begin with while the game asks nothing.
    void Begin(bool searches = true);

    struct Question {
        QString Text;
        const Modal* Panel = nullptr;
        bool operator==(const Question&) const = default;
    };
    void FollowQuestion();
    bool IsNew(const Question& question) const;
    static bool MayStay(const QQuickItem* selected, const Surfaces& surfaces);
    QQuickItem* PlaceFor(const Question& question, const Surfaces& surfaces, const Answers& answers) const;

    FocusManager& focus_;
    QPointer<QQuickWindow> window_;
    std::optional<Gate> gate_;
    std::optional<Fingertip> fingertip_;
    Scroller scroller_;

    /// The last one that has led to its answer.
    Question question_;
    double nextLook_ = 0;

    /// The space bar is on its way to what is pressed.
    bool isPressing_ = false;
    /// No frame has been seen since the gamepad was taken up.
    bool isBlind_ = false;
    QPointF push_;
    int pushes_ = 0;
    double pushedAt_ = 0;
};

}  // namespace ulvar
