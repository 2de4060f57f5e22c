/*
 * Opens a tooltip once the mouse has rested on a hex, and closes it when the mouse or the camera
 * moves or a panel opens. Mouse signals lead to Wait, which hides the tooltip and starts a
 * countdown, and Show then fills lines_ and sets shown_. While the tooltip is open, a changed
 * board runs Show again through Renew. Side picks the place beside the hex.
 */
#include "client/board/HexTooltip.h"

#include "client/commands/core/GameHolder.h"
#include "client/foundation/widgets/Floating.h"
#include "client/ports/game/Players.h"
#include "client/stage/Surfaces.h"

namespace ulvar {

namespace {

constexpr double g_restSeconds = 0.5;

/// The player whose prices the tooltip shows. nullptr when nobody on this device plays the seat.
const Player* Viewer(const Game& game) {
    // The focus player counts only when played on this device in the current game. The player
    // comes from the game passed in, so the prices follow the resources held there.
    const GameData* current = GameHolder::Instance().CurrentGameOrNull();
    const Guid focus = ports::PlayerInfoManager::Instance().FocusPlayer();
    return current && Contains(current->LocalPlayers, focus) ? game.Players.Find(focus) : nullptr;
}

}  // namespace

void HexTooltip::SetView(BoardView* view) {
    view_ = view;
    connect(view, &BoardView::mouseMoved, this, &HexTooltip::Wait);
    connect(view, &BoardView::pointedChanged, this, &HexTooltip::Wait);
    Q_EMIT viewChanged();
}

void HexTooltip::Hide() {
    waiting_.Cancel();
    opening_.Cancel();
    if (std::exchange(shown_, false)) Q_EMIT changed();
}

void HexTooltip::Wait() {
    // Also cancels the countdown that is running, so each move starts it afresh: after moves at 0
    // and 0.3 seconds, the tooltip opens at 0.8.
    Hide();
    if (view_->Pointed() < 0) return;
    waiting_ = FrameLoop::Instance().After(g_restSeconds, this, [this] { Show(); });
}

void HexTooltip::Show() {
    const std::shared_ptr<const Game> game = ShownGame();
    if (!game || view_->Pointed() < 0) return;
    BoardModel& map = *view_->Manager();
    // Show runs many times for the same board, and without UniqueConnection each run would add
    // another call of Renew.
    connect(&map, &BoardModel::lookChanged, this, &HexTooltip::Renew, Qt::UniqueConnection);
    // The hex then lies elsewhere.
    connect(&map.Camera(), &BoardCamera::moved, this, &HexTooltip::Wait, Qt::UniqueConnection);
    if (map.Camera().IsPressed() || !map.Camera().IsAtRest()) return Wait();
    // Dialogs let mouse moves through, but a hex below a dialog gets no tooltip.
    const QPointF place = view_->mapToScene(view_->placeOf(view_->Pointed()));
    if (!Surfaces(*view_->window()).Gets(*view_, place)) return;
    const auto countOpen = [this] { return Surfaces(*view_->window()).Open().size(); };
    opening_ = FrameLoop::Instance().EveryFrame(
        FrameStage::Update, this, [=, this, changes = Modal::Changes(), open = countOpen()](double) mutable {
            if (changes == Modal::Changes()) return;
            changes = Modal::Changes();
            // The new count is stored even when it has fallen. With 2 open, closing one stores 1,
            // so the next to open makes 2 > 1 and hides the tooltip.
            const std::size_t before = std::exchange(open, countOpen());
            // The tooltip would cover the panel or dialog that has just opened.
            if (open > before) Hide();
        });
    const Player* viewer = Viewer(*game);
    // An answer from the board replaces the usual prices, even when its list is empty.
    const std::optional<QList<TipLine>> asked = map.AskedOn(view_->Pointed());
    lines_ = HexTipOf(*game, view_->Pointed(),
                      asked    ? *asked
                      : viewer ? PricesOn(*game, *viewer, view_->Pointed())
                               : QList<TipLine>());
    shown_ = !lines_.isEmpty();
    Q_EMIT changed();
}

void HexTooltip::Renew() {
    // A change during the countdown must not open the tooltip early.
    if (shown_) Show();
}

QRectF HexTooltip::Spot() const { return view_ ? view_->roomOf(view_->Pointed()) : QRectF(); }

int HexTooltip::Side() const {
    if (!view_ || !view_->Manager()) return Floating::Below;
    constexpr QSizeF size(200, 90);
    const QRectF hex = Spot();
    const std::array places{
        std::pair(Floating::Below, QRectF(QPointF(hex.center().x() - size.width() / 2, hex.bottom()), size)),
        std::pair(Floating::Above,
                  QRectF(QPointF(hex.center().x() - size.width() / 2, hex.top() - size.height()), size)),
        std::pair(Floating::Right, QRectF(QPointF(hex.right(), hex.center().y() - size.height() / 2), size)),
        std::pair(Floating::Left,
                  QRectF(QPointF(hex.left() - size.width(), hex.center().y() - size.height() / 2), size))};
    int best = Floating::Below;
    std::size_t fewest = UlvarMap::NUM_HEXES;
    for (const auto& [side, place] : places) {
        std::size_t covered = 0;
        for (const auto& [other, ring] : view_->Manager()->GetRings()) {
            if (other != view_->Pointed() && place.intersects(view_->roomOf(other))) covered++;
        }
        // On a tie the earlier place stays, so the order of places is the order of preference. If
        // Below covers 2 rings and Above and Right 1 each, Above wins.
        if (covered >= fewest) continue;
        fewest = covered;
        best = side;
    }
    return best;
}

}  // namespace ulvar
