#include <gtest/gtest.h>

#include <QFile>
#include <QGuiApplication>
#include <QTemporaryDir>

/// One Qt application serves all tests; none of them needs a display.
int main(int argc, char** argv) {
    qputenv("QT_QUICK_BACKEND", "software");
    qputenv("QML_NO_TOUCH_COMPRESSION", "1");  // Fingers don't wait for the screen.
    const QTemporaryDir home;
    QFile display(home.filePath("display.json"));
    if (!display.open(QFile::WriteOnly)) return EXIT_FAILURE;
    display.write(R"({"screens": [{"name": "Display", "width": 1920, "height": 1080, "dpr": 1}]})");
    display.close();
    qputenv("QT_QPA_PLATFORM", "offscreen:configfile=" + display.fileName().toUtf8());
    qputenv("XDG_DATA_HOME", home.path().toUtf8());
    testing::InitGoogleTest(&argc, argv);
    const QGuiApplication application(argc, argv);
    return RUN_ALL_TESTS();
}
