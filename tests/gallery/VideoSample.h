#pragma once

#include "client/tutorial/learn/VideoPlayerManager.h"

namespace ulvar {

/// Has a player, and a video for it.
class VideoSample : public Manager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ulvar::VideoPlayerManager* player READ Player CONSTANT)

public:
    VideoPlayerManager* Player() { return &player_; }
    Q_INVOKABLE void show(bool loops) { player_.Show(":/samples/video.mp4", loops); }

private:
    VideoPlayerManager player_;
};

}  // namespace ulvar
