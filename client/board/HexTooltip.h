#pragma once

#include "client/board/BoardView.h"
#include "client/board/HexTip.h"

namespace ulvar {

/// The tooltip of the hex under the mouse. It opens once the mouse has rested for half a second:
///
///     HexTooltip { view: board }
class HexTooltip : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ulvar::BoardView* view READ View WRITE SetView NOTIFY viewChanged REQUIRED)
    Q_PROPERTY(bool shown READ Shown NOTIFY changed)
    Q_PROPERTY(QRectF spot READ Spot NOTIFY changed)
    Q_PROPERTY(int side READ Side NOTIFY changed)
    Q_PROPERTY(QList<ulvar::TipLine> lines READ Lines NOTIFY changed)

public:
    BoardView* View() const { return view_; }
    void SetView(BoardView* view);

    bool Shown() const { return shown_; }
    QRectF Spot() const;
    /// The side of the hex on which the tooltip covers the fewest hexes with a ring, as Floating counts sides.
    int Side() const;
    QList<TipLine> Lines() const { return lines_; }

Q_SIGNALS:
    void viewChanged();
    void changed();

private:
    /// Closes the tooltip until the mouse moves again.
    void Hide();
    void Wait();
    void Show();
    /// Updates an open tooltip after the board has changed.
    void Renew();

    QPointer<BoardView> view_;
    QList<TipLine> lines_;
    bool shown_ = false;
    FrameTask waiting_;
    /// Closes the tooltip when a panel or dialog opens.
    FrameTask opening_;
};

}  // namespace ulvar
