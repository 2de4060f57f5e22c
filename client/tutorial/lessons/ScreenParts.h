#pragma once

#include "client/stage/Surfaces.h"

#include <QQuickItem>
#include <QRectF>
#include <optional>
#include <vector>

/// Parts of the screen, found by what they are called there, whenever somebody needs them: so they may move, and be
/// made anew.
namespace ulvar::ScreenParts {

/// The visible part of this name: "Undo", or "Strip0/Power" for one inside another. Null when there is none.
QQuickItem* Find(const QString& name);
/// Where it lies in the window's canvas.
std::optional<QRectF> PlaceOf(const QString& name);
QRectF PlaceOf(const QQuickItem& part);
/// False for what has been scrolled away.
bool IsInView(const QQuickItem& part);
/// Whether a panel that has opened lies over it. The guide, who speaks over everything, covers nothing.
bool IsCovered(const QQuickItem& part);
/// The places of all words, numbers and signs, but for those in `part`.
std::vector<QRectF> PlacesToRead(const QQuickItem* part);
/// The same on the panel where the part lies, and not of what is below that.
std::vector<QRectF> PlacesToReadAround(const QQuickItem& part);
/// The places of all buttons, on or off, but for `part` and those in it.
std::vector<QRectF> PlacesOfButtons(const QQuickItem* part);
/// Where the hex lies on the board in front.
std::optional<QRectF> PlaceOfHex(int hex);
/// Whether a click at this place of the canvas does something: there is a button, say, or a planet. Looks once at the
/// whole screen and is asked about many places.
class Presses {
public:
    Presses();
    /// `part` and what lies in it don't count, nor does the hex.
    bool HasOther(QPointF place, const QQuickItem* part, int hex) const;

private:
    Surfaces surfaces_;
};

}  // namespace ulvar::ScreenParts
