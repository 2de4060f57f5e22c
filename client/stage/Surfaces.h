#pragma once

#include "client/stage/Modal.h"

#include <QQuickItem>
#include <vector>

class QQuickWindow;

namespace ulvar {

/// A view that moves by itself to what has the focus in it, as the board does.
struct FollowingView {
    virtual ~FollowingView() = default;
};

/// One look at the screen: what gets a click now, where the keyboard can go, and what is open. What is hidden, switched
/// off or covered by something else is out of reach for all.
class Surfaces {
public:
    explicit Surfaces(QQuickWindow& window);

    /// Everything that takes clicks, from the top down.
    std::vector<QQuickItem*> Clickable() const;
    /// Whoever gets a click at this place; null when nobody does.
    QQuickItem* WhoGets(QPointF place, Qt::MouseButton button = Qt::LeftButton) const;
    /// Who does something when it is pressed at this place; null also where something only covers what lies below.
    const QQuickItem* WhoIsPressed(QPointF place) const;
    /// Where a finger's press at this place is meant to go. It is broader than many a button: where it would press
    /// nothing, it presses the nearest thing that lies within a fingertip of this size.
    QPointF Aim(QPointF place, double fingertip) const;
    /// Whether the item, or something in it, gets a click at this place.
    bool Gets(const QQuickItem& item, QPointF place) const;

    /// What is open and not folded, from the top down.
    const std::vector<Modal*>& Open() const { return open_; }
    /// What is open and leaves nothing below to the keyboard; null when there is no such thing.
    Modal* Dialog() const { return dialog_; }
    /// Whether something that has opened lies over the item, be it a stop or not.
    bool IsBelowAnother(const QQuickItem& item) const;

    /// What the keyboard can reach, in the order of the Tab key. What has been scrolled away belongs to it, and text
    /// that can only be read by scrolling.
    std::vector<QQuickItem*> Stops() const;

private:
    struct Surface {
        QQuickItem* Item;
        QRectF Seen;
    };

    /// What is open counts from its first moment, although it still fades in.
    void Add(QQuickItem& item, QRectF seen, bool isOpen = false);
    Modal* FindDialog(QRectF window) const;
    const QQuickItem* WhoCovers(const QQuickItem& item) const;

    std::vector<Surface> surfaces_;
    std::vector<QQuickItem*> stops_;
    std::vector<Modal*> open_;
    Modal* dialog_ = nullptr;
};

/// Its middle, in the window.
QPointF MiddleOf(const QQuickItem& item);

/// People write there.
bool TakesWords(const QQuickItem& item);
/// It holds more than it shows.
bool OnlyScrolls(const QQuickItem& item);

/// Whether its middle has been scrolled out of sight.
bool IsScrolledAway(const QQuickItem& item);

}  // namespace ulvar
