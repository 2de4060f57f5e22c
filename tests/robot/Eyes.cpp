#include "tests/robot/Eyes.h"

#include "client/board/BoardView.h"
#include "client/stage/ItemOrder.h"

#include <QtQuick/private/qquickitem_p.h>
#include <algorithm>

namespace ulvar {

namespace {

/// What leads away from the game, or around in circles.
const QStringList LeftAlone{"aside", "fold", "back"};
/// Every button in these is an answer. Elsewhere only what is marked is offered; the rest explains itself.
const QStringList Answers{"ActionBar",    "SidePanel",      "GameDialog", "YesNoPanel",
                          "MessagePanel", "LoadingBlocker", "HexMenu",    "FactionSelector"};

/// Lists keep some of their rows for later.
bool IsThere(const QQuickItem& item) {
    return item.isVisible() && item.opacity() > 0 && !QQuickItemPrivate::get(&item)->culled;
}

bool IsSeen(const QQuickItem& item) {
    return IsThere(item) && item.width() > 0 && item.height() > 0;
}

/// The item that gets a click at this place of the window.
QQuickItem* HitBelow(QQuickItem& item, QPointF place) {
    if (!IsThere(item)) return nullptr;
    const bool isInside = item.contains(item.mapFromScene(place));
    if (item.clip() && !isInside) return nullptr;
    QList<QQuickItem*> children = item.childItems();
    std::ranges::stable_sort(children, {}, &QQuickItem::z);
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        if (QQuickItem* hit = HitBelow(**child, place)) return hit;
    }
    return isInside && item.isEnabled() && item.acceptedMouseButtons() & Qt::LeftButton ? &item : nullptr;
}

/// "Piece_QMLTYPE_7" is a Piece.
QString ElementOf(const QMetaObject& type) { return QString::fromLatin1(type.className()).section("_QML", 0, 0); }

/// Qt cuts the end off some names.
bool IsIn(const QQuickItem* item, const QStringList& elements) {
    const auto isElement = [&](const QMetaObject& type) {
        const QString name = ElementOf(type);
        return std::ranges::any_of(elements, [&](const QString& element) {
            return name == element || (name.size() > 4 && element.startsWith(name));
        });
    };
    for (; item; item = item->parentItem()) {
        for (const QMetaObject* type = item->metaObject(); type; type = type->superClass()) {
            if (isElement(*type)) return true;
        }
    }
    return false;
}

QString NameOf(const QQuickItem& item) {
    const QString name = item.objectName();
    return name.isEmpty() ? item.property("text").toString() : name;
}

struct Look {
    QQuickWindow& Window;
    std::vector<Offer> Offers;

    bool IsFree(const QQuickItem& item, QPointF place) const {
        if (!Window.contentItem()->contains(Window.contentItem()->mapFromScene(place))) return false;
        const QQuickItem* hit = HitBelow(*Window.contentItem(), place);
        return hit && (hit == &item || item.isAncestorOf(hit));
    }

    void At(QQuickItem& item) {
        if (!IsSeen(item) || !item.isEnabled()) return;
        if (auto* board = qobject_cast<BoardView*>(&item)) AtBoard(*board);
        if (item.inherits("QQuickAbstractButton")) AtButton(item);
        for (QQuickItem* child : item.childItems()) At(*child);
    }

    void AtButton(QQuickItem& button) {
        const QString name = NameOf(button);
        const QPointF middle = button.mapToScene({button.width() / 2, button.height() / 2});
        if (LeftAlone.contains(name) || !IsFree(button, middle)) return;
        // As HighlightFrame and ActionButton count them.
        const int highlight = button.property("highlight").toInt();
        const bool isMint = !button.property("highlight").isValid() && button.property("kind").toInt() == 1;
        const bool isAnswer = IsIn(&button, Answers) && !button.property("off").toBool();
        if (!isAnswer && highlight == 0 && name != "close") return;
        Offer offer{name, middle, Offer::Open};
        if (isMint) {
            offer.What = Offer::Commit;
        } else if (highlight == 2) {
            offer.What = Offer::Asked;
        } else if (highlight > 2 || name == "Cancel" || name == "Undo") {
            offer.What = Offer::Aside;
        }
        if (name.isEmpty()) {
            offer.Name = QString("%1 at %2 %3").arg(ElementOf(*button.metaObject())).arg(middle.x()).arg(middle.y());
        }
        Offers.push_back(offer);
    }

    void AtBoard(BoardView& board) {
        for (const auto& [hex, ring] : board.Manager()->GetRings()) {
            if (ring == Ring::None || ring == Ring::Conflict) continue;
            const QPointF place = board.mapToScene(board.placeOf(hex));
            if (!IsFree(board, place)) continue;
            const Offer::Kind kind = ring == Ring::Asked  ? Offer::Asked
                                     : ring == Ring::Open ? Offer::Open
                                                          : Offer::Aside;
            Offers.push_back({QString("hex %1").arg(hex), place, kind});
        }
    }
};

QQuickItem* FindBelowItem(QQuickItem& item, const QString& name) {
    if (!IsThere(item)) return nullptr;
    if (NameOf(item) == name) return &item;
    for (QQuickItem* child : item.childItems()) {
        if (QQuickItem* found = FindBelowItem(*child, name)) return found;
    }
    return nullptr;
}

}  // namespace

std::vector<Offer> LookAround(QQuickWindow& window) {
    Look look{window, {}};
    look.At(*window.contentItem());
    return look.Offers;
}

std::vector<QQuickItem*> ControlsIn(QQuickWindow& window, QQuickItem& part) {
    std::vector<QQuickItem*> controls;
    const Look look{window, {}};
    const auto collect = [&](const auto& self, QQuickItem& item) -> void {
        if (!IsSeen(item) || !item.isEnabled()) return;
        const bool isControl = std::ranges::any_of(
            std::array{"QQuickAbstractButton", "QQuickSlider", "QQuickComboBox", "QQuickTextField"},
            [&](const char* type) { return item.inherits(type); });
        if (isControl && look.IsFree(item, item.mapToScene({item.width() / 2, item.height() / 2}))) {
            controls.push_back(&item);
        }
        for (QQuickItem* child : item.childItems()) self(self, *child);
    };
    collect(collect, part);
    return controls;
}

QQuickItem* FindOnScreen(QQuickWindow& window, const QString& name) {
    return FindBelowItem(*window.contentItem(), name);
}

}  // namespace ulvar
