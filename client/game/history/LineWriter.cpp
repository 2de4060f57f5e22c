/*
 * Builds one line of the game history from a deed: its text, signs and details. Add() first writes
 * what the kind of an entry has to tell, and Close() then merges in gains and costs. The methods
 * share Line, so their order matters: At() reads the text that Say() has set, and a later Say()
 * would overwrite the short text. Close() comes last, because the signs so far decide where it
 * puts gains and costs.
 */
#include "client/game/history/LineWriter.h"

#include "client/board/BoardLook.h"
#include "client/core/Texts.h"
#include "client/elements/Effect.h"
#include "client/elements/PlayerNames.h"
#include "client/elements/Words.h"
#include "client/game/history/EntryKinds.h"
#include "client/game/players/PlayerRecord.h"
#include "rules/board/MapController.h"

#include <algorithm>
#include <map>

namespace ulvar {

namespace {

// Places

QString SignOfPlace(int hex) {
    // Pads to two digits, so hex 7 becomes "<hex-07>".
    return QStringLiteral("<hex-%1>").arg(MapController::GetHexInSector(hex), 2, 10, QChar('0'));
}

QString SignsOfHex(int hex, PlanetType planet) {
    return SignOfPlace(hex) + (planet < PlanetType::ALL ? " <" + SignOf(planet) + '>' : QString());
}

QString Sector(const Game& game, int hex) {
    const int place = MapController::GetSectorLocation(hex);
    return place < 0 ? QString() : QString::number(SectorNumber(game.Map, place));
}

// Prices and gains

QList<EffectPart> Gains(const ResourceList& amounts) {
    QList<EffectPart> parts = AmountsOf(amounts);
    for (EffectPart& part : parts) {
        // Only gains are renamed. The price before the arrow of a trade keeps "power".
        if (part.Sign == "power") part.Sign = "power-gain";
    }
    return parts;
}

/// What makes a mine or a project easier: free steps of terraforming, and more range.
QList<EffectPart> HelpIn(const ActionPtr& action) {
    QList<EffectPart> help;
    // Zero steps or range leave no sign, and a range of 2 shows as "+2".
    const auto add = [&](int steps, int range) {
        if (steps > 0) help.push_back({"terraform-step", QString::number(steps)});
        if (range > 0) help.push_back({"range", '+' + QString::number(range)});
    };
    if (action && action->Type == ActionType::BuildMine) {
        const auto& build = As<BuildMineAction>(action);
        add(build.FreeSteps, build.RangeBonus);
    } else if (action && action->Type == ActionType::StartVessaProject) {
        add(0, As<StartVessaProjectAction>(action).RangeBonus);
    }
    return help;
}

}  // namespace

QString LineWriter::Term(const char* name) { return Translate(QStringLiteral("History/") + name); }

bool LineWriter::Add(const GameHistoryEntry& entry) {
    const EntryKind& kind = EntryKindOf(entry);
    if (kind.Sign) Show(kind.Sign);
    // A kind without Tell counts as told. Tell runs after Show(), so it can still replace the
    // sign.
    return !kind.Tell || kind.Tell(*this, entry);
}

bool LineWriter::At(const std::optional<Coordinate>& coordinate, const char* sentence,
                    std::optional<PlanetType> planet) {
    // A missing coordinate leaves the same way as one without a hex, before Line is touched.
    const int hex = coordinate ? MapController::GetHexId(*coordinate) : -1;
    if (hex < 0) return false;
    const QString sector = Sector(Game, hex);
    constexpr int RoomBesideSector = 22;
    const auto isWide = [](QChar letter) { return letter.unicode() >= 0x1100; };  // Chinese, Japanese and Korean ones
    // Wide letters count twice: 11 of them make 22 and still get the sector beside them, 12 make
    // 24 and leave ShortText as it was.
    const auto width = Line.Text.size() + std::ranges::count_if(Line.Text, isWide);
    if (width <= RoomBesideSector) Line.ShortText = Term(sentence).arg(Line.Text, sector);
    Line.Details = Term("Sector").arg(sector) + ' ' + SignsOfHex(hex, planet.value_or(Game.Map.Hexes[hex].Planet));
    return true;
}

void LineWriter::Around(const std::vector<Coordinate>& coordinates) {
    // Keyed by number, so that sector 10 follows 9. Keys of text would turn them round.
    std::map<int, QString> sectors;
    for (const Coordinate& coordinate : coordinates) {
        const int hex = MapController::GetHexId(coordinate);
        if (hex < 0) continue;
        const Hex& there = Game.Map.Hexes[hex];
        if (there.PrimaryOwner != Player.Id && there.SecondaryOwner != Player.Id) continue;
        sectors[Sector(Game, hex).toInt()] += ' ' + SignOfPlace(hex);
    }
    QStringList places;
    for (const auto& [sector, hexes] : sectors) places << Term("Sector").arg(sector) + hexes;
    Line.Details = TranslateJoined("Generic/List", places);
}

void LineWriter::Trade(QList<EffectPart> others) {
    Others = std::move(others);
    Line.Signs = AmountsOf(Deed.Paid);
    // Close() recognises a trade by this arrow at the end. Without a price there is no arrow, and
    // Close() starts from the gains.
    if (!Line.Signs.isEmpty()) Line.Signs.push_back({"right", {}});
}

void LineWriter::Close() {
    const bool isTrade = !Line.Signs.isEmpty() && Line.Signs.back().Sign == "right";
    const QList<EffectPart> gains = Gains(Deed.Gained) + Others;
    if (isTrade || Line.Signs.isEmpty()) {
        Line.Signs += gains;
        AddDetail(SignsInText(Line.Signs));
        // Power from a neighbour has its price, which follows the gain.
        if (!isTrade) {
            // Runs after AddDetail(), so the price isn't in the details yet. "AndPaid" adds it
            // below.
            for (const EffectPart& part : AmountsOf(Deed.Paid)) Line.Signs.push_back({part.Sign, "−" + part.Number});
        }
    } else if (!gains.isEmpty()) {
        // Gains need room too, so a short text that At() made longer goes back to the plain one.
        // The sector stays in the details.
        if (Line.Text.size() < Line.ShortText.size()) Line.ShortText = Line.Text;
        const QString gained = Term("AndGained").arg(SignsInText(gains));
        // A federation has many places, and the gain isn't from the new booster, so these come last.
        const bool isFederation = Line.Signs[0].Sign == "federation";
        const bool comesLast = isFederation || Line.Signs[0].Sign == "booster";
        // std::exchange puts the gain first and returns the old details, which are then appended:
        // "A" with the gain "B" becomes "B, A".
        AddDetail(comesLast ? std::exchange(Line.Details, gained) : gained);
        // The token says enough.
        if (isFederation) Line.Signs.clear();
        Line.Signs += gains;
    }
    if (const QList<EffectPart> help = HelpIn(Game.GameHistory[Deed.Main]->Action); !help.isEmpty()) {
        Line.Signs += help;
        AddDetail(Term("AndUsed").arg(SignsInText(help)));
    }
    // A trade already has its price in the details, before the arrow.
    if (!Deed.Paid.empty() && !isTrade) AddDetail(Term("AndPaid").arg(SignsInText(AmountsOf(Deed.Paid))));
    Line.Seat = IndexOf(Game.PlayerGuidsSorted, Player.Id);
    Line.Name = NameOnScreen(Game, Player);
    Line.Kind = KindOf(Player);
}

void LineWriter::AddDetail(const QString& detail) {
    if (!detail.isEmpty()) Line.Details += (Line.Details.isEmpty() ? "" : ", ") + detail;
}

}  // namespace ulvar
