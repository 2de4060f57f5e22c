#include "client/foundation/core/Manager.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/stage/PieceList.h"

#include <QDirIterator>
#include <QFile>
#include <QQmlComponent>

namespace ulvar {
namespace {

/// Files that need a manager are only compiled here; their own tests show them. Singletons come in with their users.
TEST_F(ScreenTest, EveryQmlFileLoads) {
    int files = 0;
    for (QDirIterator entries(":/Ulvar", {"*.qml"}, QDir::Files, QDirIterator::Subdirectories); entries.hasNext();) {
        const QString path = entries.next();
        SCOPED_TRACE(path.toStdString());
        QFile file(path);
        ASSERT_TRUE(file.open(QFile::ReadOnly));
        const QByteArray text = file.readAll();
        if (text.startsWith("pragma Singleton")) continue;
        QQmlComponent component(&scene.Engine(), QUrl("qrc" + path));
        EXPECT_TRUE(component.isReady()) << component.errorString().toStdString();
        if (!text.contains("required property")) delete component.create();
        files++;
    }
    EXPECT_GT(files, 0);
}

TEST_F(ScreenTest, EveryPieceOfTheStageCanBeShown) {
    Show("Ulvar.Pieces", "Stage");
    for (const QString& piece : PieceList::Names()) {
        SCOPED_TRACE(piece.toStdString());
        Click(piece);
        loop.RunFor(1);
        SavePicture("stage-" + piece);
    }
}

}  // namespace
}  // namespace ulvar
