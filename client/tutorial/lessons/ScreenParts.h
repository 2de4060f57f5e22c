#pragma once

#include <QQuickItem>
#include <QRectF>
#include <optional>
#include <vector>

/// Finds parts of the screen by their names. A part is looked up each time, because it may move or be made anew.
namespace ulvar::ScreenParts {

/// The visible part with this name; null if there is none. "Strip0/Power" is the part "Power" inside "Strip0".
QQuickItem* Find(const QString& name);
/// The part's place on the scene's canvas.
std::optional<QRectF> PlaceOf(const QString& name);
QRectF PlaceOf(const QQuickItem& part);
/// Whether the part's middle can be seen. False for parts that have been scrolled away.
bool IsInView(const QQuickItem& part);
/// The places of all buttons, texts and signs that can be seen in the area, except for `part` and everything inside it.
std::vector<QRectF> PlacesBeside(const QQuickItem* part, const QRectF& area);
/// The hex's place on the canvas, on the board that is in front.
std::optional<QRectF> PlaceOfHex(int hex);

}  // namespace ulvar::ScreenParts
