#include "client/game/screen/InfoLayer.h"

#include "client/commands/core/MessageManager.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/tutorial/Tutorial.h"
#include "client/stage/Scene.h"
#include "rules/model/Vocabulary.h"

namespace ulvar {

namespace {

/// The parts by their names on the screen, each with a text of the same name.
constexpr std::array LabelledParts{"Strips",        "Log",          "RoundBar",     "ResearchPart",
                                   "SharedActions", "FreeBoosters", "FinalScoring", "ActionBar"};

}  // namespace

QList<PartLabel> InfoLayer::Labels() const {
    QList<PartLabel> labels;
    const Scene& scene = Scene::Instance();
    for (const char* part : LabelledParts) {
        const QQuickItem* item = scene.Find(part);
        if (!item) continue;
        const QRectF place = item->mapRectToItem(&Scene::Instance().CanvasItem(), item->boundingRect());
        labels.push_back({Translate(QString("InfoLayer/") + part), place.center()});
    }
    return labels;
}

void InfoLayer::Toggle() {
    if (Shown()) return close();
    tweener_.Enter();
    // Once everything has its place: the tutorial's guide speaks of them, and moves for that.
    FrameLoop::Instance().NextFrame(this, [this] { Q_EMIT changed(); });
}

void InfoLayer::ResetHints() {
    if (ports::TutorialManager::Instance().InTutorial()) return;
    for (int type = 0; type < +InGameHelpType::COUNT; type++) {
        Prefs().SetInt(pref::HideHelp + QString::fromStdString(std::string(NameOf(static_cast<InGameHelpType>(type)))),
                       0);
    }
    MessageManager::Instance().ReadHelp = {};
    ports::NotificationsManager::Instance().NewNotification(Translate("InfoLayer/HintsAreBack"));
}

}  // namespace ulvar
