/*
 * Opens the gallery in the client's scene, then either hands it over for use by hand or saves
 * pictures of its pieces and ends without entering the main loop.
 */
#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/foundation/input/Steering.h"
#include "client/stage/ClientApplication.h"
#include "tests/gallery/PieceList.h"

#include <QDir>

namespace {

/// Every piece as a picture in this folder.
void SavePictures(QQuickItem& gallery, const QString& folder, const QStringList& pieces) {
    QDir().mkpath(folder);
    QQuickWindow& window = ulvar::Scene::Instance().Window();
    window.resize(1920, 1080);
    window.show();
    for (const QString& piece : pieces) {
        gallery.setProperty("piece", piece);
        // Events and frames take turns, as each may leave work for the other. Three rounds of 0.5
        // let a piece move on by 1.5 before its picture is taken.
        for (int i = 0; i < 3; i++) {
            QCoreApplication::processEvents();
            ulvar::FrameLoop::Instance().RunFor(0.5);
        }
        window.grabWindow().save(folder + '/' + piece + ".png");
    }
}

}  // namespace

/// Every piece of the interface, to be tried by hand: `gallery`. `gallery --pictures FOLDER [PIECE...]` saves them.
int main(int argc, char** argv) {
    ulvar::ClientApplication application(argc, argv);
    ulvar::InputTypeHelper inputType;
    const ulvar::FocusManager focus;
    const ulvar::Steering steering;
    QQuickItem& gallery = ulvar::Scene::Instance().Add({ulvar::SceneLayer::Screens, "Ulvar.Pieces", "Gallery", {}});
    const QStringList arguments = QCoreApplication::arguments();
    // Gives an empty string when there is no argument, so a plain start needs no check of the
    // count.
    if (arguments.value(1) == "--pictures") {
        // Pieces begin at the fourth argument; without one, all are saved.
        SavePictures(gallery, arguments.value(2), arguments.size() > 3 ? arguments.mid(3) : ulvar::PieceList::Names());
        return 0;
    }
    inputType.EnableControllerInput();
    return application.Run();
}
