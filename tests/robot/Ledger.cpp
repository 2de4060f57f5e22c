#include "tests/robot/Ledger.h"

#include "client/game/history/HistoryLine.h"
#include "client/program/Program.h"
#include "tests/robot/Agreement.h"

#include <QAbstractItemModel>
#include <QRegularExpression>

namespace ulvar {

namespace {

const QQuickItem* ListIn(const QQuickItem& whole) {
    if (whole.inherits("QQuickListView")) return &whole;
    for (const QQuickItem* child : whole.childItems())
        if (const QQuickItem* list = ListIn(*child)) return list;
    return nullptr;
}

/// "<credits> 2, gained <points> 3, paid <ore> 1", or "<power> 3 > <credits> 3".
void Add(const QString& details, std::map<QString, int>& sums) {
    static const QRegularExpression piece(
        R"(\bpaid\b|\bgained\b|<(right|credits|ore|knowledge|qic|points)>(?:&nbsp;(\d+))?)");
    std::map<QString, int> gained;
    int direction = 1;
    for (const QRegularExpressionMatch& match : piece.globalMatch(details)) {
        const QString sign = match.captured(1);
        if (sign.isEmpty()) {
            direction = match.captured() == "paid" ? -1 : 1;
        } else if (sign == "right") {
            for (auto& [resource, amount] : gained) amount = -amount;
        } else {
            gained[sign] += direction * match.captured(2).toInt();
        }
    }
    for (const auto& [resource, amount] : gained) sums[resource] += amount;
}

}  // namespace

void Ledger::Check() {
    const QQuickItem* list = ListIn(robot_.Find("Log"));
    const auto* lines = list ? list->property("model").value<QAbstractItemModel*>() : nullptr;
    if (!lines) throw DeadEnd("There is no log");
    std::map<int, Amounts> sums;
    for (int row = 0; row < lines->rowCount(); row++) {
        const auto line = lines->data(lines->index(row, 0), Qt::UserRole).value<HistoryLine>();
        if (line.Seat >= 0) Add(line.Details, sums[line.Seat]);
    }
    const auto game = robot_.Behind().Services.Games.CurrentGame().Data;
    for (int seat = 0; const Guid& id : game->PlayerGuidsSorted) {
        const Player& player = game->Players[id];
        const auto has = [&](Resource resource) { return player.Resources[resource]; };
        Amounts before{{"credits", has(Resource::Credits)},
                       {"ore", has(Resource::Ore)},
                       {"knowledge", has(Resource::Knowledge)},
                       {"qic", has(Resource::QIC)},
                       {"points", static_cast<int>(player.Score)}};
        for (auto& [resource, amount] : before) amount -= sums[seat][resource];
        const Amounts& first = begunWith_.emplace(seat, before).first->second;
        for (const auto& [resource, amount] : first) {
            Expect(QString("By the log, what %1 began with in %2").arg(QString::fromStdString(player.Name), resource),
                   before[resource], amount);
        }
        seat++;
    }
}

}  // namespace ulvar
