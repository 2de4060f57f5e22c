/*
 * Asks OpenGL about the graphics card through a short-lived context that no window uses, and picks
 * Qt's software drawing when there is no card. Both questions go through AskOpenGl, which gives an
 * empty answer when no context can be made. That answer is false or 0, so a failure counts as no
 * card and no memory.
 */
#include "client/stage/Renderer.h"

#include <QOffscreenSurface>
#include <QOpenGLContext>
#include <QOpenGLFunctions>
#include <QQuickWindow>
#include <algorithm>

namespace ulvar {

namespace {

/// Calls `ask` with an OpenGL context. Every desktop has OpenGL: without a graphics card, a library does its work.
template <typename Answer>
Answer AskOpenGl(Answer (*ask)(const QOpenGLContext& context)) {
    // The surface is declared first so that it outlives the context that is current on it.
    QOffscreenSurface surface;
    surface.create();
    QOpenGLContext context;
    return context.create() && context.makeCurrent(&surface) ? ask(context) : Answer();
}

bool HasGraphicsCard(const QOpenGLContext& context) {
    const QByteArray name(reinterpret_cast<const char*>(context.functions()->glGetString(GL_RENDERER)));
    constexpr std::array libraries{"llvmpipe", "softpipe", "swrast", "software rasterizer", "swiftshader"};
    return std::ranges::none_of(libraries, [&](const char* library) { return name.toLower().contains(library); });
}

}  // namespace

void ChooseRenderer() {
    const bool isChosen = qEnvironmentVariableIsSet("QT_QUICK_BACKEND") || qEnvironmentVariableIsSet("QSG_RHI_BACKEND");
    if (!isChosen && !AskOpenGl(HasGraphicsCard)) QQuickWindow::setGraphicsApi(QSGRendererInterface::Software);
}

int MegabytesOfGraphicsMemory() {
    return AskOpenGl<int>([](const QOpenGLContext& context) {
        constexpr GLenum dedicatedKilobytes = 0x9047;
        GLint kilobytes = 0;
        if (context.hasExtension("GL_NVX_gpu_memory_info"))
            context.functions()->glGetIntegerv(dedicatedKilobytes, &kilobytes);
        // 8388608 kilobytes give 8192 megabytes; without the extension the 0 stays.
        return kilobytes / 1024;
    });
}

}  // namespace ulvar
