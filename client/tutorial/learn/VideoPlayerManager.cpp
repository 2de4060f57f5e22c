/*
 * Keeps the address of the shown video and moves its panel in and out; an empty address is
 * ignored, and a link that does not end in ".mp4" leaves the current video as it is.
 */
#include "client/tutorial/learn/VideoPlayerManager.h"

#include "client/ports/menu/Options.h"

#include <QDesktopServices>
#include <QUrl>

namespace ulvar {

void VideoPlayerManager::Show(const QString& url, bool loop) {
    if (url.isEmpty()) return;
    if (!url.endsWith(".mp4"))
        return ports::ParentalLockManager::Instance().Init([url] { QDesktopServices::openUrl(QUrl(url)); });
    loops_ = loop;
    url_ = url;
    tweener_.Enter();
    Q_EMIT changed();
}

void VideoPlayerManager::hide() {
    url_.clear();
    tweener_.Exit();
    Q_EMIT changed();
}

}  // namespace ulvar
