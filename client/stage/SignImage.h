#pragma once

#include <QColor>
#include <QImage>
#include <QQuickImageProvider>

namespace ulvar {

/// One of the signs in assets/signs, by its file's name without ending, as large as fits into `size`. A tint takes the
/// place of its white; planets and resources keep their own colours. Without faces it is the flat, old-style form of a
/// building. QML draws the same with the element `Sign`.
QImage SignImage(const QString& name, QSize size, const QColor& tint = {}, bool withoutFaces = false);

/// The sign for something that the rules name: "ZizOvid" has "ziz-ovid".
QString SignNamedAfter(std::string_view nameInRules);

/// Serves `Sign`: "image://signs/mine/#5ff0bd", with "/flat" at the end for the old style, and "/x1.5" for signs in
/// sentences, which have more pixels than their size says.
class SignProvider : public QQuickImageProvider {
public:
    SignProvider() : QQuickImageProvider(Texture) {}
    QQuickTextureFactory* requestTexture(const QString& id, QSize* size, const QSize& requestedSize) override;
};

}  // namespace ulvar
