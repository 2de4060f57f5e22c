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

/// Calls `paint` for each strip of these pictures, with the number of its picture: for many strips at once, on the
/// threads of Qt's global pool, while the calling thread waits. On other threads painting is slow: Qt spreads the
/// smallest stroke over that pool, and waking its threads takes ten times as long.
void PaintStrips(std::vector<BoardPicture>& pictures, const std::function<void(std::size_t, BoardPicture&)>& paint);

/// Paints what the layers show.
class BoardStudio {
public:
    /// Orders a picture of this part of the view, which `paint` draws.
    void Order(BoardLayer layer, QRect room, std::function<void(QPainter&)> paint);
    /// Starts a layer. A layer without orders becomes empty, and a layer that isn't started keeps its pictures.
    void Begin(BoardLayer layer) { pictures_[static_cast<std::size_t>(layer)].emplace(); }
    /// Paints each order as a picture of its own.
    BoardPictures Paint();
    /// Paints all orders on one picture. Each layer has its opacity.
    BoardPicture PaintAsOne(QRect room, const std::function<double(BoardLayer)>& opacityOf);

private:
    struct Work {
        BoardLayer Layer;
        QRect Room;
        std::function<void(QPainter&)> Paint;
    };
    std::vector<Work> orders_;
    BoardPictures pictures_;
};

/// The board's layers in Qt's scene graph. A layer's opacity can change without painting the layer again.
class BoardNodes : public QSGTransformNode {
public:
    BoardNodes();

    /// Replaces the pictures of the layers in `pictures`. The other layers keep theirs.
    void Show(const BoardPictures& pictures, QQuickWindow& window, double pixelsPerUnit);
    void SetOpacity(BoardLayer layer, double opacity) { At(layer).setOpacity(opacity); }

private:
    QSGOpacityNode& At(BoardLayer layer) { return *layers_[static_cast<std::size_t>(layer)]; }

    // Every layer is an opacity node, because without a graphics card Qt loses the place of plain nodes.
    std::array<QSGOpacityNode*, static_cast<int>(BoardLayer::COUNT)> layers_{};
};

}  // namespace ulvar
