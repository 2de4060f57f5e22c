#pragma once

#include "client/board/BoardNodes.h"

namespace ulvar {

/// The board as it was painted when the camera set off. Until the camera rests again people see this picture from where
/// it is now, which takes a tenth of the time.
class BoardShot {
public:
    BoardShot() = default;
    /// It was painted for this area, of which the picture may leave out what lies beyond the board.
    BoardShot(BoardPicture picture, QRectF area, const BoardProjection& projection)
        : picture_(std::move(picture)), area_(area), projection_(projection) {}

    /// Whether all that can be seen from there is on it, and large enough.
    bool Shows(QRectF view, QRectF board, const BoardProjection& projection) const;
    BoardPicture SeenFrom(const BoardProjection& projection, QRect view) const;

private:
    BoardPicture picture_;
    QRectF area_;
    BoardProjection projection_;
};

}  // namespace ulvar
