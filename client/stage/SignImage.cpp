#include "client/stage/SignImage.h"

#include "client/core/BuiltInFile.h"
#include "client/core/Db.h"

#include <QFile>
#include <QPainter>
#include <QRegularExpression>
#include <QSvgRenderer>

namespace ulvar {

QImage SignImage(const QString& name, QSize size, const QColor& tint, bool withoutFaces) {
    const QString file = ":/signs/" + name + ".svg";
    if (!QFile::exists(file)) {
        Db::LogWarning("No sign " + name);
        return {};
    }
    QString svg = QString::fromUtf8(ReadBuiltIn(file));
    if (tint.isValid()) svg.replace("\"#fff\"", '"' + tint.name() + '"');
    if (withoutFaces) {
        static const QRegularExpression face("<[^<>]*fill=\"#000\"[^<>]*/>");
        svg.remove(face);
    }

    QSvgRenderer renderer(svg.toUtf8());
    QImage image(renderer.defaultSize().scaled(size, Qt::KeepAspectRatio), QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    renderer.render(&painter);
    return image;
}

QString SignNamedAfter(std::string_view nameInRules) {
    static const QRegularExpression nextWord("(?<!^)([A-Z])");
    return QString::fromUtf8(nameInRules.data(), static_cast<qsizetype>(nameInRules.size()))
        .replace(nextWord, "-\\1")
        .toLower();
}

QImage SignProvider::requestImage(const QString& id, QSize* size, const QSize& requestedSize) {
    const QStringList parts = id.split('/');
    const QColor tint = parts.size() > 1 ? QColor(parts[1]) : QColor();
    QSize pixels = requestedSize.isValid() ? requestedSize : QSize(24, 24);
    bool withoutFaces = false;
    for (const QString& wish : parts.mid(2)) {
        if (wish == "flat") withoutFaces = true;
        if (wish.startsWith('x')) pixels *= wish.mid(1).toDouble();
    }
    const QImage image = SignImage(parts[0], pixels, tint, withoutFaces);
    *size = image.size();
    return image;
}

}  // namespace ulvar
