#pragma once

#include <QColor>
#include <QImage>
#include <map>
#include <mutex>

namespace ulvar {

/// A cache of signs in the sizes in which they were needed last, so that a board full of signs is painted quickly.
class SignShelf {
public:
    /// The sign in exactly this size. A rough sign may be a larger picture, for things that move. Any thread may call
    /// this.
    QImage Get(const QString& name, const QColor& tint, bool flat, int pixels, bool rough);
    /// Empties the cache when it holds too many signs.
    void Tidy();

private:
    struct Sign {
        std::once_flag Painted;
        QImage Image;
    };
    std::mutex mutex_;
    std::map<QString, Sign> signs_;
};

}  // namespace ulvar
