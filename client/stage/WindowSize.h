#pragma once

#include <QSize>
#include <QVector>

class QQuickWindow;

namespace ulvar {

/// How the program's window lies on the display. What people choose is kept for the next start.
namespace WindowSize {

/// Opens it in the size that they have chosen; at first as large as the screens are made for, and never larger than the
/// display.
void Open(QQuickWindow& window);
/// For what people have just asked for elsewhere.
void BringToFront(QQuickWindow& window);

void SetFullScreen(QQuickWindow& window, bool fullScreen);
bool IsFullScreen(const QQuickWindow& window);

/// Leaves full screen.
void Set(QQuickWindow& window, QSize size);
/// The usual ones that the display has room for, the one that fills it, and the present one; the largest comes first.
QVector<QSize> Choices(const QQuickWindow& window);

}  // namespace WindowSize

}  // namespace ulvar
