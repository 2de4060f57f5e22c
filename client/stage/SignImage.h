#pragma once

#include <QColor>
#include <QImage>
#include <QQuickImageProvider>

namespace ulvar {

/// Draws a sign from assets/signs, as large as fits into `size`. `name` is the file's name without its ending. `tint`
/// replaces the white of the sign; planets and resources keep their own colours. `withoutFaces` draws a building in its
/// old style. In QML, the element `Sign` does the same.
QImage SignImage(const QString& name, QSize size, const QColor& tint = {}, bool withoutFaces = false);

/// The name of the sign for something in the rules: "ZizOvid" has the sign "ziz-ovid".
QString SignNamedAfter(std::string_view nameInRules);

/// Gives QML the pictures for `Sign`: "image://signs/mine/#5ff0bd". With "/flat" at the end it is the old style. With
/// "/x1.5" the picture has more pixels than its size says, which signs within a text need.
class SignProvider : public QQuickImageProvider {
public:
    SignProvider() : QQuickImageProvider(Texture) {}
    QQuickTextureFactory* requestTexture(const QString& id, QSize* size, const QSize& requestedSize) override;
};

}  // namespace ulvar
