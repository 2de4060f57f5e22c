/*
 * Turns a built-in SVG into a picture at the size asked for. Colours and shapes are changed in the
 * SVG's text before it is rendered, so one asset serves every tint and style. QML's requests come
 * in as an id, which is split into name, tint and wishes and then goes through the same drawing
 * function that C++ code calls. A missing sign gives a warning and a null image.
 */
#include "client/stage/SignImage.h"

#include "client/core/BuiltInFile.h"
#include "client/core/Db.h"

#include <QFile>
#include <QPainter>
#include <QQuickWindow>
#include <QRegularExpression>
#include <QSvgRenderer>

namespace ulvar {

namespace {

/// A picture that has more pixels than its size says. A text shows a picture in the size that the picture names.
class SharpPicture : public QQuickTextureFactory {
public:
    SharpPicture(QImage image, QSize size) : image_(std::move(image)), size_(size) {}
    QSGTexture* createTexture(QQuickWindow* window) const override { return window->createTextureFromImage(image_); }
    // Reports the size for layout, while the texture itself holds more pixels.
    QSize textureSize() const override { return size_; }
    int textureByteCount() const override { return static_cast<int>(image_.sizeInBytes()); }
    QImage image() const override { return image_; }

private:
    QImage image_;
    QSize size_;
};

}  // namespace

QImage SignImage(const QString& name, QSize size, const QColor& tint, bool withoutFaces) {
    const QString file = ":/signs/" + name + ".svg";
    if (!QFile::exists(file)) {
        Db::LogWarning("No sign " + name);
        return {};
    }
    QString svg = QString::fromUtf8(ReadBuiltIn(file));
    // Only white written exactly as "#fff" is replaced, so other colours stay.
    if (tint.isValid()) svg.replace("\"#fff\"", '"' + tint.name() + '"');
    if (withoutFaces) {
        // Matches whole self-closing elements with black fill or stroke; excluding angle brackets
        // keeps a match within one tag.
        static const QRegularExpression face("<[^<>]*(fill|stroke)=\"#000\"[^<>]*/>");
        svg.remove(face);
    }

    QSvgRenderer renderer(svg.toUtf8());
    // A 100x50 sign asked for at 24x24 becomes 24x12.
    QImage image(renderer.defaultSize().scaled(size, Qt::KeepAspectRatio), QImage::Format_ARGB32_Premultiplied);
    // A new QImage has undefined pixels.
    image.fill(Qt::transparent);
    QPainter painter(&image);
    renderer.render(&painter);
    return image;
}

QString SignNamedAfter(std::string_view nameInRules) {
    // The lookbehind spares the first letter, which would otherwise get a leading hyphen.
    static const QRegularExpression nextWord("(?<!^)([A-Z])");
    return QString::fromUtf8(nameInRules.data(), static_cast<qsizetype>(nameInRules.size()))
        .replace(nextWord, "-\\1")
        .toLower();
}

QQuickTextureFactory* SignProvider::requestTexture(const QString& id, QSize* size, const QSize& requestedSize) {
    const QStringList parts = id.split('/');
    // An empty tint, as in "mine//flat", is an invalid colour and keeps the sign's own colours.
    const QColor tint = parts.size() > 1 ? QColor(parts[1]) : QColor();
    const QSize wanted = requestedSize.isValid() ? requestedSize : QSize(24, 24);
    double sharpness = 1;
    bool withoutFaces = false;
    for (const QString& wish : parts.mid(2)) {
        if (wish == "flat") withoutFaces = true;
        if (wish.startsWith('x')) sharpness = wish.mid(1).toDouble();
    }
    // With "x1.5", 24x24 is drawn as up to 36x36 pixels, then reported divided by 1.5.
    const QImage image = SignImage(parts[0], wanted * sharpness, tint, withoutFaces);
    *size = image.size() / sharpness;
    if (sharpness == 1 || image.isNull()) return QQuickTextureFactory::textureFactoryForImage(image);
    return new SharpPicture(image, *size);
}

}  // namespace ulvar
