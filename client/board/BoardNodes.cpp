#include "client/board/BoardNodes.h"

#include <QSGImageNode>
#include <QSemaphore>
#include <QThreadPool>

namespace ulvar {

void BoardStudio::Order(BoardLayer layer, QRect room, std::function<void(QPainter&)> paint) {
    orders_.push_back({layer, room, std::move(paint), {}, {}});
}

BoardPictures BoardStudio::Paint() {
    QSemaphore done;
    for (Work& work : orders_) {
        QThreadPool::globalInstance()->start([&work, &done] {
            try {
                work.Result = {QImage(work.Room.size(), QImage::Format_ARGB32_Premultiplied), work.Room.topLeft()};
                work.Result.Image.fill(Qt::transparent);
                QPainter painter(&work.Result.Image);
                painter.translate(-work.Room.topLeft());
                work.Paint(painter);
            } catch (...) {
                work.Error = std::current_exception();
            }
            done.release();
        });
    }
    done.acquire(static_cast<int>(orders_.size()));
    for (Work& work : orders_) {
        if (work.Error) std::rethrow_exception(work.Error);
        pictures_[static_cast<std::size_t>(work.Layer)]->push_back(std::move(work.Result));
    }
    return std::move(pictures_);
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
