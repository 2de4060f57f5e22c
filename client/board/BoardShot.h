#pragma once

#include "client/board/BoardNodes.h"

namespace ulvar {

/// A picture of the board from the moment when the camera set off. While the camera moves, the view shows this picture
/// as it looks from the new place, which takes a tenth of the time of painting.
class BoardShot {
public:
    BoardShot() = default;
    /// `area` is the part of the view that was painted. The picture may leave out what lies beyond the board.
    BoardShot(BoardPicture picture, QRectF area, const BoardProjection& projection)
        : picture_(std::move(picture)), area_(area), projection_(projection) {}

    /// Whether the picture covers everything that this projection shows, at nearly the right size.
    bool Shows(QRectF view, QRectF board, const BoardProjection& projection) const;
    BoardPicture SeenFrom(const BoardProjection& projection, QRect view) const;

private:
    BoardPicture picture_;
    QRectF area_;
    BoardProjection projection_;
};

}  // namespace ulvar
