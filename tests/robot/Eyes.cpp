/*
 * Finds out what a person could see and click in a window, so that the robot acts only on that.
 * LookAround turns buttons and board hexes into offers, each with a place to click and a kind that
 * says how much it is wanted. WhatIsSeen boils the picture down to one number, by which two
 * moments can be compared. The other functions find items by name, by property or by being a
 * control. Surfaces decides whether a click at a point would reach an item, while the searches by
 * name and property ask only whether it is shown.
 */
#include "tests/robot/Eyes.h"

#include "client/board/BoardView.h"
#include "client/foundation/input/Gate.h"
#include "client/stage/Surfaces.h"

#include <QtQuick/private/qquickitem_p.h>
#include <QMetaProperty>
#include <algorithm>
#include <array>
#include <unordered_map>

namespace ulvar {

namespace {

/// What leads away from the program or the game, or around in circles.
const QStringList LeftAlone{"aside", "fold", "back", "Bidding rules", "Plan", "ClaimVictory"};
/// Every button in these is an answer. Elsewhere only what is marked is offered; the rest explains itself.
const QStringList Answers{"ActionBar",    "SidePanel",      "GameDialog", "YesNoPanel",
                          "MessagePanel", "LoadingBlocker", "HexMenu",    "FactionSelector"};

/// "Piece_QMLTYPE_7" is a Piece. Qt cuts the end off some names.
bool IsNamed(const QMetaObject& type, const QString& element) {
    const QString name = QString::fromLatin1(type.className()).section("_QML", 0, 0);
    // A type name cut to "LoadingBlo" still matches "LoadingBlocker". Names of four letters or
    // fewer must match in full, since so short a beginning could fit too much.
    return name == element || (name.size() > 4 && element.startsWith(name));
}

// A type also holds answers if one it derives from does, hence the climb through the superclasses.
// The result is kept for each type on the way.
bool HoldsAnswers(const QMetaObject* type) {
    // By its name: after a new start another type can lie at the same place.
    static std::unordered_map<QByteArray, bool> known;
    const QByteArray name = type->className();
    if (const auto before = known.find(name); before != known.end()) return before->second;
    bool holds = std::ranges::any_of(Answers, [&](const QString& element) { return IsNamed(*type, element); });
    if (!holds && type->superClass()) holds = HoldsAnswers(type->superClass());
    return known[name] = holds;
}

/// Lists keep some of their rows for later.
bool IsThere(const QQuickItem& item) {
    return item.isVisible() && item.opacity() > 0 && !QQuickItemPrivate::get(&item)->culled;
}

/// What has opened in this very moment still fades in: it is in reach, but nobody can mean it yet.
bool IsSeen(const QQuickItem* item) {
    while (item && item->opacity() > 0) item = item->parentItem();
    // The loop runs off the top, leaving null, only if the item and everything around it have some
    // opacity.
    return !item;
}

bool IsControl(const QQuickItem& item) {
    constexpr std::array types{"QQuickAbstractButton", "QQuickSlider", "QQuickComboBox", "QQuickTextField"};
    return std::ranges::any_of(types, [&](const char* type) { return item.inherits(type); });
}

// Climbs from the button itself outwards and stops at the first item whose type holds answers.
bool IsAnswer(const QQuickItem& button) {
    const QQuickItem* around = &button;
    while (around && !HoldsAnswers(around->metaObject())) around = around->parentItem();
    return around;
}

void AddButton(const Surfaces& surfaces, QQuickItem& button, std::vector<Offer>& offers) {
    const QString name = NameOf(button);
    const QPointF middle = MiddleOf(button);
    // Drops what must be left alone, what is still fully transparent, and what a click at its
    // middle wouldn't reach because something else gets it.
    if (LeftAlone.contains(name) || !IsSeen(&button) || !surfaces.Gets(button, middle)) return;
    // As HighlightFrame and ActionButton count them.
    const int highlight = button.property("highlight").toInt();
    // Only a button without any highlight property can be mint, so a highlighted one is never
    // taken for a Commit here.
    const bool isMint = !button.property("highlight").isValid() && button.property("kind").toInt() == 1;
    // An answer that isn't off passes. Anything else needs a highlight or the name "close".
    if ((!IsAnswer(button) || button.property("off").toBool()) && highlight == 0 && name != "close") return;
    Offer offer{name, middle, Offer::Open, &button};
    offer.IsChosen = button.property("chosen").toBool() || button.property("current").toBool();
    // The order decides: mint comes first, then highlight 2, and only then what leads aside. A tab
    // with highlight 2 is therefore Asked, while one with highlight 1 is Aside. What fits no case
    // stays Open.
    if (isMint) {
        offer.What = Offer::Commit;
    } else if (highlight == 2) {
        offer.What = Offer::Asked;
    } else if (highlight > 2 || button.property("isTab").toBool() || name == "Cancel" || name == "Undo") {
        offer.What = Offer::Aside;
    }
    // Without a name, type and place tell buttons apart: a "Piece_QMLTYPE_7" at 120, 48 becomes
    // "Piece at 120 48".
    if (name.isEmpty()) {
        const QString element = QString::fromLatin1(button.metaObject()->className()).section("_QML", 0, 0);
        offer.Name = QString("%1 at %2 %3").arg(element).arg(middle.x()).arg(middle.y());
    }
    offers.push_back(offer);
}

void AddHexes(const Surfaces& surfaces, BoardView& board, std::vector<Offer>& offers) {
    for (const auto& [hex, ring] : board.Manager()->GetRings()) {
        if (ring == Ring::None || ring == Ring::Conflict) continue;
        const QPointF place = board.mapToScene(board.placeOf(hex));
        // Asked for each hex, because a panel may cover one part of the board and leave the rest
        // in reach.
        if (!surfaces.Gets(board, place)) continue;
        const Offer::Kind kind = ring == Ring::Asked ? Offer::Asked : ring == Ring::Open ? Offer::Open : Offer::Aside;
        const QString name = QString("hex %1").arg(hex);
        // The item may be null if the board has no direct child of that name; the offer still has
        // its place.
        offers.push_back({name, place, kind, board.findChild<QQuickItem*>(name, Qt::FindDirectChildrenOnly),
                          hex == board.Manager()->Chosen()});
    }
}

/// What an item shows besides where it is.
std::vector<QMetaProperty> MarksOf(const QMetaObject& type) {
    std::vector<QMetaProperty> marks;
    for (const char* name :
         {"text", "source", "name", "chosen", "current", "checked", "highlight", "enabled", "kind"}) {
        const int index = type.indexOfProperty(name);
        if (index >= 0) marks.push_back(type.property(index));
    }
    return marks;
}

using Marks = std::unordered_map<const QMetaObject*, std::vector<QMetaProperty>>;

// Walks the tree depth first and feeds each value into the hash of all before it, so the order of
// items counts as well. Position and size are left out, so mere movement doesn't change the
// number.
void AddWhatIsSeen(const QQuickItem& item, Marks& known, std::size_t& seen) {
    if (!IsThere(item)) return;
    const QMetaObject* type = item.metaObject();
    auto marks = known.find(type);
    // The properties are looked up once for each type. Pointers will do as keys here, because the
    // table lasts for a single look.
    if (marks == known.end()) marks = known.emplace(type, MarksOf(*type)).first;
    for (const QMetaProperty& mark : marks->second) seen = qHash(mark.read(&item).toString(), seen);
    // Rings, the chosen hex and a plan's selection are kept in the board's model, where the marks
    // above don't reach.
    if (const auto* board = qobject_cast<const BoardView*>(&item)) {
        const BoardModel& model = *board->Manager();
        seen = qHashMulti(seen, model.Chosen());
        for (const auto& [hex, ring] : model.GetRings()) seen = qHashMulti(seen, hex, static_cast<int>(ring));
        if (model.Plan()) {
            for (const int hex : Hexes(model.Plan()->Selection)) seen = qHashMulti(seen, hex);
        }
    }
    for (const QQuickItem* child : item.childItems()) AddWhatIsSeen(*child, known, seen);
    // Counts hidden children too, so adding or removing one changes the number even though its
    // contents are skipped.
    seen = qHashMulti(seen, item.childItems().size());
}

// A hidden item takes everything inside it along. A whole comes before its parts in the result.
void AddPartsWith(const QQuickItem& item, const char* property, std::vector<const QQuickItem*>& parts) {
    if (!IsThere(item)) return;
    if (item.metaObject()->indexOfProperty(property) >= 0) parts.push_back(&item);
    for (const QQuickItem* child : item.childItems()) AddPartsWith(*child, property, parts);
}

// The first match from the outside in wins, and nothing inside a hidden item is found.
QQuickItem* FindBelowItem(QQuickItem& item, const QString& name) {
    if (!IsThere(item)) return nullptr;
    if (NameOf(item) == name) return &item;
    for (QQuickItem* child : item.childItems()) {
        if (QQuickItem* found = FindBelowItem(*child, name)) return found;
    }
    return nullptr;
}

}  // namespace

QString NameOf(const QQuickItem& item) {
    const QString name = item.objectName();
    return name.isEmpty() ? item.property("text").toString() : name;
}

std::vector<Offer> LookAround(QQuickWindow& window) {
    const Surfaces surfaces(window);
    const std::vector<QQuickItem*> items = surfaces.Clickable();
    std::vector<Offer> offers;
    // Two passes, so that all buttons come before all hexes in the result.
    for (QQuickItem* item : items) {
        if (item->inherits("QQuickAbstractButton")) AddButton(surfaces, *item, offers);
    }
    for (QQuickItem* item : items) {
        if (auto* board = qobject_cast<BoardView*>(item)) AddHexes(surfaces, *board, offers);
    }
    return offers;
}

bool IsInReach(QQuickWindow& window, const QQuickItem& item) { return Surfaces(window).Gets(item, MiddleOf(item)); }

std::vector<QQuickItem*> ControlsIn(QQuickWindow& window, const QQuickItem& part) {
    const Surfaces surfaces(window);
    std::vector<QQuickItem*> controls = surfaces.Clickable();
    std::ranges::reverse(controls);
    // The part itself is never among the results, since an item isn't its own ancestor. The order
    // is the reverse of what Clickable gives.
    std::erase_if(controls, [&](const QQuickItem* item) {
        return !IsControl(*item) || !part.isAncestorOf(item) || !surfaces.Gets(*item, MiddleOf(*item));
    });
    return controls;
}

// Equal numbers mean that, as far as the marks tell, nothing has changed. The number is only good
// for comparing.
std::size_t WhatIsSeen(QQuickWindow& window) {
    Marks known;
    std::size_t seen = 0;
    AddWhatIsSeen(*window.contentItem(), known, seen);
    return seen;
}

std::vector<const QQuickItem*> PartsWith(const QQuickItem& whole, const char* property) {
    std::vector<const QQuickItem*> parts;
    AddPartsWith(whole, property, parts);
    return parts;
}

QQuickItem* FindOnScreen(QQuickWindow& window, const QString& name) {
    // Two questions may have the same answers.
    Modal* front = Gate::Dialog();
    // The open dialog is searched first, so a name that is also behind it leads to the one in
    // front. The whole window follows if there is no dialog or it lacks the name.
    QQuickItem* found = front ? FindBelowItem(*front, name) : nullptr;
    return found ? found : FindBelowItem(*window.contentItem(), name);
}

}  // namespace ulvar
