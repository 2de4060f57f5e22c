#include "client/game/history/HistoryLine.h"

#include "client/board/BoardLook.h"
#include "client/commands/core/GameHolder.h"
#include "client/core/Texts.h"
#include "client/elements/Effect.h"
#include "client/elements/Factions.h"
#include "client/elements/PlayerNames.h"
#include "client/elements/Words.h"
#include "client/game/players/PlayerRecord.h"
#include "client/stage/SignImage.h"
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

struct Deed {
    const std::type_info& entry;
    const char* term;
    const char* sign;
};

const Deed* DeedOn(const GameHistoryEntry& entry) {
    static const Deed deeds[] = {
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
    for (const Deed& deed : deeds) {
        if (deed.entry == typeid(entry)) return &deed;
    }
    return nullptr;
}

/// Each resource once, credits first.
QList<EffectPart> Summed(const ResourceList& amounts) {
    ResourceList sums;
    PlayerController::AddResourceAndAmounts(sums, amounts);
    std::erase_if(sums, [](const ResourceAndAmount& entry) { return entry.Amount == 0; });
    std::ranges::stable_sort(sums, {}, &ResourceAndAmount::Resource);
    return AmountsOf(sums);
}

// Everything else

/// A line is put together piece by piece.
struct Writer {
    const Game& game;
    const Player& player;
    HistoryLine line;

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
    /// Signs in one row, words and signs in two.
    void Gain(const QList<EffectPart>& parts) {
        line.Signs = parts;
        line.Details = SignsInText(parts);
    }
    void Research(ResearchArea track) {
        const QString name = Words::researchTrack(+track);
        line.ShortText = Term("Researches");
        line.Text = Term("ResearchesTrack").arg(QStringLiteral("%1"), name);
        Show(SignOf(track));
    }
    void Gain(const ResourceList& amounts) {
        const bool isPower = std::ranges::all_of(
            amounts, [](const ResourceAndAmount& entry) { return entry.Resource == Resource::PowerAmount; });
        Say(isPower ? "Charges" : "Gains");
        QList<EffectPart> parts = Summed(amounts);
        for (EffectPart& part : parts) {
            if (part.Sign == "power") part.Sign = "power-gain";
        }
        Gain(parts);
    }
    void Pay(const ResourceList& amounts) {
        Say("Pays");
        Gain(Summed(amounts));
    }
    /// What is paid, and what it brings.
    void Trade(const char* term, const ActionPtr& action) {
        Say(term);
        QList<EffectPart> parts;
        for (const EffectLine& effect : EffectOf(action)) {
            parts += effect.Price;
            if (!effect.Price.isEmpty() && !effect.Gain.isEmpty()) parts.push_back({"right", {}});
            parts += effect.Gain;
        }
        Gain(parts);
    }
};

/// The first boosters are taken before the first round; later ones by passing.
bool IsBeforeFirstRound(const Game& game, int number) {
    for (std::size_t i = static_cast<std::size_t>(number) + 1; i < game.GameHistory.size(); i++) {
        if (const auto* round = dynamic_cast<const RoundStartHistoryEntry*>(game.GameHistory[i].get()))
            return round->NewRoundIndex == 0;
    }
    return game.CurrentRoundIndex < 0;
}

/// In the last round nobody takes a booster when passing, so the pass itself is all there is to tell.
bool IsInLastRound(const Game& game, int number) {
    for (int i = number - 1; i >= 0; i--) {
        if (const auto* round = dynamic_cast<const RoundStartHistoryEntry*>(game.GameHistory[i].get()))
            return round->NewRoundIndex == Game::LastRound;
    }
    return game.CurrentRoundIndex >= Game::LastRound;
}

/// The federation for which a token was taken; nothing when something else has brought it.
int FederationOf(const Game& game, int token) {
    const Guid& player = game.GameHistory[token]->ActivePlayer;
    for (int i = token - 1; i >= 0; i--) {
        const GameHistoryEntry& entry = *game.GameHistory[i];
        if (entry.ActivePlayer != player) return -1;
        if (typeid(entry) == typeid(FormFederationHistoryEntry)) return i;
        // The satellites are paid in between.
        if (typeid(entry) != typeid(SpendResourceHistoryEntry)) return -1;
    }
    return -1;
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
    writer.line.Details = bids.join(", ");
    return true;
}

void WriteAuction(Writer& writer, const ResolveAuctionHistoryEntry& entry) {
    QStringList results;
    for (std::size_t i = 0; i < std::min({entry.FactionOrder.size(), entry.PlayerOrder.size(), entry.FinalBids.size()});
         i++) {
        const Player* winner = writer.game.Players.Find(entry.PlayerOrder[i]);
        if (!winner) continue;
        results << Term("AuctionResult")
                       .arg(NameOnScreen(writer.game, *winner).toHtmlEscaped(), NameOfFaction(entry.FactionOrder[i]))
                       .arg(entry.FinalBids[i]);
    }
    writer.Say("AuctionEnds");
    writer.line.Details = results.join(", ");
}

/// What a player chose from the list of all choices.
bool WriteChoice(Writer& writer, const ActionPtr& action) {
    const Enumerated choice = action ? action->EnumeratedId : Enumerated::None;
    const auto isBetween = [&](Enumerated first, Enumerated last) { return choice >= first && choice <= last; };
    if (isBetween(Enumerated::Exch4pw1q, Enumerated::Exch4c1k)) {
        writer.Trade("Exchanges", action);
    } else if (isBetween(Enumerated::Act3pw2t, Enumerated::Act7pw3k) || choice == Enumerated::ChallengeAct3p2range ||
               choice == Enumerated::ChallengeAct4p1c1o1k || choice == Enumerated::ChallengeAct3pTransdim) {
        writer.Trade("PowerAction", action);
    } else if (isBetween(Enumerated::Act2qVP_types, Enumerated::Act4qTech) || choice == Enumerated::ChallengeAct4qfed ||
               choice == Enumerated::ChallengeAct5q2adv) {
        writer.Trade("QICAction", action);
    } else if (isBetween(Enumerated::AdvancedTechKnowledge3, Enumerated::StandardTechPower4)) {
        writer.Trade("SpecialAction", action);
    } else if (choice == Enumerated::Pass && IsInLastRound(writer.game, writer.line.Number)) {
        writer.Say("Passes");
        writer.Show("pass");
    } else if (choice == Enumerated::PlayerBurn) {
        writer.Say("Burns");
        writer.Show("burn");
    } else if (choice == Enumerated::MaxResources || choice == Enumerated::MaxPower) {
        writer.Say(choice == Enumerated::MaxPower ? "MaxPower" : "MaxResources");
    } else {
        return false;
    }
    return true;
}

template <typename Entry>
const Entry* Is(const GameHistoryEntry& entry) {
    return dynamic_cast<const Entry*>(&entry);
}

/// False when there is nothing to tell.
bool Write(Writer& writer, const GameHistoryEntry& entry) {
    if (const Deed* deed = DeedOn(entry)) {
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
        writer.line.Text = Term("SelectFaction").arg(QStringLiteral("%1"), NameOfFaction(faction->Faction));
        writer.line.ShortText = writer.line.Text;
    } else if (const auto* booster = Is<SelectRoundBoosterHistoryEntry>(entry)) {
        writer.Say(IsBeforeFirstRound(writer.game, writer.line.Number) ? "SelectRoundBooster" : "Passes");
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
    } else if (const auto* token = Is<GainFederationTokenHistoryEntry>(entry)) {
        const QList<EffectPart> gain = Effects::federationToken(+token->Federation).value(0).Gain;
        const int formed = FederationOf(writer.game, writer.line.Number);
        if (formed < 0) {
            writer.Say("GainFederationToken");
            writer.Gain(gain);
        } else {
            Write(writer, *writer.game.GameHistory[formed]);
            writer.line.Number = formed;
            writer.line.Signs = gain;
            writer.line.Details = SignsInText(gain) + ", " + writer.line.Details;
        }
    } else if (const auto* again = Is<RescoreFederationHistoryEntry>(entry)) {
        writer.Say("RescoreFederation");
        writer.Gain(Effects::federationToken(+again->Federation).value(0).Gain);
    } else if (const auto* research = Is<AdvanceResearchHistoryEntry>(entry)) {
        writer.Research(research->ResearchArea);
    } else if (const auto* lowest = Is<UpgradeLowestResearchHistoryEntry>(entry)) {
        writer.Research(lowest->ResearchArea);
    } else if (const auto* gain = Is<GainResourceHistoryEntry>(entry)) {
        writer.Gain(gain->resourceAndAmounts);
        return !writer.line.Signs.isEmpty();
    } else if (const auto* payment = Is<SpendResourceHistoryEntry>(entry)) {
        if (!WriteChoice(writer, entry.Action)) writer.Pay(payment->resourceAndAmounts);
    } else if (const auto* trade = Is<GainTerranResourcesHistoryEntry>(entry)) {
        writer.Gain(trade->ResourceAndAmounts);
    } else if (const auto* bid = Is<FactionBidHistoryEntry>(entry)) {
        return WriteBid(writer, *bid);
    } else if (!Is<RotateSectorHistoryEntry>(entry)) {
        return WriteChoice(writer, entry.Action);
    } else {
        return false;
    }
    return true;
}

/// What concerns everybody.
bool WriteForAll(Writer& writer, const GameHistoryEntry& entry) {
    if (const auto* round = Is<RoundStartHistoryEntry>(entry)) {
        writer.line.IsRound = true;
        writer.line.Text = writer.line.ShortText = Term("Round").arg(round->NewRoundIndex + 1);
    } else if (const auto* transdim = Is<ConvertTransdimHistoryEntry>(entry)) {
        writer.Say("ConvertTransdim");
        writer.Show("planet-vessa");
        writer.At(transdim->Coordinate);
    } else if (const auto* auction = Is<ResolveAuctionHistoryEntry>(entry)) {
        WriteAuction(writer, *auction);
    } else {
        return false;
    }
    return true;
}

}  // namespace

std::optional<HistoryLine> LineFor(const Game& game, int number) {
    const GameHistoryEntry& entry = *game.GameHistory.at(static_cast<std::size_t>(number));
    static const Player nobody;
    const Player* player = game.Players.Find(entry.ActivePlayer);
    Writer writer{game, player ? *player : nobody, {}};
    writer.line.Number = number;
    if (WriteForAll(writer, entry)) return writer.line;
    if (!player || !Write(writer, entry)) return {};
    writer.line.Seat = IndexOf(game.PlayerGuidsSorted, player->Id);
    writer.line.Name = NameOnScreen(game, *player);
    writer.line.Kind = KindOf(*player);
    return writer.line;
}

}  // namespace ulvar
