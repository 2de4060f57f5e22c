#include "tests/robot/Eyes.h"

#include "client/board/BoardView.h"

#include <QtQuick/private/qquickitem_p.h>
#include <algorithm>
#include <array>
#include <ranges>
#include <unordered_map>

namespace ulvar {

namespace {

/// What leads away from the program or the game, or around in circles.
const QStringList LeftAlone{"aside", "fold", "back", "Bidding rules"};
/// Every button in these is an answer. Elsewhere only what is marked is offered; the rest explains itself.
const QStringList Answers{"ActionBar",    "SidePanel",      "GameDialog", "YesNoPanel",
                          "MessagePanel", "LoadingBlocker", "HexMenu",    "FactionSelector"};

/// "Piece_QMLTYPE_7" is a Piece. Qt cuts the end off some names.
bool IsNamed(const QMetaObject& type, const QString& element) {
    const QString name = QString::fromLatin1(type.className()).section("_QML", 0, 0);
    return name == element || (name.size() > 4 && element.startsWith(name));
}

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

bool IsControl(const QQuickItem& item) {
    constexpr std::array types{"QQuickAbstractButton", "QQuickSlider", "QQuickComboBox", "QQuickTextField"};
    return std::ranges::any_of(types, [&](const char* type) { return item.inherits(type); });
}

/// One look at everything: what can be clicked, and what would get the click, from the top down.
class Look {
public:
    explicit Look(QQuickWindow& window) {
        QQuickItem& all = *window.contentItem();
        At(all, {{}, all.size()}, false);
    }

    std::vector<Offer> Offers() {
        for (const auto& [button, isAnswer] : buttons_) AddButton(*button, isAnswer);
        for (BoardView* board : boards_) AddHexes(*board);
        return std::move(offers_);
    }

    bool IsFree(const QQuickItem& item, QPointF place) const {
        const auto hit = std::ranges::find_if(surfaces_, [&](const Surface& surface) {
            return surface.Seen.contains(place) && surface.Item->contains(surface.Item->mapFromScene(place));
        });
        return hit != surfaces_.end() && (hit->Item == &item || item.isAncestorOf(hit->Item));
    }

    std::vector<QQuickItem*> ControlsIn(const QQuickItem& part) const {
        std::vector<QQuickItem*> controls;
        for (const Surface& surface : surfaces_ | std::views::reverse) {
            QQuickItem& item = *surface.Item;
            const QPointF middle = item.mapToScene({item.width() / 2, item.height() / 2});
            if (IsControl(item) && part.isAncestorOf(&item) && IsFree(item, middle)) controls.push_back(&item);
        }
        return controls;
    }

private:
    struct Surface {
        QQuickItem* Item;
        QRectF Seen;
    };

    void At(QQuickItem& item, QRectF seen, bool isAnswer) {
        if (!IsThere(item)) return;
        if (item.clip()) seen &= item.mapRectToScene(item.boundingRect());
        isAnswer = isAnswer || HoldsAnswers(item.metaObject());
        QList<QQuickItem*> children = item.childItems();
        if (std::ranges::any_of(children, [](const QQuickItem* child) { return child->z() != 0; })) {
            std::ranges::stable_sort(children, {}, &QQuickItem::z);
        }
        for (auto child = children.rbegin(); child != children.rend(); ++child) At(**child, seen, isAnswer);

        if (!item.isEnabled() || !(item.acceptedMouseButtons() & Qt::LeftButton)) return;
        surfaces_.push_back({&item, seen & item.mapRectToScene(item.boundingRect())});
        if (item.inherits("QQuickAbstractButton")) buttons_.emplace_back(&item, isAnswer);
        if (auto* board = qobject_cast<BoardView*>(&item)) boards_.push_back(board);
    }

    void AddButton(QQuickItem& button, bool isAnswer) {
        const QString name = NameOf(button);
        const QPointF middle = button.mapToScene({button.width() / 2, button.height() / 2});
        if (LeftAlone.contains(name) || !IsFree(button, middle)) return;
        // As HighlightFrame and ActionButton count them.
        const int highlight = button.property("highlight").toInt();
        const bool isMint = !button.property("highlight").isValid() && button.property("kind").toInt() == 1;
        if ((!isAnswer || button.property("off").toBool()) && highlight == 0 && name != "close") return;
        Offer offer{name, middle, Offer::Open};
        if (isMint) {
            offer.What = Offer::Commit;
        } else if (highlight == 2) {
            offer.What = Offer::Asked;
        } else if (highlight > 2 || name == "Cancel" || name == "Undo") {
            offer.What = Offer::Aside;
        }
        if (name.isEmpty()) {
            const QString element = QString::fromLatin1(button.metaObject()->className()).section("_QML", 0, 0);
            offer.Name = QString("%1 at %2 %3").arg(element).arg(middle.x()).arg(middle.y());
        }
        offers_.push_back(offer);
    }

    void AddHexes(BoardView& board) {
        for (const auto& [hex, ring] : board.Manager()->GetRings()) {
            if (ring == Ring::None || ring == Ring::Conflict) continue;
            const QPointF place = board.mapToScene(board.placeOf(hex));
            if (!IsFree(board, place)) continue;
            const Offer::Kind kind = ring == Ring::Asked  ? Offer::Asked
                                     : ring == Ring::Open ? Offer::Open
                                                          : Offer::Aside;
            offers_.push_back({QString("hex %1").arg(hex), place, kind});
        }
    }

    std::vector<Surface> surfaces_;
    std::vector<std::pair<QQuickItem*, bool>> buttons_;
    std::vector<BoardView*> boards_;
    std::vector<Offer> offers_;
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

QString NameOf(const QQuickItem& item) {
    const QString name = item.objectName();
    return name.isEmpty() ? item.property("text").toString() : name;
}

std::vector<Offer> LookAround(QQuickWindow& window) { return Look(window).Offers(); }

bool IsInReach(QQuickWindow& window, const QQuickItem& item) {
    return Look(window).IsFree(item, item.mapToScene({item.width() / 2, item.height() / 2}));
}

std::vector<QQuickItem*> ControlsIn(QQuickWindow& window, const QQuickItem& part) {
    return Look(window).ControlsIn(part);
}

QQuickItem* FindOnScreen(QQuickWindow& window, const QString& name) {
    return FindBelowItem(*window.contentItem(), name);
}

}  // namespace ulvar
