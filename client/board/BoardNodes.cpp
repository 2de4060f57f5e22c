/*
 * Paints the board's layers into images on several threads and puts these into Qt's scene graph.
 * Layers are started with Begin and filled with Order, then Paint makes one picture for each
 * order, or PaintAsOne blends them all into a single picture. Show replaces only the layers that
 * have been started, so that an unchanged layer costs nothing.
 */
#include "client/board/BoardNodes.h"

#include <QSGImageNode>
#include <QSemaphore>
#include <QThreadPool>

namespace ulvar {

namespace {

constexpr int g_stripHeight = 128;

// The pixels are undefined until PaintOn clears them.
BoardPicture Blank(QRect room) { return {QImage(room.size(), QImage::Format_ARGB32_Premultiplied), room.topLeft()}; }

void PaintOn(BoardPicture& picture, const std::function<void(QPainter&)>& paint) {
    picture.Image.fill(Qt::transparent);
    QPainter painter(&picture.Image);
    // Every strip has its own corner, so `paint` can use the coordinates of the view in each of
    // them.
    painter.translate(-picture.Corner);
    paint(painter);
}

}  // namespace

void PaintStrips(std::vector<BoardPicture>& pictures, const std::function<void(std::size_t, BoardPicture&)>& paint) {
    QSemaphore done;
    int strips = 0;
    std::mutex mutex;
    std::exception_ptr error;
    for (std::size_t i = 0; i < pictures.size(); i++) {
        QImage& image = pictures[i].Image;
        for (int top = 0; top < image.height(); top += g_stripHeight) {
            strips++;
            // `scanLine` runs here on the calling thread, because it may detach the image's data.
            // The workers then get only a plain pointer.
            QThreadPool::globalInstance()->start([&, i, top, pixels = image.scanLine(top)] {
                try {
                    const int height = std::min(g_stripHeight, image.height() - top);
                    // The strip writes straight into the rows of the picture. Strips share no row,
                    // so they need no lock: a height of 300 gives strips of 128, 128 and 44.
                    BoardPicture strip{QImage(pixels, image.width(), height, image.bytesPerLine(), image.format()),
                                       pictures[i].Corner + QPoint(0, top)};
                    paint(i, strip);
                } catch (...) {
                    const std::lock_guard lock(mutex);
                    error = std::current_exception();
                }
                done.release();
            });
        }
    }
    // The tasks refer to local variables, so all of them must end before this function does, even
    // after an error.
    done.acquire(strips);
    if (error) std::rethrow_exception(error);
}

void BoardStudio::Order(BoardLayer layer, QRect room, std::function<void(QPainter&)> paint) {
    orders_.push_back({layer, room, std::move(paint)});
}

BoardPictures BoardStudio::Paint() {
    std::vector<BoardPicture> results;
    for (const Work& work : orders_) results.push_back(Blank(work.Room));
    PaintStrips(results, [this](std::size_t i, BoardPicture& strip) { PaintOn(strip, orders_[i].Paint); });
    for (std::size_t i = 0; i < orders_.size(); i++) {
        // Begin must have been called for this layer, otherwise there is no list to add to.
        pictures_[static_cast<std::size_t>(orders_[i].Layer)]->push_back(std::move(results[i]));
    }
    return std::move(pictures_);
}

BoardPicture BoardStudio::PaintAsOne(QRect room, const std::function<double(BoardLayer)>& opacityOf) {
    std::vector<BoardPicture> all{Blank(room)};
    PaintStrips(all, [&](std::size_t, BoardPicture& strip) {
        PaintOn(strip, [&](QPainter& painter) {
            for (const Work& work : orders_) {
                const QRect seen = work.Room & QRect(strip.Corner, strip.Image.size());
                if (seen.isEmpty()) continue;
                // The order gets a picture of its own first, so that opacity applies to the
                // finished picture and not to each overlapping stroke.
                BoardPicture picture = Blank(seen);
                PaintOn(picture, work.Paint);
                painter.setOpacity(opacityOf(work.Layer));
                painter.drawImage(picture.Corner, picture.Image);
            }
        });
    });
    return std::move(all.front());
}

BoardNodes::BoardNodes() {
    for (QSGOpacityNode*& layer : layers_) {
        layer = new QSGOpacityNode;
        appendChildNode(layer);
    }
}

void BoardNodes::Show(const BoardPictures& pictures, QQuickWindow& window, double pixelsPerUnit) {
    for (std::size_t i = 0; i < pictures.size(); i++) {
        if (!pictures[i]) continue;
        while (QSGNode* old = layers_[i]->firstChild()) {
            layers_[i]->removeChildNode(old);
            // A removed child no longer belongs to its parent. Deleting the node also frees its
            // texture, which it owns.
            delete old;
        }
        for (const BoardPicture& picture : *pictures[i]) {
            QSGImageNode* node = window.createImageNode();
            node->setOwnsTexture(true);
            node->setTexture(window.createTextureFromImage(picture.Image));
            node->setRect({QPointF(picture.Corner) / pixelsPerUnit, QSizeF(picture.Image.size()) / pixelsPerUnit});
            layers_[i]->appendChildNode(node);
        }
    }
}

}  // namespace ulvar
