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

/// The names of all parts that no panel covers.
QStringList FindParts() {
    QStringList parts;
    const std::shared_ptr<const Game> game = ShownGame();
    const int numPlayers = game ? static_cast<int>(game->PlayerGuidsSorted.size()) : 0;
    for (int seat = 0; seat < numPlayers; seat++) parts << QString("Strip%1").arg(seat);
    for (const char* part : LabelledParts) parts << part;
    Scene& scene = Scene::Instance();
    const Surfaces surfaces(scene.Window());
    parts.removeIf([&](const QString& part) {
        const QQuickItem* item = scene.Find(part);
        return !item || IsCovered(*item, item->mapToScene(item->boundingRect().center()), surfaces);
    });
    return parts;
}

QString TextOf(const QString& part) {
    if (!part.startsWith("Strip")) return Translate("InfoLayer/" + part);
    return Translate("InfoLayer/Player").arg(part.last(1).toInt() + 1);
}

}  // namespace

void InfoLayer::Show() {
    if (Shown()) return;
    parts_ = FindParts();
    Place();
    // The parts move when the window changes its size or the screen its arrangement.
    placing_ = FrameLoop::Instance().EveryFrame(FrameStage::Layout, this, [this](double) { Place(); });
    tweener_.Enter();
}

void InfoLayer::Hide() {
    placing_.Cancel();
    tweener_.Exit();
}

void InfoLayer::Place() {
    Scene& scene = Scene::Instance();
    QList<PartLabel> labels;
    for (const QString& part : parts_) {
        const QQuickItem* item = scene.Find(part);
        if (item) labels.push_back({TextOf(part), item->mapToItem(&scene.CanvasItem(), item->boundingRect().center())});
    }
    if (std::exchange(labels_, labels) != labels) Q_EMIT changed();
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
