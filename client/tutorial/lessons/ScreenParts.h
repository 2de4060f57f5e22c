#pragma once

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
/// The places of all buttons, words, numbers and signs, but for `part` and what is in it.
std::vector<QRectF> PlacesBeside(const QQuickItem* part);
/// Where the hex lies on the board in front.
std::optional<QRectF> PlaceOfHex(int hex);

}  // namespace ulvar::ScreenParts
