#pragma once

#include <QColor>
#include <QHash>
#include <QImage>
#include <mutex>

namespace ulvar {

/// Signs in the sizes in which they were needed last, so that a board full of them is painted quickly.
class SignShelf {
public:
    /// Exactly that large. A rough one may be a larger picture, for things that move. From any thread.
    QImage Get(const QString& name, const QColor& tint, bool flat, int pixels, bool rough);
    /// Forgets sizes that no picture needs any more.
    void Tidy();

private:
    std::mutex mutex_;
    QHash<QString, QImage> signs_;
};

}  // namespace ulvar
