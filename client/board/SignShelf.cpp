/*
 * Paints a sign on first request for its name, tint, flatness and size, then returns the stored
 * picture until Tidy() empties the cache.
 */
#include "client/board/SignShelf.h"

#include "client/stage/SignImage.h"

namespace ulvar {

namespace {

constexpr int g_mostSigns = 1500;

/// The smallest of 16, 24, 32, 48, 64, 96, 128 ... that is not below `pixels`.
int RoughSize(int pixels) {
    // For 50 pixels the size goes 16, 24, 32, 48, 64, and 64 is returned.
    int size = 16;
    while (size < pixels) size = size % 3 == 0 ? size / 3 * 4 : size / 2 * 3;
    return size;
}

}  // namespace

QImage SignShelf::Get(const QString& name, const QColor& tint, bool flat, int pixels, bool rough) {
    const int size = rough ? RoughSize(pixels) : pixels;
    const QString key = QString("%1/%2/%3/%4").arg(name).arg(tint.isValid() ? tint.rgb() : 0).arg(flat).arg(size);
    std::unique_lock lock(mutex_);
    Sign& sign = signs_[key];
    // Painting runs unlocked: inserting other signs doesn't move this map entry, and `call_once`
    // makes a second caller wait for the picture.
    lock.unlock();
    std::call_once(sign.Painted, [&] { sign.Image = SignImage(name, {size, size}, tint, flat); });
    return sign.Image;
}

void SignShelf::Tidy() {
    if (signs_.size() > g_mostSigns) signs_.clear();
}

}  // namespace ulvar
