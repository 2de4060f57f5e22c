#pragma once

#include <QSize>
#include <functional>
#include <vector>

class QObject;
class QQuickWindow;

namespace ulvar {

/// How the program's window lies on the display. The size that the user has chosen is stored for the next start.
namespace WindowSize {

/// Shows the window in the size that the user has chosen. At the first start it has the size for which the screens are
/// made. It is never larger than the display, also when that becomes smaller or is unplugged.
void Open(QQuickWindow& window);
/// Brings the window in front of other programs, to show what the user has just asked for in one of them.
void BringToFront(QQuickWindow& window);

void SetFullScreen(QQuickWindow& window, bool fullScreen);
bool IsFullScreen(const QQuickWindow& window);

/// Gives the window this size and leaves full screen.
void Set(QQuickWindow& window, QSize size);

/// Calls `work` whenever a display gets another size or is unplugged.
void WhenDisplaysChange(const QObject* owner, const std::function<void()>& work);

/// Windows are measured in points, which are larger than pixels on a sharp display. The user knows the pixels.
struct Choice {
    QSize Size;
    QSize Pixels;
};
/// The sizes that the user can choose from, largest first: usual sizes that fit on the display, the size of the
/// display, and the present size.
std::vector<Choice> Choices(const QQuickWindow& window);

}  // namespace WindowSize

}  // namespace ulvar
