/*
 * Walks a screen with arrow presses alone and reports what they can't reach or bring into sight.
 * The walk is a graph search: stops_ maps the name of a focused item to the arrows tried there and
 * where they led, FindWay picks the next arrow from it, and Press pushes it and looks around
 * again. Each look gathers what can be pressed, what was reached and which lines were in view, and
 * Missed reports the differences. Names are the keys, so they must stay the same while lists
 * scroll.
 */
#include "tests/client/support/ArrowWalk.h"

#include "client/stage/Modal.h"

#include <QtQuick/private/qquickflickable_p.h>
#include <QtQuick/private/qquickitem_p.h>
#include <QtQuick/private/qquickitemview_p.h>
#include <QtQuick/private/qquicktext_p.h>
#include <algorithm>
#include <deque>
#include <ranges>

namespace ulvar {

namespace {

constexpr int Nowhere = -1;

/// In a list.
int RowAt(const QQuickItem& view, QPointF place) {
    const auto* list = qobject_cast<const QQuickItemView*>(&view);
    return list ? list->indexAt(place.x(), place.y()) : Nowhere;
}

/// As if nothing had been scrolled.
QPoint PlaceOf(const QQuickItem& item) {
    // Only the innermost step starts from the item's middle; after it each view counts from its
    // own corner. An item centred at 100, 250 in the content of a view whose corner is at 20, 40
    // in the window gets 120, 290 however far it is scrolled. In a list, at row index 3, it gets
    // 120, 43.
    QPointF place, middle(item.width() / 2, item.height() / 2);
    const QQuickItem* part = &item;
    for (QQuickItem* around = item.parentItem(); around; around = around->parentItem()) {
        const auto* view = qobject_cast<const QQuickFlickable*>(around);
        if (!view) continue;
        const QPointF inside = part->mapToItem(view->contentItem(), std::exchange(middle, {}));
        const int row = RowAt(*view, inside);
        // A list only guesses how high the rows are that it hasn't shown.
        place += row == Nowhere ? inside : QPointF(inside.x(), row);
        part = view;
    }
    return (place + part->mapToScene(middle)).toPoint();
}

bool CanBePressed(const QQuickItem& item) {
    // Of several that do the same, the others say so.
    if (!item.activeFocusOnTab()) return false;
    const bool isField = item.inherits("QQuickTextInput") || item.inherits("QQuickTextEdit");
    return isField ? !item.property("readOnly").toBool()
                   : item.inherits("QQuickAbstractButton") || item.inherits("QQuickSlider") ||
                         item.inherits("QQuickComboBox");
}

}  // namespace

ArrowWalk::ArrowWalk(QQuickWindow& window, const QQuickItem& surface, Push push)
    : window_(window), surface_(surface), push_(std::move(push)) {}

std::string ArrowWalk::GoEverywhere() {
    constexpr int MostSteps = 3000;
    const auto isUntried = [](const Stop& stop) { return stop.Ways.size() < Count; };
    const auto isUntriedHere = [&](const Stop& stop) { return stop.IsOnSurface && isUntried(stop); };
    LookAround();
    // On a page people see no frame before the first arrow, and what they chose on the last one has gone.
    Press(Down);
    // Forgets where the focus was before that arrow, but keeps what the look after it found out
    // about the new stop.
    stops_ = {{Here(), stops_[Here()]}};
    const std::string start = Here();
    const auto isStart = [&](const Stop& stop) { return &stop == &stops_[start]; };
    for (int steps = 0; steps < MostSteps; steps++) {
        // Without this, none_of would also hold for a walk that has yet to enter the surface, and
        // it could end too early.
        const bool hasArrived = std::ranges::any_of(stops_ | std::views::values, &Stop::IsOnSurface);
        const bool hasAll = hasArrived && std::ranges::none_of(stops_ | std::views::values, isUntriedHere);
        if (hasAll && Here() == start) return Missed();
        std::optional<Arrow> arrow = hasAll ? FindWay(isStart) : FindWay(isUntriedHere);
        // Untried arrows beside the surface come last, when no known way leads to the goal: they
        // may lead onto the surface or back to the start.
        if (!arrow) arrow = FindWay(isUntried);
        if (!arrow) break;
        const std::string from = Here();
        Press(*arrow);
        stops_[from].Ways[*arrow] = Here();
    }
    return "no way back from " + Here() + " to " + start + '\n' + Missed();
}

/// Lists make their rows anew while they scroll. To people they are still the same.
std::string ArrowWalk::NameOf(const QQuickItem* item) {
    if (!item) return "nothing";
    const QPoint place = PlaceOf(*item);
    return QString("%1 %2 \"%3\" at %4, %5")
        .arg(QString(item->metaObject()->className()).section("_QML", 0, 0), item->objectName(),
             item->property("text").toString().left(60))
        .arg(place.x())
        .arg(place.y())
        .toStdString();
}

std::string ArrowWalk::Here() const { return NameOf(window_.activeFocusItem()); }

std::optional<ArrowWalk::Arrow> ArrowWalk::FindWay(const std::function<bool(const Stop&)>& isWanted) {
    std::map<std::string, std::optional<Arrow>> firstArrows{{Here(), {}}};
    // Goes through the known stops by distance, so the first match is the nearest. Each stop
    // inherits the first arrow of the way to it, and emplace refuses stops already found.
    for (std::deque next{Here()}; !next.empty(); next.pop_front()) {
        const Stop& stop = stops_[next.front()];
        const std::optional<Arrow> first = firstArrows[next.front()];
        // Without a first arrow, the match is the stop that has the focus now. Arrows are tried in
        // the order of the enum, so with Down and Right recorded, the size 2 means Up.
        if (isWanted(stop)) return first.value_or(static_cast<Arrow>(stop.Ways.size()));
        for (const auto& [arrow, to] : stop.Ways) {
            if (firstArrows.emplace(to, first.value_or(arrow)).second) next.push_back(to);
        }
    }
    return {};
}

void ArrowWalk::Press(Arrow arrow) {
    constexpr int MostPages = 50;
    const std::string before = Here();
    for (int i = 0; i < MostPages; i++) {
        const double scrolled = scrolled_;
        push_(arrow);
        LookAround();
        if (Here() != before || scrolled_ == scrolled) return;
    }
}

void ArrowWalk::LookAround() {
    const QQuickItem* chosen = window_.activeFocusItem();
    const bool isStop = !dynamic_cast<const Modal*>(chosen);
    // A Modal that has the focus itself doesn't count as being on the surface, nor does no focus
    // at all: isAncestorOf is false for null.
    stops_[Here()].IsOnSurface = isStop && surface_.isAncestorOf(chosen);
    // Some controls consist of several, of which one has the focus.
    while (chosen && !CanBePressed(*chosen)) chosen = chosen->parentItem();
    if (chosen) reached_.insert(NameOf(chosen));
    scrolled_ = 0;
    Look(surface_, QRectF({}, QSizeF(window_.size())));
}

void ArrowWalk::Look(const QQuickItem& item, QRectF seen) {
    if (!item.isVisible() || item.opacity() == 0 || QQuickItemPrivate::get(&item)->culled) return;
    const auto* view = qobject_cast<const QQuickFlickable*>(&item);
    if (item.clip() || view) seen &= item.mapRectToScene({{}, item.size()});
    // Weighted so that opposite movements don't cancel out: contentX falling by 10 while contentY
    // rises by 10 still changes the sum by 7.
    if (view) scrolled_ += view->contentX() + 1.7 * view->contentY();
    if (item.isEnabled() && item.width() > 0 && CanBePressed(item)) pressable_.insert(NameOf(&item));
    if (item.inherits("QQuickText")) Read(item, seen);
    for (const QQuickItem* child : item.childItems()) {
        // Lists hold on to rows that have gone.
        const bool isRow = item.parentItem() && item.parentItem()->inherits("QQuickItemView");
        const bool hasGone = isRow && RowAt(*item.parentItem(), child->position() + QPointF(1, 1)) == Nowhere;
        if (!hasGone) Look(*child, seen);
    }
}

/// Line by line, as some texts are higher than the window.
void ArrowWalk::Read(const QQuickItem& item, const QRectF& seen) {
    const auto& text = static_cast<const QQuickText&>(item);
    if (text.text().trimmed().isEmpty()) return;
    const double height = text.contentHeight() / text.lineCount();
    const double top = (text.height() - text.contentHeight()) / 2;
    // Only the middle 60 percent of a line's height has to be in view. If three lines take up 60
    // in a text 100 high, height and top are both 20, and the second line's letters run from 44 to
    // 56.
    for (int line = 0; line < text.lineCount(); line++) {
        const QRectF letters = text.mapRectToScene({0, top + (line + 0.2) * height, text.width(), 0.6 * height});
        const bool isSeen = seen.top() <= letters.top() && letters.bottom() <= seen.bottom() &&
                            seen.left() <= letters.center().x() && letters.center().x() <= seen.right();
        // Being in view once is enough. A line is entered even while unseen, so that Missed can
        // name it.
        isRead_["line " + std::to_string(line + 1) + " of " + NameOf(&text)] |= isSeen;
    }
}

std::string ArrowWalk::Missed() const {
    std::string missed;
    for (const std::string& name : pressable_) {
        if (!reached_.contains(name)) missed += "nothing leads to " + name + '\n';
    }
    for (const auto& [line, isRead] : isRead_) {
        if (!isRead) missed += "never seen: " + line + '\n';
    }
    return missed;
}

}  // namespace ulvar
