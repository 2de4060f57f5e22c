#include "client/game/screen/InfoLayer.h"

#include "client/commands/core/GameHolder.h"
#include "client/commands/core/MessageManager.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/tutorial/Tutorial.h"
#include "client/stage/Scene.h"
#include "client/stage/Surfaces.h"
#include "rules/model/Vocabulary.h"

namespace ulvar {

namespace {

/// The parts by their object names. Each has a text of the same name.
constexpr std::array LabelledParts{"Log",          "RoundBar",     "ResearchPart", "SharedActions",
                                   "FreeBoosters", "FinalScoring", "ActionBar"};

/// Whether a panel covers the part at this place. In lessons only the guide does, and she speaks of the labels, so the
/// part counts as free.
bool IsCovered(const QQuickItem& part, QPointF place, const Surfaces& surfaces) {
    const Modal* cover = Modal::Around(surfaces.WhoGets(place));
    return cover && !cover->isAncestorOf(&part) && !ports::TutorialManager::Instance().InTutorial();
}

QList<PartLabel> FindLabels() {
    QList<PartLabel> labels;
    Scene& scene = Scene::Instance();
    const QQuickItem& canvas = scene.CanvasItem();
    const Surfaces surfaces(scene.Window());
    const auto add = [&](const QString& part, const QString& text) {
        const QQuickItem* item = scene.Find(part);
        if (!item) return;
        const QRectF place = item->mapRectToItem(&canvas, item->boundingRect());
        if (IsCovered(*item, canvas.mapToScene(place.center()), surfaces)) return;
        labels.push_back({text, place.center()});
    };
    const std::shared_ptr<const Game> game = ShownGame();
    const int numPlayers = game ? static_cast<int>(game->PlayerGuidsSorted.size()) : 0;
    for (int seat = 0; seat < numPlayers; seat++) {
        add(QString("Strip%1").arg(seat), Translate("InfoLayer/Player").arg(seat + 1));
    }
    for (const char* part : LabelledParts) add(part, Translate(QString("InfoLayer/") + part));
    return labels;
}

}  // namespace

void InfoLayer::Toggle() {
    if (Shown()) return close();
    labels_ = FindLabels();
    Q_EMIT changed();
    tweener_.Enter();
}

void InfoLayer::ResetHints() {
    if (ports::TutorialManager::Instance().InTutorial()) return;
    for (int type = 0; type < +InGameHelpType::COUNT; type++) {
        Prefs().SetInt(pref::HideHelp + QString::fromStdString(std::string(NameOf(static_cast<InGameHelpType>(type)))),
                       0);
    }
    MessageManager::Instance().ReadHelp = {};
    ShowNotice(Translate("InfoLayer/HintsAreBack"));
}

}  // namespace ulvar
