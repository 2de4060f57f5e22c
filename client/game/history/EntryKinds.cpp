#include "client/game/history/EntryKinds.h"

#include "client/board/BoardLook.h"
#include "client/commands/core/GameHolder.h"
#include "client/elements/Effect.h"
#include "client/elements/Factions.h"
#include "client/elements/Words.h"
#include "client/game/history/LineWriter.h"

namespace ulvar {

namespace {

// On the board

bool TellPlace(LineWriter& writer, const HexHistoryEntry& entry) { return writer.At(entry.Coordinate); }

bool TellFirstBuilding(LineWriter& writer, const PlaceStructureFreelyHistoryEntry& entry) {
    if (writer.Player.Faction == Faction::Rurud) {
        writer.Say(writer.Term("PlaceStructureFreelyRurud"));
        writer.Show("planetary-institute");
    }
    return writer.At(entry.Coordinate);
}

bool TellAcademy(LineWriter& writer, const UpgradeToAcademyHistoryEntry& entry) {
    if (entry.AcademyType == Resource::Academy2) writer.Show("academy-qic");
    return writer.At(entry.Coordinate);
}

/// The rules convert it anew in each round until somebody builds there.
bool TellConversion(LineWriter& writer, const ConvertTransdimHistoryEntry& entry) {
    const auto earlier = writer.Game.GameHistory | std::views::take(writer.Deed.Main);
    const bool isKnown = std::ranges::any_of(earlier, [&](const auto& other) {
        const auto* conversion = Is<ConvertTransdimHistoryEntry>(*other);
        return conversion && conversion->Coordinate == entry.Coordinate;
    });
    return !isKnown && writer.At(entry.Coordinate);
}

bool TellFederation(LineWriter& writer, const FormFederationHistoryEntry& entry) {
    writer.Around(entry.Coordinates);
    return true;
}

// Tiles and tracks

bool TellBooster(LineWriter& writer, const SelectRoundBoosterHistoryEntry& entry) {
    writer.Line.Details = Words::booster(+entry.RoundBooster);
    return true;
}

bool TellTile(LineWriter& writer, const GainTechTileHistoryEntry& entry) {
    writer.Line.Details =
        Words::techTile(entry.Advanced, entry.Advanced ? +entry.AdvancedTechTile : +entry.StandardTechTile);
    return true;
}

bool TellCoveredTile(LineWriter& writer, const CoverTechTileHistoryEntry& entry) {
    writer.Line.Details = Words::techTile(false, +entry.OldTechTile);
    return true;
}

template <typename Research>
bool TellTrack(LineWriter& writer, const Research& entry) {
    writer.Line.Text = writer.Term("ResearchesTrack").arg("%1", Words::researchTrack(+entry.ResearchArea));
    writer.Show(SignOf(entry.ResearchArea));
    return true;
}

// Factions

QString NameOfFaction(Faction faction) { return ProfileOf(faction).Name; }

bool TellFaction(LineWriter& writer, const SelectFactionHistoryEntry& entry) {
    const bool isAuction = writer.Game.OptionalRules[OptionalRuleOptions::FactionAuction];
    const char* term = IsNomination(entry) ? "NamesFaction" : isAuction ? "WinsFaction" : "SelectFaction";
    writer.Say(writer.Term(term).arg("%1", NameOfFaction(entry.Faction)));
    return true;
}

/// Bids are secret, also among people who share a device.
bool TellBids(LineWriter& writer, const FactionBidHistoryEntry& entry) {
    const GameData* current = GameHolder::CurrentGameOrNull();
    if (!current || !Contains(current->LocalPlayers, entry.ActivePlayer)) return false;
    if (current->LocalPlayers.size() > 1) return true;
    QStringList bids;
    for (std::size_t i = 0; i < std::min(entry.Bids.size(), entry.Factions.size()); i++) {
        bids << writer.Term("Bid").arg(NameOfFaction(entry.Factions[i])).arg(entry.Bids[i]);
    }
    writer.Line.Details = bids.join(", ");
    return true;
}

// What is paid and gained

/// What an action brings beside resources, such as a step of terraforming.
QList<EffectPart> OtherGainsOf(const ActionPtr& action) {
    QList<EffectPart> gains;
    for (const EffectLine& line : EffectOf(action)) gains += line.Gain;
    gains.removeIf(
        [](const EffectPart& part) { return Effects::hasOwnColor(part.Sign) && !part.Sign.startsWith("planet-"); });
    return gains;
}

/// What was chosen from the list of all choices.
bool TellChoice(LineWriter& writer, const GameHistoryEntry& entry) {
    const auto trade = [&](const char* term, QList<EffectPart> others = {}) {
        writer.Say(writer.Term(term));
        writer.Trade(std::move(others));
        return true;
    };
    switch (KindOfChoice(entry)) {
    case ChoiceKind::Exchange: return trade("Exchanges");
    case ChoiceKind::PowerAction: return trade("PowerAction", OtherGainsOf(entry.Action));
    case ChoiceKind::QicAction: return trade("QICAction", OtherGainsOf(entry.Action));
    case ChoiceKind::SpecialAction: return trade("SpecialAction", OtherGainsOf(entry.Action));
    case ChoiceKind::Other: break;
    }
    if (ChoiceIn(entry) != Enumerated::PlayerBurn) return Is<SpendResourceHistoryEntry>(entry) != nullptr;
    writer.Say(writer.Term("Burns"));
    writer.Line.Signs = {{"burn", QString::number(writer.Deed.Times)}};
    return true;
}

bool TellPayment(LineWriter& writer, const SpendResourceHistoryEntry& entry) {
    // Otherwise the step is still to come.
    return !PaysForResearch(entry) && TellChoice(writer, entry);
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

bool TellGain(LineWriter& writer, const GainResourceHistoryEntry& entry) {
    const bool isPower = std::ranges::all_of(entry.resourceAndAmounts, [](const ResourceAndAmount& amount) {
        return amount.Resource == Resource::PowerAmount;
    });
    writer.Say(writer.Term(entry.Action->Exhaustable                 ? "SpecialAction"
                           : IsIncome(writer.Game, writer.Deed.Main) ? "Income"
                           : isPower                                 ? "Charges"
                                                                     : "Gains"));
    return true;
}

/// The tiles themselves have lines of their own.
bool TellTilesForTokens(LineWriter& writer, const GameHistoryEntry& entry) {
    if (entry.IntegerReply <= 0) return false;
    writer.Trade({{"tech-tile", QString::number(entry.IntegerReply)}});
    return true;
}

bool TellRound(LineWriter& writer, const RoundStartHistoryEntry& entry) {
    writer.Line.IsRound = true;
    writer.Say(writer.Term("RoundBegan").arg(entry.NewRoundIndex + 1));
    return true;
}

/// Stored games can name an action with the record of another.
template <typename Entry>
const Entry* RecordFor(bool (*)(LineWriter&, const Entry&), const GameHistoryEntry& entry) {
    return Is<Entry>(entry);
}

template <auto tell>
bool Tell(LineWriter& writer, const GameHistoryEntry& entry) {
    const auto* record = RecordFor(tell, entry);
    return record && tell(writer, *record);
}

template <ActionType type>
bool Follows(const GameHistoryEntry& deed) {
    return deed.Action->Type == type;
}

/// The track is paid for, or chosen, before the step is taken.
bool FollowsItsChoice(const GameHistoryEntry& deed) {
    return PaysForResearch(deed) || Follows<ActionType::UpgradeLowestResearch>(deed);
}

using enum ActionType;

constexpr EntryKind Kinds[] = {
    {SelectFaction, EntryKind::Deed, nullptr, nullptr, Tell<TellFaction>},
    {FactionBid, EntryKind::Deed, "Bids", nullptr, Tell<TellBids>},
    {ResolveAuction, EntryKind::Event, "AuctionEnds"},
    {PlaceStructureFreely, EntryKind::Deed, "PlaceStructureFreely", "mine", Tell<TellFirstBuilding>},
    {RoundStart, EntryKind::Event, nullptr, nullptr, Tell<TellRound>},
    {ConvertTransdim, EntryKind::Event, "ConvertTransdim", "planet-vessa", Tell<TellConversion>},
    {ZivavVessaPhase, EntryKind::Deed, "Exchanges", nullptr, TellTilesForTokens},
    {GainTerranResources, EntryKind::Deed, "Exchanges"},

    {BuildMine, EntryKind::Deed, "BuildMine", "mine", Tell<TellPlace>},
    {UpgradeToTradingStation, EntryKind::Deed, "UpgradeToTradingStation", "trading-station", Tell<TellPlace>},
    {UpgradeToResearchLab, EntryKind::Deed, "UpgradeToResearchLab", "research-lab", Tell<TellPlace>},
    {UpgradeToPlanetaryInstitute, EntryKind::Deed, "UpgradeToPlanetaryInstitute", "planetary-institute",
     Tell<TellPlace>},
    {UpgradeToAcademy, EntryKind::Deed, "UpgradeToAcademy", "academy-knowledge", Tell<TellAcademy>},
    {StartVessaProject, EntryKind::Deed, "StartVessaProject", "vessaformer", Tell<TellPlace>},
    {PlaceLostPlanet, EntryKind::Deed, "PlaceLostPlanet", "planet-lost", Tell<TellPlace>},
    {SwapPlanetaryInstitute, EntryKind::Deed, "SwapPlanetaryInstitute", "swap", Tell<TellPlace>},
    {PlaceSpaceStation, EntryKind::Deed, "PlaceSpaceStation", "space-station", Tell<TellPlace>},
    {DowngradeResearchLab, EntryKind::Deed, "DowngradeResearchLab", "trading-station", Tell<TellPlace>},
    {DestroyPlanet, EntryKind::Deed, "DestroyPlanet", "destroy", Tell<TellPlace>},

    {GainTechTile, EntryKind::Deed, "GainTechTile", "tech-tile", Tell<TellTile>},
    {CoverTechTile, EntryKind::Deed, "CoverTechTile", "tech-tile", Tell<TellCoveredTile>},
    {FormFederation, EntryKind::Deed, "FormFederation", "federation", Tell<TellFederation>},
    {GainFederationToken, EntryKind::Deed, "GainFederationToken", nullptr, nullptr, Follows<FormFederation>},
    {RescoreFederation, EntryKind::Deed, "RescoreFederation"},
    {UpgradeLowestResearch, EntryKind::Deed, "Researches", nullptr, Tell<TellTrack<UpgradeLowestResearchHistoryEntry>>},
    {AdvanceResearch, EntryKind::Deed, "Researches", nullptr, Tell<TellTrack<AdvanceResearchHistoryEntry>>,
     FollowsItsChoice},

    {SpendResource, EntryKind::Amounts, "Pays", nullptr, Tell<TellPayment>},
    {GainResource, EntryKind::Amounts, nullptr, nullptr, Tell<TellGain>},
    {MovePower, EntryKind::Amounts, nullptr, nullptr, TellChoice},
    {BurnPower, EntryKind::Amounts, nullptr, nullptr, TellChoice},
    {PlaceVessaformerInVessaArea, EntryKind::Amounts, nullptr, nullptr, TellChoice},
    {AcceptPower, EntryKind::Deed, "Charges"},
    {Pass, EntryKind::Deed, "Passes", "pass"},
    {SelectRoundBooster, EntryKind::Deed, "SelectRoundBooster", "booster", Tell<TellBooster>, Follows<Pass>},
};

}  // namespace

const EntryKind& EntryKindOf(const GameHistoryEntry& entry) {
    static constexpr EntryKind other{};
    const auto* kind = std::ranges::find(Kinds, entry.Action->Type, &EntryKind::Action);
    return kind == std::end(Kinds) ? other : *kind;
}

Enumerated ChoiceIn(const GameHistoryEntry& entry) { return entry.Action->EnumeratedId; }

ChoiceKind KindOfChoice(const GameHistoryEntry& entry) {
    const ChoiceKind kind = ChoiceKindOf(ChoiceIn(entry));
    return kind == ChoiceKind::SpecialAction && !entry.Action->Exhaustable ? ChoiceKind::Exchange : kind;
}

bool IsChosen(const GameHistoryEntry& entry) {
    return ChoiceIn(entry) != Enumerated::None || entry.Action->Exhaustable;
}

bool IsNomination(const GameHistoryEntry& entry) {
    return entry.Action->Type == ActionType::SelectFaction && As<SelectFactionAction>(entry.Action).ForAuction;
}

bool PaysForResearch(const GameHistoryEntry& entry) {
    return entry.Action->Type == ActionType::SpendResource &&
           std::ranges::any_of(entry.Action->FollowUpActions,
                               [](const ActionPtr& next) { return next->Type == ActionType::AdvanceResearch; });
}

}  // namespace ulvar
