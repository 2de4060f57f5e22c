#pragma once

#include <QFile>
#include <QProcessEnvironment>
#include <QTemporaryDir>

namespace ulvar {

/// Lets Qt draw on a display that nobody sees. It has room for the whole window, unlike the one that Qt has by itself.
/// What the environment tells Qt about another one, such as its scale, is forgotten. The folder has to be there until
/// the application is.
inline void UseHiddenDisplay(const QTemporaryDir& folder) {
    for (const QString& name : QProcessEnvironment::systemEnvironment().keys())
        if (name.startsWith("QT_")) qunsetenv(name.toUtf8());
    QFile display(folder.filePath("display.json"));
    if (!display.open(QFile::WriteOnly)) qFatal("There is no room for the display's description");
    display.write(R"({"screens": [{"name": "Display", "width": 1920, "height": 1080, "dpr": 1}]})");
    qputenv("QT_QPA_PLATFORM", "offscreen:configfile=" + display.fileName().toUtf8());
}

}  // namespace ulvar
