#include "client/game/history/HistoryLine.h"

#include "client/board/BoardLook.h"
#include "client/commands/core/GameHolder.h"
#include "client/core/Texts.h"
#include "client/elements/Effect.h"
#include "client/elements/Factions.h"
#include "client/elements/PlayerNames.h"
#include "client/elements/Words.h"
#include "client/game/players/PlayerRecord.h"
#include "rules/board/MapController.h"
#include "rules/economy/PlayerController.h"
#include "rules/model/HistoryEntries.h"

#include <map>

namespace ulvar {

namespace {

QString Term(const char* name) { return Translate(QStringLiteral("History/") + name); }

// Places

QString SignsOfHex(const Game& game, int hex) {
    const PlanetType planet = game.Map.Hexes[hex].Planet;
    QString signs = QStringLiteral("<hex-%1>").arg(MapController::GetHexInSector(hex), 2, 10, QChar('0'));
    if (planet < PlanetType::ALL) signs += " <" + SignOf(planet) + '>';
    return signs;
}

QString Sector(const Game& game, int hex) {
    const int place = MapController::GetSectorLocation(hex);
    return place < 0 ? QString() : QString::number(SectorNumber(game.Map, place));
}

/// The player's buildings in a federation, sector by sector.
QString Places(const Game& game, const Guid& player, const std::vector<Coordinate>& coordinates) {
    std::map<int, QString> sectors;
    for (const Coordinate& coordinate : coordinates) {
        const int hex = MapController::GetHexId(coordinate);
        if (hex < 0) continue;
        const Hex& there = game.Map.Hexes[hex];
        if (there.PrimaryOwner != player && there.SecondaryOwner != player) continue;
        sectors[Sector(game, hex).toInt()] +=
            QStringLiteral(" <hex-%1>").arg(MapController::GetHexInSector(hex), 2, 10, QChar('0'));
    }
    QStringList places;
    for (const auto& [sector, hexes] : sectors) places << Term("Sector").arg(sector) + hexes;
    return places.join(", ");
}

// What happened on a hex

struct HexDeed {
    const std::type_info& entry;
    const char* term;
    const char* sign;
};

const HexDeed* HexDeedOf(const GameHistoryEntry& entry) {
    static const HexDeed deeds[] = {
        {typeid(BuildMineHistoryEntry), "BuildMine", "mine"},
        {typeid(UpgradeToTradingStationHistoryEntry), "UpgradeToTradingStation", "trading-station"},
        {typeid(UpgradeToResearchLabHistoryEntry), "UpgradeToResearchLab", "research-lab"},
        {typeid(UpgradeToPlanetaryInstituteHistoryEntry), "UpgradeToPlanetaryInstitute", "planetary-institute"},
        {typeid(StartVessaProjectHistoryEntry), "StartVessaProject", "vessaformer"},
        {typeid(PlaceLostPlanetHistoryEntry), "PlaceLostPlanet", "planet-lost"},
        {typeid(PlaceStructureFreelyHistoryEntry), "PlaceStructureFreely", "mine"},
        {typeid(SwapPlanetaryInstituteHistoryEntry), "SwapPlanetaryInstitute", "swap"},
        {typeid(PlaceSpaceStationHistoryEntry), "PlaceSpaceStation", "space-station"},
        {typeid(DowngradeResearchLabHistoryEntry), "DowngradeResearchLab", "trading-station"},
        {typeid(DestroyPlanetHistoryEntry), "DestroyPlanet", "destroy"},
    };
    for (const HexDeed& deed : deeds) {
        if (deed.entry == typeid(entry)) return &deed;
    }
    return nullptr;
}

// Everything else

QList<EffectPart> Gains(const ResourceList& amounts) {
    QList<EffectPart> parts = AmountsOf(amounts);
    for (EffectPart& part : parts) {
        if (part.Sign == "power") part.Sign = "power-gain";
    }
    return parts;
}

/// What an action brings beside resources, such as a step of terraforming.
QList<EffectPart> OtherGainsOf(const ActionPtr& action) {
    QList<EffectPart> gains;
    for (const EffectLine& line : EffectOf(action)) gains += line.Gain;
    gains.removeIf(
        [](const EffectPart& part) { return Effects::hasOwnColor(part.Sign) && !part.Sign.startsWith("planet-"); });
    return gains;
}

/// What makes a mine or a project easier than it would be by itself.
QList<EffectPart> HelpIn(const ActionPtr& action) {
    QList<EffectPart> help;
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

/// A line is put together piece by piece.
struct Writer {
    const Game& game;
    const Player& player;
    const Deed& deed;
    HistoryLine line;
    /// What it brings beside resources.
    QList<EffectPart> Others;

    void Say(const char* term) { line.Text = line.ShortText = Term(term); }
    void Show(const QString& sign) { line.Signs = {{sign, {}}}; }
    void At(int hex) {
        if (hex < 0) return;
        const QString sector = Sector(game, hex);
        constexpr int RoomBesideSector = 22;
        if (line.Text.size() <= RoomBesideSector) line.ShortText = Term("InSector").arg(line.Text, sector);
        line.Details = Term("Sector").arg(sector) + ' ' + SignsOfHex(game, hex);
    }
    void At(const std::optional<Coordinate>& coordinate) { At(coordinate ? MapController::GetHexId(*coordinate) : -1); }
    void Research(ResearchArea track) {
        const QString name = Words::researchTrack(+track);
        line.ShortText = Term("Researches");
        line.Text = Term("ResearchesTrack").arg(QStringLiteral("%1"), name);
        Show(SignOf(track));
    }
    /// What is paid, and what it brings.
    void Trade(const char* term, QList<EffectPart> others = {}) {
        Say(term);
        Others = std::move(others);
        line.Signs = AmountsOf(deed.Paid);
        if (!line.Signs.isEmpty()) line.Signs.push_back({"right", {}});
    }
    /// Signs in one row, words and signs in two.
    void Close() {
        const bool isTrade = !line.Signs.isEmpty() && line.Signs.back().Sign == "right";
        const QList<EffectPart> gains = Gains(deed.Gained) + Others;
        if (isTrade || line.Signs.isEmpty()) {
            line.Signs += gains;
            line.Details = SignsInText(line.Signs);
            // Power from a neighbour has its price.
            if (!isTrade) {
                for (const EffectPart& part : AmountsOf(deed.Paid))
                    line.Signs.push_back({part.Sign, "−" + part.Number});
            }
        } else if (!gains.isEmpty()) {
            line.ShortText = line.Text.size() < line.ShortText.size() ? line.Text : line.ShortText;
            const QString gained = Term("AndGained").arg(SignsInText(gains));
            if (line.Signs[0].Sign == "federation") {
                // The token says enough, and its places are many.
                line.Signs.clear();
                AddDetail(std::exchange(line.Details, gained));
            } else {
                AddDetail(gained);
            }
            line.Signs += gains;
        }
        const QList<EffectPart> help = HelpIn(game.GameHistory[deed.Main]->Action);
        if (!help.isEmpty()) {
            line.Signs += help;
            AddDetail(Term("AndUsed").arg(SignsInText(help)));
        }
        if (!deed.Paid.empty() && !isTrade) AddDetail(Term("AndPaid").arg(SignsInText(AmountsOf(deed.Paid))));
    }
    void AddDetail(const QString& detail) { line.Details += (line.Details.isEmpty() ? "" : ", ") + detail; }
};

/// The first boosters are taken before the first round; later ones by passing.
bool IsBeforeFirstRound(const Game& game, int number) {
    for (std::size_t i = static_cast<std::size_t>(number) + 1; i < game.GameHistory.size(); i++) {
        if (const auto* round = dynamic_cast<const RoundStartHistoryEntry*>(game.GameHistory[i].get()))
            return round->NewRoundIndex == 0;
    }
    return game.CurrentRoundIndex < 0;
}

/// Between the beginning of a round and its first turn.
bool IsIncome(const Game& game, int number) {
    for (int i = number - 1; i >= 0; i--) {
        const GameHistoryEntry& earlier = *game.GameHistory[i];
        if (earlier.Action->Type == ActionType::ChangeGamePhase) return false;
        if (Is<RoundStartHistoryEntry>(earlier)) return true;
    }
    return false;
}

QString NameOfFaction(Faction faction) { return ProfileOf(faction).Name; }

bool WriteBid(Writer& writer, const FactionBidHistoryEntry& entry) {
    const GameData* current = GameHolder::Instance().CurrentGameOrNull();
    if (!current || !Contains(current->LocalPlayers, entry.ActivePlayer)) return false;
    QStringList bids;
    for (std::size_t i = 0; i < std::min(entry.Bids.size(), entry.Factions.size()); i++) {
        bids << Term("Bid").arg(NameOfFaction(entry.Factions[i])).arg(entry.Bids[i]);
    }
    writer.Say("Bids");
    // Bids are secret, also among people who share a device.
    if (current->LocalPlayers.size() > 1) return true;
    writer.line.Details = bids.join(", ");
    return true;
}

/// What a player chose from the list of all choices.
bool WriteChoice(Writer& writer, const GameHistoryEntry& entry) {
    const ActionPtr& action = entry.Action;
    const Enumerated choice = ChoiceIn(entry);
    switch (KindOfChoice(entry)) {
    case ChoiceKind::Exchange: return writer.Trade("Exchanges"), true;
    case ChoiceKind::PowerAction: return writer.Trade("PowerAction", OtherGainsOf(action)), true;
    case ChoiceKind::QicAction: return writer.Trade("QICAction", OtherGainsOf(action)), true;
    case ChoiceKind::SpecialAction: return writer.Trade("SpecialAction", OtherGainsOf(action)), true;
    case ChoiceKind::Other: break;
    }
    if (action && action->Type == ActionType::Pass) {
        writer.Say("Passes");
        writer.Show("pass");
    } else if (action && action->Type == ActionType::AcceptPower) {
        writer.Say("Charges");
    } else if (choice == Enumerated::PlayerBurn) {
        writer.Say("Burns");
        writer.Show("burn");
        writer.line.Signs[0].Number = QString::number(writer.deed.Times);
    } else if (choice == Enumerated::MaxResources || choice == Enumerated::MaxPower) {
        writer.Say(choice == Enumerated::MaxPower ? "MaxPower" : "MaxResources");
    } else {
        return false;
    }
    return true;
}

/// False when there is nothing to tell.
bool Write(Writer& writer, const GameHistoryEntry& entry) {
    if (const HexDeed* deed = HexDeedOf(entry)) {
        const bool isRurud = writer.player.Faction == Faction::Rurud;
        const bool placesInstitute = isRurud && typeid(entry) == typeid(PlaceStructureFreelyHistoryEntry);
        writer.Say(placesInstitute ? "PlaceStructureFreelyRurud" : deed->term);
        writer.Show(placesInstitute ? "planetary-institute" : deed->sign);
        writer.At(static_cast<const HexHistoryEntry&>(entry).Coordinate);
    } else if (const auto* academy = Is<UpgradeToAcademyHistoryEntry>(entry)) {
        writer.Say("UpgradeToAcademy");
        writer.Show(academy->AcademyType == Resource::Academy2 ? "academy-qic" : "academy-knowledge");
        writer.At(academy->Coordinate);
    } else if (const auto* faction = Is<SelectFactionHistoryEntry>(entry)) {
        const bool isAuction = writer.game.OptionalRules[OptionalRuleOptions::FactionAuction];
        const char* term = IsNomination(entry) ? "NamesFaction" : isAuction ? "WinsFaction" : "SelectFaction";
        writer.line.Text = Term(term).arg(QStringLiteral("%1"), NameOfFaction(faction->Faction));
        writer.line.ShortText = writer.line.Text;
    } else if (const auto* booster = Is<SelectRoundBoosterHistoryEntry>(entry)) {
        writer.Say(IsBeforeFirstRound(writer.game, writer.deed.Main) ? "SelectRoundBooster" : "Passes");
        writer.Show("booster");
        writer.line.Details = Words::booster(+booster->RoundBooster);
    } else if (const auto* tile = Is<GainTechTileHistoryEntry>(entry)) {
        writer.Say("GainTechTile");
        writer.Show("tech-tile");
        writer.line.Details =
            Words::techTile(tile->Advanced, tile->Advanced ? +tile->AdvancedTechTile : +tile->StandardTechTile);
    } else if (const auto* covered = Is<CoverTechTileHistoryEntry>(entry)) {
        writer.Say("CoverTechTile");
        writer.Show("tech-tile");
        writer.line.Details = Words::techTile(false, +covered->OldTechTile);
    } else if (const auto* federation = Is<FormFederationHistoryEntry>(entry)) {
        writer.Say("FormFederation");
        writer.Show("federation");
        writer.line.Details = Places(writer.game, entry.ActivePlayer, federation->Coordinates);
    } else if (Is<GainFederationTokenHistoryEntry>(entry)) {
        writer.Say("GainFederationToken");
    } else if (Is<RescoreFederationHistoryEntry>(entry)) {
        writer.Say("RescoreFederation");
    } else if (const auto* research = Is<AdvanceResearchHistoryEntry>(entry)) {
        writer.Research(research->ResearchArea);
    } else if (const auto* lowest = Is<UpgradeLowestResearchHistoryEntry>(entry)) {
        writer.Research(lowest->ResearchArea);
    } else if (const auto* gain = Is<GainResourceHistoryEntry>(entry)) {
        const bool isPower = std::ranges::all_of(gain->resourceAndAmounts, [](const ResourceAndAmount& amount) {
            return amount.Resource == Resource::PowerAmount;
        });
        writer.Say(entry.Action && entry.Action->Exhaustable ? "SpecialAction"
                   : IsIncome(writer.game, writer.deed.Main) ? "Income"
                   : isPower                                 ? "Charges"
                                                             : "Gains");
    } else if (PaysForResearch(entry)) {
        return false;  // The step is still to come.
    } else if (Is<SpendResourceHistoryEntry>(entry)) {
        if (!WriteChoice(writer, entry)) writer.Say("Pays");
    } else if (Is<GainTerranResourcesHistoryEntry>(entry)) {
        writer.Say("Exchanges");
    } else if (const auto* bid = Is<FactionBidHistoryEntry>(entry)) {
        return WriteBid(writer, *bid);
    } else if (!Is<RotateSectorHistoryEntry>(entry)) {
        return WriteChoice(writer, entry);
    } else {
        return false;
    }
    return true;
}

/// What concerns everybody.
bool WriteForAll(Writer& writer, const GameHistoryEntry& entry) {
    if (const auto* round = Is<RoundStartHistoryEntry>(entry)) {
        writer.line.IsRound = true;
        writer.line.Text = writer.line.ShortText = Term("RoundBegan").arg(round->NewRoundIndex + 1);
    } else if (const auto* transdim = Is<ConvertTransdimHistoryEntry>(entry)) {
        writer.Say("ConvertTransdim");
        writer.Show("planet-vessa");
        writer.At(transdim->Coordinate);
    } else if (Is<ResolveAuctionHistoryEntry>(entry)) {
        writer.Say("AuctionEnds");
    } else {
        return false;
    }
    return true;
}

}  // namespace

std::optional<HistoryLine> LineFor(const Game& game, const Deed& deed) {
    const GameHistoryEntry& entry = *game.GameHistory.at(static_cast<std::size_t>(deed.Main));
    static const Player nobody;
    const Player* player = game.Players.Find(entry.ActivePlayer);
    Writer writer{.game = game, .player = player ? *player : nobody, .deed = deed};
    writer.line.Number = deed.Entries.front();
    // The question where it shall be has left an entry without a place.
    const auto* transdim = Is<ConvertTransdimHistoryEntry>(entry);
    if (transdim && transdim->Coordinate && MapController::GetHexId(*transdim->Coordinate) < 0) return {};
    if (WriteForAll(writer, entry)) return writer.line;

    if (!player || !Write(writer, entry)) return {};
    for (const int number : deed.Entries) {
        // Whoever passes takes it.
        const auto* booster = Is<SelectRoundBoosterHistoryEntry>(*game.GameHistory[number]);
        if (!booster) continue;
        writer.Show("booster");
        writer.line.Details = Words::booster(+booster->RoundBooster);
    }
    writer.Close();
    // Nobody has done anything for it, unless it was an action.
    const bool cameAbout = (Is<GainResourceHistoryEntry>(entry) && !entry.Action->Exhaustable) ||
                           entry.Action->Type == ActionType::AcceptPower;
    if (cameAbout && writer.line.Signs.isEmpty()) return {};
    writer.line.Seat = IndexOf(game.PlayerGuidsSorted, player->Id);
    writer.line.Name = NameOnScreen(game, *player);
    writer.line.Kind = KindOf(*player);
    return writer.line;
}

}  // namespace ulvar
