/*
 * Reads each player's gains and payments out of the game's log and holds them against what the
 * player has. Check adds up the log's lines by seat, then compares stocks with the first check,
 * power with the previous one, and income with what a strip announced in an earlier round. The
 * three maps carry these figures from one check to the next, so Close has to empty them before
 * another game is checked. New announcements are read last, after the old ones have been compared.
 */
#include "tests/robot/Ledger.h"

#include "client/core/Texts.h"
#include "client/game/history/HistoryLine.h"
#include "client/ports/foundation/Widgets.h"
#include "client/program/Program.h"
#include "tests/robot/Agreement.h"

#include <QAbstractItemModel>
#include <QRegularExpression>

namespace ulvar {

namespace {

// Depth first, beginning with the item itself; null when there is no list view at any depth.
const QQuickItem* ListIn(const QQuickItem& whole) {
    if (whole.inherits("QQuickListView")) return &whole;
    for (const QQuickItem* child : whole.childItems())
        if (const QQuickItem* list = ListIn(*child)) return list;
    return nullptr;
}

/// "<credits> 2, gained <points> 3, paid <ore> 1", or "<power> 3 > <credits> 3".
void Add(const QString& details, std::map<QString, int>& sums) {
    // An icon without a number matches too, and then adds 0.
    static const QRegularExpression piece(
        R"(\bpaid\b|\bgained\b|<(right|credits|ore|knowledge|qic|points|power|power-gain|power-token)>(?:&nbsp;(\d+))?)");
    std::map<QString, int> gained;
    std::map<QString, int> paid;
    bool isPrice = false;
    for (const QRegularExpressionMatch& match : piece.globalMatch(details)) {
        const QString sign = match.captured(1);
        if (sign.isEmpty()) {
            isPrice = match.captured() == "paid";
        } else if (sign == "right") {
            // What stood before the arrow was counted as gained, since no word said otherwise, and
            // turns out to be the price. "<power> 3 > <credits> 3" thus ends as 3 power paid and 3
            // credits gained.
            paid.swap(gained);
        } else {
            (isPrice ? paid : gained)[sign] += match.captured(2).toInt();
        }
    }
    for (const auto& [resource, amount] : gained) sums[resource] += amount;
    for (const auto& [resource, amount] : paid) {
        sums[resource] -= amount;
        // Payments are also kept apart, because the net sum hides them: 3 gained and 3 paid leave
        // 0, yet CheckPower has to know of the 3 paid.
        sums["paid " + resource] += amount;
    }
}

int AmountIn(const std::map<QString, int>& amounts, const QString& sign) {
    const auto found = amounts.find(sign);
    return found == amounts.end() ? 0 : found->second;
}

// The sign is both the icon's name in the log and the name of the part in a player's strip.
constexpr std::array Goods{std::pair("credits", Resource::Credits), std::pair("ore", Resource::Ore),
                           std::pair("knowledge", Resource::Knowledge), std::pair("qic", Resource::QIC)};

}  // namespace

void Ledger::Close() {
    begunWith_.clear();
    power_.clear();
    income_.clear();
}

void Ledger::Check() {
    const QQuickItem* list = ListIn(robot_.Find("Log"));
    // The model has all rows, while a list view only creates items for those near the visible
    // part.
    const auto* lines = list ? list->property("model").value<QAbstractItemModel*>() : nullptr;
    if (!lines) throw DeadEnd("There is no log");
    std::map<int, Amounts> sums;
    std::map<int, Amounts> incomes;
    // The newest comes first.
    for (int row = 0, rounds = 0; row < lines->rowCount(); row++) {
        const auto line = lines->data(lines->index(row, 0), Qt::UserRole).value<HistoryLine>();
        // Stays 0 down to the newest line that opens a round, so only income of the current round
        // is collected.
        rounds += line.IsRound;
        if (line.Seat < 0) continue;
        Add(line.Details, sums[line.Seat]);
        if (rounds == 0 && line.Text == Translate("History/Income")) Add(line.Details, incomes[line.Seat]);
    }
    const auto game = robot_.Behind().Services.Games.CurrentGame().Data;
    for (int seat = 0; const Guid& id : game->PlayerGuidsSorted) {
        const Player& player = game->Players[id];
        CheckStocks(seat, player, sums[seat]);
        CheckPower(seat, *game, player, sums[seat]);
        CheckIncome(seat, *game, player, incomes[seat]);
        seat++;
    }
    NoteIncome(*game);
}

void Ledger::CheckStocks(int seat, const Player& player, const Amounts& logged) {
    Amounts before{{"points", static_cast<int>(player.Score)}};
    for (const auto& [sign, resource] : Goods) before[sign] = player.Resources[resource];
    for (auto& [sign, amount] : before) amount -= AmountIn(logged, sign);
    // Only the first check stores its result; later ones find it there. Somebody with 7 ore and a
    // logged sum of 3 began with 4, and with 5 ore and a sum of 1 it must be 4 again.
    const Amounts& first = begunWith_.emplace(seat, before).first->second;
    for (const auto& [sign, amount] : first) {
        Expect(QString("By the log, what %1 began with in %2").arg(QString::fromStdString(player.Name), sign),
               before[sign], amount);
    }
}

/// Some of it moves without a line: tokens come back when a round begins, and one can count for several when it is
/// spent. What the log says since the last time leaves a range, which mostly is a single number.
void Ledger::CheckPower(int seat, const Game& game, const Player& player, const Amounts& logged) {
    using enum Resource;
    // The brainstone counts in ways of its own. And when a round begins, some have their tokens back before others.
    if (player.Faction == Faction::Vazerod || game.GamePhase != GamePhase::ActionPhase) return;
    const auto& has = player.Resources;
    // A token in the second bowl counts 1 and one in the third counts 2, so each step onwards adds
    // 1.
    const Power now{.Round = game.CurrentRoundIndex,
                    .Tokens = has[Power1] + has[Power2] + has[Power3],
                    .TokensAway = has[PowerVessa],
                    .Charge = has[Power2] + 2 * has[Power3],
                    .Logged = logged};
    const auto [known, isFirst] = power_.emplace(seat, now);
    if (isFirst) return;
    // The new state is stored before anything is compared, so that after moves were taken back the
    // next check starts from here.
    const Power before = std::exchange(known->second, now);
    const auto since = [&](const char* sign) { return AmountIn(logged, sign) - AmountIn(before.Logged, sign); };
    const auto expect = [&](const char* what, int change, int least, int most) {
        if (change >= least && change <= most) return;
        throw DeadEnd(QString("By the log, %1's %2 changed by %3 to %4, and not by %5")
                          .arg(QString::fromStdString(player.Name), what)
                          .arg(least)
                          .arg(most)
                          .arg(change)
                          .toStdString());
    };
    const int paid = since("paid power-token");
    // Spending drops a token from the third bowl to the first, which is two steps.
    const int spent = 2 * since("paid power");
    // Moves were taken back.
    if (paid < 0 || spent < 0) return;
    // Only a new round brings tokens back: at most those that were away, and those paid since.
    const int back = now.Round == before.Round ? 0 : before.TokensAway + paid;
    const int tokens = since("power-token");
    expect("power tokens", now.Tokens - before.Tokens, tokens, tokens + back);

    const bool hasStrongTokens = player.SpendPowerValue > 1;
    const int charged = since("power-gain");
    // Paid tokens take 0 to 2 steps with them, depending on their bowl. With 2 charged, 3 spent
    // and nothing else, the change must be 2 - 6 = -4; if tokens can count for several, anything
    // from -4 to 2 will do.
    expect("power", now.Charge - before.Charge, charged - spent - 2 * paid,
           charged - (hasStrongTokens ? 0 : spent) + back);
}

void Ledger::CheckIncome(int seat, const Game& game, const Player& player, const Amounts& logged) {
    const auto announced = income_.find(seat);
    // Some have to choose before theirs comes, and the others wait for them.
    const bool isStillComing = game.GamePhase == GamePhase::IncomePhase;
    // In the round of the announcement itself the entry just waits.
    if (announced == income_.end() || announced->second.Round == game.CurrentRoundIndex || isStillComing) return;
    // A copy, as the entry is erased before the comparison: each announcement is checked once.
    const Amounts amounts = announced->second.Announced;
    income_.erase(announced);
    for (const auto& [sign, amount] : amounts) {
        const QString what = QString("The income of %1 in %2").arg(QString::fromStdString(player.Name), sign);
        Expect(what, amount, AmountIn(logged, sign));
    }
}

void Ledger::NoteIncome(const Game& game) {
    // Phones have no room for it.
    if (!ports::DesktopViewManager::Instance().DesktopViewEnabled()) return;
    for (int seat = 0; const Guid& id : game.PlayerGuidsSorted) {
        const QQuickItem& strip = robot_.Find(QString("Strip%1").arg(seat));
        const Player& player = game.Players[id];
        Income income{.Round = game.CurrentRoundIndex};
        for (const auto& [sign, resource] : Goods) {
            const QQuickItem* stock = PartOf(strip, sign);
            // The number is the second text beside the icon. A missing part or text counts as 0.
            const int announced = stock ? TextsIn(*stock->parentItem()).value(1).toInt() : 0;
            // There is no room for more.
            const int most = Player::ResourceMaximums[resource] - player.Resources[resource];
            // Income beyond the maximum is lost: with room for 2, an announced 4 is noted as 2.
            income.Announced[sign] = std::min(announced, most);
        }
        if (player.HasPassed) income_[seat] = income;
        seat++;
    }
}

}  // namespace ulvar
