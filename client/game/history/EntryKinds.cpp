/*
 * Turns a history entry into the words and signs of a log line. EntryKindOf looks up the entry's
 * action type in a constant table, whose row gives the role, the text key, the sign and, where
 * needed, a function that adds details through a LineWriter. LineFor says the row's term before it
 * has the main entry told, so these functions start from a line that may have its general text
 * already. If one returns false for the main entry, the deed gets no line. The predicates at the
 * end read nothing but the entry's action.
 */
#include "client/game/history/EntryKinds.h"

#include "client/commands/core/GameHolder.h"
#include "client/core/Texts.h"
#include "client/elements/Effect.h"
#include "client/elements/Factions.h"
#include "client/elements/PlayerNames.h"
#include "client/elements/Words.h"
#include "client/game/history/LineWriter.h"

#include <ranges>

namespace ulvar {

namespace {

// Entries about the board

bool TellPlace(LineWriter& writer, const HexHistoryEntry& entry) { return writer.At(entry.Coordinate); }

/// A project starts on a Transdim planet. Once it is finished, the board has a Vessa planet there.
bool TellProject(LineWriter& writer, const StartVessaProjectHistoryEntry& entry) {
    return writer.At(entry.Coordinate, "InSector", PlanetType::Transdim);
}

/// The entry only knows where the institute has gone.
bool TellSwap(LineWriter& writer, const SwapPlanetaryInstituteHistoryEntry& entry) {
    return writer.At(entry.Coordinate, "ToSector");
}

bool TellFirstBuilding(LineWriter& writer, const PlaceStructureFreelyHistoryEntry& entry) {
    // This faction's first building is a planetary institute, so the general term and the mine in
    // the table's row don't fit it.
    if (writer.Player.Faction == Faction::Rurud) {
        writer.Say(writer.Term("PlaceStructureFreelyRurud"));
        writer.Show("planetary-institute");
    }
    return writer.At(entry.Coordinate);
}

bool TellAcademy(LineWriter& writer, const UpgradeToAcademyHistoryEntry& entry) {
    // The table's row has no sign for academies, because the sign depends on both the academy's
    // type and the faction.
    writer.Show(SignOfAcademy(entry.AcademyType, writer.Player.Faction));
    return writer.At(entry.Coordinate);
}

/// Tells only of the first conversion, because the rules convert the planet again in each round until a player builds
/// there.
bool TellConversion(LineWriter& writer, const ConvertTransdimHistoryEntry& entry) {
    // Only entries before the deed's main entry count. With Main at 10, places 0 to 9 are
    // searched, so the conversion doesn't find itself.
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

// Entries about tiles and tracks

bool TellBooster(LineWriter& writer, const SelectRoundBoosterHistoryEntry& entry) {
    const QString booster = Words::Booster(+entry.RoundBooster);
    // Compares addresses, not contents: a booster chosen on its own is the deed's main entry,
    // while one taken on passing belongs to a deed whose main entry is the pass.
    const bool isPassing = writer.Game.GameHistory[writer.Deed.Main].get() != &entry;
    writer.Line.Details = isPassing ? writer.Term("NewBooster").arg(booster) : booster;
    return true;
}

bool TellTile(LineWriter& writer, const GainTechTileHistoryEntry& entry) {
    // The entry has a field for each sort of tile, and Advanced decides which of them is read.
    writer.Line.Details = Words::TechTile(writer.Game, entry.Advanced,
                                          entry.Advanced ? +entry.AdvancedTechTile : +entry.StandardTechTile);
    return true;
}

bool TellCoveredTile(LineWriter& writer, const CoverTechTileHistoryEntry& entry) {
    writer.Line.Details = Words::TechTile(writer.Game, false, +entry.OldTechTile);
    return true;
}

template <typename Research>
bool TellTrack(LineWriter& writer, const Research& entry) {
    // The first argument puts the placeholder %1 back, so that the player's name can still be
    // filled in later, while %2 becomes the track. Passing the track alone would put it where the
    // name belongs.
    writer.Line.Text = writer.Term("ResearchesTrack").arg("%1", Words::ResearchTrack(+entry.ResearchArea));
    writer.Show(SignOf(entry.ResearchArea));
    return true;
}

// Entries about factions

QString NameOfFaction(Faction faction) { return ProfileOf(faction).Name; }

bool TellFaction(LineWriter& writer, const SelectFactionHistoryEntry& entry) {
    const bool isAuction = writer.Game.OptionalRules[OptionalRuleOptions::FactionAuction];
    // The nomination must be tested first. With the auction rule on, it would otherwise be told as
    // a faction that was won.
    const char* term = IsNomination(entry) ? "NamesFaction" : isAuction ? "WinsFaction" : "SelectFaction";
    writer.Say(writer.Term(term).arg("%1", NameOfFaction(entry.Faction)));
    return true;
}

/// Tells what the player at this device has bid. Bids are secret, also among people who share the device.
bool TellBids(LineWriter& writer, const FactionBidHistoryEntry& entry) {
    const GameData* current = GameHolder::CurrentGameOrNull();
    if (!current || !Contains(current->LocalPlayers, entry.ActivePlayer)) return false;
    // With two or more local players the line still appears, but the loop below doesn't run and no
    // amount gets into it.
    const bool isSecret = current->LocalPlayers.size() > 1;
    QStringList bids;
    // Bids and factions are paired by position, and the shorter list sets the end.
    for (std::size_t i = 0; !isSecret && i < std::min(entry.Bids.size(), entry.Factions.size()); i++)
        bids << writer.Term("Bid").arg(NameOfFaction(entry.Factions[i])).arg(entry.Bids[i]);
    writer.Line.Details = TranslateJoined("Generic/List", bids);
    return true;
}

bool TellAuction(LineWriter& writer, const ResolveAuctionHistoryEntry& entry) {
    QStringList results;
    // The three lists run in parallel. If PlayerOrder is {2, 0}, the first result names the player
    // at index 2 with the first faction and the first final bid.
    for (std::size_t i = 0; i < entry.PlayerOrder.size(); i++) {
        // The details can hold signs written as tags, so a "<" in a player's name has to be
        // escaped to be shown as text.
        const QString winner = NameOnScreen(writer.Game, writer.Game.Players[entry.PlayerOrder[i]]).toHtmlEscaped();
        const QString price = QString::number(entry.FinalBids.at(i));
        // All three values go in with one call. In chained calls, a "%1" within a name would be
        // taken for a placeholder and replaced by the next value.
        results << writer.Term("Won").arg(NameOfFaction(entry.FactionOrder.at(i)), winner, price);
    }
    writer.Line.Details = TranslateJoined("Generic/List", results);
    return true;
}

// Entries about prices and gains

/// What an action brings beside resources, such as a step of terraforming.
QList<EffectPart> OtherGainsOf(const ActionPtr& action) {
    QList<EffectPart> gains;
    for (const EffectLine& line : EffectOf(action)) gains += line.Gain;
    // Parts whose sign has its own colour are dropped, except planets, which stay in the list
    // whatever hasOwnColor says about them.
    gains.removeIf(
        [](const EffectPart& part) { return Effects::hasOwnColor(part.Sign) && !part.Sign.startsWith("planet-"); });
    return gains;
}

/// Tells what the player chose from the list of all choices.
bool TellChoice(LineWriter& writer, const GameHistoryEntry& entry) {
    // Returns true in every case, so that each case below can return its result directly.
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
    // What arrives here is no exchange or action. Apart from burning, only a payment keeps its
    // line, with the term from the table; a moved power entry without a known choice, for example,
    // gets none.
    if (ChoiceIn(entry) != Enumerated::PlayerBurn) return Is<SpendResourceHistoryEntry>(entry) != nullptr;
    writer.Say(writer.Term("Burns"));
    // Burns in a row are one deed, so three of them give one sign with the number 3.
    writer.Line.Signs = {{"burn", QString::number(writer.Deed.Times)}};
    return true;
}

bool TellPayment(LineWriter& writer, const SpendResourceHistoryEntry& entry) {
    // A payment for research is told together with the step that follows.
    return !PaysForResearch(entry) && TellChoice(writer, entry);
}

/// Whether the entry lies between the beginning of a round and its first turn.
bool IsIncome(const Game& game, int number) {
    // Walks back to the nearest marker. With a round start at 40 and a phase change at 45, an
    // entry at 43 meets 40 first and is income, while one at 47 meets 45 first and isn't. Without
    // either marker the answer is false.
    for (int i = number - 1; i >= 0; i--) {
        const GameHistoryEntry& earlier = *game.GameHistory[i];
        if (earlier.Action->Type == ActionType::ChangeGamePhase) return false;
        if (Is<RoundStartHistoryEntry>(earlier)) return true;
    }
    return false;
}

bool TellGain(LineWriter& writer, const GainResourceHistoryEntry& entry) {
    // An entry without any resources counts as power too, because all_of holds for an empty list.
    const bool isPower = std::ranges::all_of(entry.resourceAndAmounts, [](const ResourceAndAmount& amount) {
        return amount.Resource == Resource::PowerAmount;
    });
    // The order decides where several cases apply: power that arrives as income is told as income,
    // and a special action is named as such whatever it brings.
    writer.Say(writer.Term(entry.Action->Exhaustable                 ? "SpecialAction"
                           : IsIncome(writer.Game, writer.Deed.Main) ? "Income"
                           : isPower                                 ? "Charges"
                                                                     : "Gains"));
    return true;
}

/// Tells how many tech tiles the player has taken for tokens. The tiles themselves have lines of their own.
bool TellTilesForTokens(LineWriter& writer, const GameHistoryEntry& entry) {
    if (entry.IntegerReply <= 0) return false;
    writer.Trade({{"tech-tile", QString::number(entry.IntegerReply)}});
    return true;
}

bool TellRound(LineWriter& writer, const RoundStartHistoryEntry& entry) {
    writer.Line.IsRound = true;
    // The index counts from 0, so index 0 is told as round 1.
    writer.Say(writer.Term("RoundBegan").arg(entry.NewRoundIndex + 1));
    return true;
}

/// The entry with the type that a function tells of, or nullptr. Stored games can name an action with another's record.
template <typename Entry>
const Entry* RecordFor(bool (*)(LineWriter&, const Entry&), const GameHistoryEntry& entry) {
    // The function is never called here. It is a parameter only so that the compiler can deduce
    // Entry from its signature.
    return Is<Entry>(entry);
}

// Gives a function for one type of entry the common signature that the table needs. If the record
// has another type than the action suggests, the result is false and the function isn't called.
template <auto tell>
bool Tell(LineWriter& writer, const GameHistoryEntry& entry) {
    const auto* record = RecordFor(tell, entry);
    return record && tell(writer, *record);
}

// The argument is the deed that may be completed, not the entry that would complete it.
template <ActionType type>
bool Follows(const GameHistoryEntry& deed) {
    return deed.Action->Type == type;
}

/// Whether the deed has paid for a track or chosen it, so that the step on the track follows.
bool FollowsItsChoice(const GameHistoryEntry& deed) {
    return PaysForResearch(deed) || Follows<ActionType::UpgradeLowestResearch>(deed);
}

}  // namespace

const EntryKind& EntryKindOf(const GameHistoryEntry& entry) {
    using enum ActionType;
    using enum EntryRole;
    // Each action type has one row. Fields left out at a row's end are null, and a null term means
    // that the function finds the words itself or that there are none.
    static constexpr EntryKind kinds[] = {
        {SelectFaction, Deed, nullptr, nullptr, Tell<TellFaction>},
        {FactionBid, Deed, "Bids", nullptr, Tell<TellBids>},
        {ResolveAuction, Event, "AuctionEnds", nullptr, Tell<TellAuction>},
        {PlaceStructureFreely, Deed, "PlaceStructureFreely", "mine", Tell<TellFirstBuilding>},
        {RoundStart, Event, nullptr, nullptr, Tell<TellRound>},
        {ConvertTransdim, Event, "ConvertTransdim", "planet-vessa", Tell<TellConversion>},
        {ZivavVessaPhase, Deed, "Exchanges", nullptr, TellTilesForTokens},
        {GainTerranResources, Deed, "Exchanges"},

        {BuildMine, Deed, "BuildMine", "mine", Tell<TellPlace>},
        {UpgradeToTradingStation, Deed, "UpgradeToTradingStation", "trading-station", Tell<TellPlace>},
        {UpgradeToResearchLab, Deed, "UpgradeToResearchLab", "research-lab", Tell<TellPlace>},
        {UpgradeToPlanetaryInstitute, Deed, "UpgradeToPlanetaryInstitute", "planetary-institute", Tell<TellPlace>},
        {UpgradeToAcademy, Deed, "UpgradeToAcademy", nullptr, Tell<TellAcademy>},
        {StartVessaProject, Deed, "StartVessaProject", "vessaformer", Tell<TellProject>},
        {PlaceLostPlanet, Deed, "PlaceLostPlanet", "planet-lost", Tell<TellPlace>},
        {SwapPlanetaryInstitute, Deed, "SwapPlanetaryInstitute", "swap", Tell<TellSwap>},
        {PlaceSpaceStation, Deed, "PlaceSpaceStation", "space-station", Tell<TellPlace>},
        {DowngradeResearchLab, Deed, "DowngradeResearchLab", "trading-station", Tell<TellPlace>},
        {DestroyPlanet, Deed, "DestroyPlanet", "destroy", Tell<TellPlace>},

        {GainTechTile, Deed, "GainTechTile", "tech-tile", Tell<TellTile>},
        {CoverTechTile, Deed, "CoverTechTile", "tech-tile", Tell<TellCoveredTile>},
        {FormFederation, Deed, "FormFederation", "federation", Tell<TellFederation>},
        {GainFederationToken, Deed, "GainFederationToken", nullptr, nullptr, Follows<FormFederation>},
        {RescoreFederation, Deed, "RescoreFederation"},
        {UpgradeLowestResearch, Deed, "Researches", nullptr, Tell<TellTrack<UpgradeLowestResearchHistoryEntry>>},
        {AdvanceResearch, Deed, "Researches", nullptr, Tell<TellTrack<AdvanceResearchHistoryEntry>>, FollowsItsChoice},

        {SpendResource, Amounts, "Pays", nullptr, Tell<TellPayment>},
        {GainResource, Amounts, nullptr, nullptr, Tell<TellGain>},
        {MovePower, Amounts, nullptr, nullptr, TellChoice},
        {BurnPower, Amounts, nullptr, nullptr, TellChoice},
        {PlaceVessaformerInVessaArea, Amounts, nullptr, nullptr, TellChoice},
        {AcceptPower, Deed, "Charges"},
        {Pass, Deed, "Passes", "pass"},
        {SelectRoundBooster, Deed, "SelectRoundBooster", "booster", Tell<TellBooster>, Follows<Pass>},
    };
    // Action types without a row get this default, whose role is Aside, so LineFor makes no line
    // of them. It is static because the function returns a reference to it.
    static constexpr EntryKind other{};
    const auto* kind = std::ranges::find(kinds, entry.Action->Type, &EntryKind::Action);
    return kind == std::end(kinds) ? other : *kind;
}

Enumerated ChoiceIn(const GameHistoryEntry& entry) { return entry.Action->EnumeratedId; }

ChoiceKind KindOfChoice(const GameHistoryEntry& entry) {
    const ChoiceKind kind = ChoiceKindOf(ChoiceIn(entry));
    return kind == ChoiceKind::SpecialAction && !entry.Action->Exhaustable ? ChoiceKind::Exchange : kind;
}

bool IsChosen(const GameHistoryEntry& entry) {
    // Either mark is enough: an action that can be used up counts as chosen even when it carries
    // no choice.
    return ChoiceIn(entry) != Enumerated::None || entry.Action->Exhaustable;
}

bool IsNomination(const GameHistoryEntry& entry) {
    // The type is checked before the cast, which is right only for actions that select a faction.
    return entry.Action->Type == ActionType::SelectFaction && As<SelectFactionAction>(entry.Action).ForAuction;
}

bool PaysForResearch(const GameHistoryEntry& entry) {
    // The step itself comes later in the history, so the payment is recognised by the research
    // among its follow-up actions. Without follow-up actions it is an ordinary payment.
    return entry.Action->Type == ActionType::SpendResource &&
           std::ranges::any_of(entry.Action->FollowUpActions,
                               [](const ActionPtr& next) { return next->Type == ActionType::AdvanceResearch; });
}

}  // namespace ulvar
