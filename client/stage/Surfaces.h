#pragma once

#include "client/stage/Modal.h"

#include <QQuickItem>
#include <vector>

class QQuickWindow;

namespace ulvar {

/// A view that moves by itself to the item in it that has the focus, as the board does.
struct FollowingView {
    virtual ~FollowingView() = default;
};

/// A view that may be on its way out. It then covers nothing, and no key reaches it.
struct LeavingView {
    virtual ~LeavingView() = default;
    virtual bool IsLeaving() const = 0;
};

/// What the screen looks like to a mouse, a finger and the keyboard at one moment: which items get clicks, which can
/// have the focus, and which modals are open. Items that are hidden, disabled or covered are left out.
class Surfaces {
public:
    explicit Surfaces(QQuickWindow& window);

    /// All items that accept clicks, from front to back.
    std::vector<QQuickItem*> Clickable() const;
    /// The item that gets a click at this place; null when there is none.
    QQuickItem* WhoGets(QPointF place, Qt::MouseButton button = Qt::LeftButton) const;
    /// The item that does something when it is pressed at this place. Null when there is none, or when an item there
    /// only keeps clicks from what lies below.
    const QQuickItem* WhoIsPressed(QPointF place) const;
    /// The place that a finger has probably meant. A finger is broader than many buttons: if there is nothing to press
    /// at `place`, this is a place on the nearest button within `fingertip`, the width of a fingertip.
    QPointF Aim(QPointF place, double fingertip) const;
    /// Whether a click at this place reaches the item or something in it.
    bool Gets(const QQuickItem& item, QPointF place) const;

    /// All modals that are open and not folded, from front to back.
    const std::vector<Modal*>& Open() const { return open_; }
    /// The open modal that keeps the keyboard from everything below it; null when there is none.
    Modal* Dialog() const { return dialog_; }
    /// Whether an open modal covers the item.
    bool IsBelowAnother(const QQuickItem& item) const;

    /// All items that the Tab key can reach, in its order. This includes items that are scrolled out of view, and texts
    /// that can only be read by scrolling.
    std::vector<QQuickItem*> Stops() const;

private:
    struct Surface {
        QQuickItem* Item;
        QRectF Seen;
        bool IsLeaving;
    };

    /// Adds an item and everything in it. Items of an open modal count even while the modal still fades in.
    void Add(QQuickItem& item, QRectF seen, bool isOpen = false, bool isLeaving = false);
    Modal* FindDialog(QRectF window) const;
    const QQuickItem* WhoCovers(const QQuickItem& item) const;

    std::vector<Surface> surfaces_;
    std::vector<QQuickItem*> stops_;
    std::vector<Modal*> open_;
    Modal* dialog_ = nullptr;
};

/// The middle of an item, in the window's coordinates.
QPointF MiddleOf(const QQuickItem& item);

/// Whether the user can write in the item.
bool TakesWords(const QQuickItem& item);
/// Whether the item is a view that has more content than it shows.
bool OnlyScrolls(const QQuickItem& item);

bool IsScrolledAway(const QQuickItem& item);

}  // namespace ulvar
