#include "client/stage/Renderer.h"

#include <QOffscreenSurface>
#include <QOpenGLContext>
#include <QOpenGLFunctions>
#include <QQuickWindow>
#include <algorithm>

namespace ulvar {

namespace {

/// OpenGL is there on every desktop: where no card does its work, a library does.
bool HasGraphicsCard() {
    QOffscreenSurface surface;
    surface.create();
    QOpenGLContext context;
    if (!context.create() || !context.makeCurrent(&surface)) return false;
    const QByteArray name(reinterpret_cast<const char*>(context.functions()->glGetString(GL_RENDERER)));
    constexpr std::array libraries{"llvmpipe", "softpipe", "swrast", "software rasterizer", "swiftshader"};
    return std::ranges::none_of(libraries, [&](const char* library) { return name.toLower().contains(library); });
}

}  // namespace

void ChooseRenderer() {
    const bool isChosen = qEnvironmentVariableIsSet("QT_QUICK_BACKEND") || qEnvironmentVariableIsSet("QSG_RHI_BACKEND");
    if (!isChosen && !HasGraphicsCard()) QQuickWindow::setGraphicsApi(QSGRendererInterface::Software);
}

}  // namespace ulvar
