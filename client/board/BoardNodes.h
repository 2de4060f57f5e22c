#pragma once

#include "client/board/BoardPainter.h"

#include <QQuickWindow>
#include <QSGOpacityNode>
#include <array>
#include <bitset>

namespace ulvar {

/// The layers of the board, from below. Each has pictures of its own and is painted anew only when it has changed.
enum class BoardLayer { Floor, Veil, Pieces, Moving, Asked, Still, Pointed, COUNT };
using BoardLayers = std::bitset<static_cast<int>(BoardLayer::COUNT)>;

/// What a layer shows: pictures, each at its place in the view, in pixels.
struct BoardPicture {
    QImage Image;
    QPoint Corner;
};
using BoardPictures = std::array<std::optional<std::vector<BoardPicture>>, static_cast<int>(BoardLayer::COUNT)>;

/// Paints many pictures side by side, on Qt's global threads, while this one waits. Nowhere else would it be quick: Qt
/// spreads the smallest stroke over those threads, and waking them takes ten times as long as the stroke.
class BoardStudio {
public:
    /// Does what the function draws into this part of the view.
    void Order(BoardLayer layer, QRect room, std::function<void(QPainter&)> paint);
    /// Layers without an order stay empty if they are named here.
    void Begin(BoardLayer layer) { pictures_[static_cast<std::size_t>(layer)].emplace(); }
    BoardPictures Paint();

private:
    struct Work {
        BoardLayer Layer;
        QRect Room;
        std::function<void(QPainter&)> Paint;
        BoardPicture Result;
        std::exception_ptr Error;
    };
    std::vector<Work> orders_;
    BoardPictures pictures_;
};

/// The layers as Qt draws them. Layers with an opacity can change it without being painted.
class BoardNodes : public QSGTransformNode {
public:
    BoardNodes();

    /// Puts new pictures in place; layers without any stay as they are.
    void Show(const BoardPictures& pictures, QQuickWindow& window, double pixelsPerUnit);
    void SetOpacity(BoardLayer layer, double opacity) { At(layer).setOpacity(opacity); }

private:
    QSGOpacityNode& At(BoardLayer layer) { return *layers_[static_cast<std::size_t>(layer)]; }

    // None is a plain node: without a graphics card Qt forgets where those lie.
    std::array<QSGOpacityNode*, static_cast<int>(BoardLayer::COUNT)> layers_{};
};

}  // namespace ulvar
