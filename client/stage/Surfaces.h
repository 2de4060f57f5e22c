#pragma once

#include <QQuickItem>
#include <vector>

class QQuickWindow;

namespace ulvar {

/// One look at the screen: what gets a click now, and where the keyboard can go. What is hidden, switched off or
/// covered by something else is out of reach for both.
class Surfaces {
public:
    explicit Surfaces(QQuickWindow& window);

    /// Everything that takes clicks, from the top down.
    std::vector<QQuickItem*> Clickable() const;
    /// Whether the item, or something in it, gets a click at this place.
    bool Gets(const QQuickItem& item, QPointF place) const;

    /// What the Tab key can reach, in its order. What has been scrolled away belongs to it.
    std::vector<QQuickItem*> Stops() const;

private:
    struct Surface {
        QQuickItem* Item;
        QRectF Seen;
    };

    void Add(QQuickItem& item, QRectF seen);
    const QQuickItem* WhoGets(QPointF place) const;
    bool IsCovered(const QQuickItem& stop) const;

    std::vector<Surface> surfaces_;
    std::vector<QQuickItem*> stops_;
};

/// Its middle, in the window.
QPointF MiddleOf(const QQuickItem& item);

}  // namespace ulvar
