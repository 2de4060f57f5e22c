/*
 * Turns the reports of a running game into English sentences on a stream. What is reported about a
 * player is not written at once but collected in that player's line in lines_, as deeds or as
 * amounts paid and gained. Flush writes the collected lines and empties them, either when
 * TellDecision finds that the next question no longer belongs to the same decision, or when a
 * heading has to come after them. The helpers at the top put names and amounts into words, and
 * some return empty text to say that there is nothing to tell.
 */
#include "tools/playgame/Narrator.h"

#include "rules/board/MapController.h"
#include "rules/economy/PlayerController.h"

#include <iomanip>

namespace ulvar {
namespace {

/// "Score3WhenVessaMine" is said as "score 3 when Vessa mine".
std::string Spoken(const std::string& name) {
    // Plain comparisons cover the ASCII letters and digits only and don't depend on the locale.
    const auto isUpper = [](char c) { return c >= 'A' && c <= 'Z'; };
    const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    std::string words;
    for (std::size_t i = 0; i < name.size(); ++i) {
        // The space stands in for the character before the first one, so a leading capital counts
        // as the start of a word.
        const char previous = i == 0 ? ' ' : name[i - 1];
        const bool startsWord = isUpper(name[i]) && !isUpper(previous);
        // An underscore becomes a comma. The space after it comes from the next character, if that
        // is a capital or a digit: "Ab_Cd" is said as "ab, cd".
        if (name[i] == '_') {
            words += ',';
            continue;
        }
        // Changing between digits and other characters starts a word in both directions, so
        // "Score3When" gets a space before and after the 3. The check of i keeps the text from
        // starting with a space.
        if (i > 0 && (startsWord || isDigit(name[i]) != isDigit(previous))) words += ' ';
        // Only a capital followed by something other than a capital is made small. A run such as
        // "QIC" and a single capital at the end keep their form, and so does the proper name
        // Vessa.
        const bool isWord = i + 1 < name.size() && !isUpper(name[i + 1]) && name.compare(i, 5, "Vessa") != 0;
        words += startsWord && isWord ? static_cast<char>(name[i] - 'A' + 'a') : name[i];
    }
    return words;
}

// Works for every enum that NameOf knows and that has names Spoken can split.
template <class E>
std::string Quoted(E e) {
    return "\"" + Spoken(NameOf(e)) + "\"";
}

// Countable things take a plural s unless there is exactly one: "1 credit", but "3 credits". Power
// has no plural, and neither have the resources in the default case, which are called by their
// enum names, as in "2 ore".
std::string Amount(ResourceAndAmount entry) {
    const auto counted = [&](const std::string& one) {
        return std::to_string(entry.Amount) + " " + one + (entry.Amount == 1 ? "" : "s");
    };
    switch (entry.Resource) {
    case Resource::Credits: return counted("credit");
    case Resource::Score: return counted("point");
    case Resource::PowerToken: return counted("power token");
    case Resource::Vessaformer: return counted("Vessaformer");
    case Resource::PowerAmount: return std::to_string(entry.Amount) + " power";
    default: return std::to_string(entry.Amount) + " " + Spoken(NameOf(entry.Resource));
    }
}

// Joins with commas and a last "and": "a", "a and b", "a, b and c". The first part is checked
// before the last one, so a single part gets no "and". No parts give empty text.
std::string Listed(const std::vector<std::string>& parts) {
    std::string text;
    for (std::size_t i = 0; i < parts.size(); ++i)
        text += (i == 0 ? "" : i + 1 == parts.size() ? " and " : ", ") + parts[i];
    return text;
}

// Takes its own copy of the list because it sorts it; the same resources are thus told in the same
// order, whatever order they were reported in. Amounts of zero are left out, so the result may be
// empty, which Flush uses to leave out the verb as well.
std::string Amounts(ResourceList resources) {
    std::ranges::stable_sort(resources, {}, &ResourceAndAmount::Resource);
    std::vector<std::string> parts;
    for (ResourceAndAmount entry : resources)
        if (entry.Amount != 0) parts.push_back(Amount(entry));
    return Listed(parts);
}

// Unlike Spoken, this keeps the capitals, as a faction is a proper name: "AbCd" becomes "Ab Cd".
std::string NameOfFaction(Faction faction) {
    std::string name;
    for (char c : NameOf(faction)) name += (c >= 'A' && c <= 'Z' && !name.empty() ? " " : "") + std::string(1, c);
    return name;
}

std::string Place(Coordinate location) { return std::to_string(location.X) + "," + std::to_string(location.Y); }

/// What a player got during the game, and what its end has added.
std::string PartsOf(const Game& game, const UlvarScoreDetail& score) {
    // Starts as the total and loses each part that is added below, so what remains was got during
    // the game. With a total of 150 and parts of 12, 18 and 3, the remainder is 117.
    int inPlay = score.TotalScore;
    std::vector<std::string> parts;
    const auto add = [&](int points, const std::string& reason) {
        inPlay -= points;
        if (points != 0) parts.push_back(std::to_string(points) + " for " + reason);
    };
    // The two lists run in parallel: the bonus at index i belongs to the end scoring at index i.
    // If there are fewer scorings than bonuses, at() throws.
    for (std::size_t i = 0; i < score.EndBonusScores.size(); ++i)
        add(score.EndBonusScores[i], Spoken(NameOf(static_cast<SpecificEndScoring>(game.EndScorings.at(i)))));
    add(score.ResearchScore, "research levels");
    add(score.ResourceScore, "what was left");
    add(score.AuctionScore, "the faction");
    // This can only be put in front now, since the remainder isn't known until all other parts
    // have been subtracted.
    parts.insert(parts.begin(), std::to_string(inPlay) + " in play");
    return Listed(parts);
}

/// The choices that no other report makes visible.
std::string DeedOf(Enumerated choice) {
    // The ranges below compare enum values, so they depend on the order in which Enumerated
    // declares its members. A new member inside a range is told like its neighbours. Choices
    // outside of them give empty text, and RequestCompleteEnumList then adds no deed.
    if (choice == Enumerated::Pass) return "passes";
    if (choice >= Enumerated::Act3pw2t && choice <= Enumerated::Act7pw3k) return "takes a power action";
    if (choice >= Enumerated::Act2qVP_types && choice <= Enumerated::Act4qTech) return "takes a QIC action";
    if (choice >= Enumerated::ChallengeAct3p2range && choice <= Enumerated::ChallengeAct5q2adv)
        return "takes a scenario's action";
    if (choice == Enumerated::PlayerBooster) return "uses the round booster";
    if (choice >= Enumerated::PlayerFactionExhaustableAction &&
        choice <= Enumerated::PlayerPlanetaryInstituteExhaustableAction)
        return "uses a special action";
    return "";
}

}  // namespace

// Creates the line on a player's first report since the last Flush, so lines stand in the order in
// which players were first heard of. The reference is good only until another line is added, as
// the vector may then move its elements; callers use it at once.
Narrator::Line& Narrator::LineOf(const Guid& player) {
    const auto line = std::ranges::find(lines_, player, &Line::player);
    return line != lines_.end() ? *line : lines_.emplace_back(Line{.player = player, .name = NameOfPlayer(player)});
}

// The faction is added in brackets once the player has one. LineOf stores the result, so a line
// keeps the name that was right when it was created.
std::string Narrator::NameOfPlayer(const Guid& id) const {
    const Player& player = game_.Players[id];
    return player.Faction == Faction::None ? player.Name : player.Name + " (" + NameOfFaction(player.Faction) + ")";
}

void Narrator::Flush() {
    // Taking the lines out first leaves lines_ empty for the next decision, while the loop owns
    // the old ones.
    for (Line& line : std::exchange(lines_, {})) {
        // Burning, paying and getting come after the other deeds in this fixed order, whatever the
        // order of the reports. A line with the deed "passes" and 2 credits gained reads "passes
        // and gets 2 credits".
        if (line.burntTokens > 0) line.deeds.push_back("burns " + Amount({Resource::PowerToken, line.burntTokens}));
        if (const std::string paid = Amounts(line.paid); !paid.empty()) line.deeds.push_back("pays " + paid);
        if (const std::string gained = Amounts(line.gained); !gained.empty()) line.deeds.push_back("gets " + gained);
        // A line whose amounts were all zero has no deeds by now and isn't written.
        if (!line.deeds.empty()) out_ << "  " << line.name << " " << Listed(line.deeds) << "\n";
    }
}

// Flushes first, so that what happened before the heading also stands above it.
void Narrator::Heading(const std::string& text) {
    Flush();
    out_ << "\n" << text << "\n";
}

// A follow-up question to the same player, other than one that opens or ends a turn, still belongs
// to the decision. Its reports are gathered into the same line, so nothing is written yet. A null
// `next` means that no question follows, and everything is written.
void Narrator::TellDecision(const Question& answered, const Question* next) {
    const bool goesOn = next && next->PlayerId == answered.PlayerId && next->Kind != QuestionKind::PlayerTurn &&
                        next->Kind != QuestionKind::EndTurn;
    if (goesOn) return;
    // No line for anybody after an offer of power is taken as a refusal. The test has to come
    // before Flush, which empties the lines in any case.
    if (lines_.empty() && answered.Kind == QuestionKind::AcceptPower)
        Add(answered.PlayerId, "declines " + std::to_string(answered.Amount) + " power");
    Flush();
}

void Narrator::TellRanking() {
    std::vector<const Player*> ranking;
    for (const auto& [id, player] : game_.Players) ranking.push_back(&player);
    // Sorts from high to low. Players with equal scores keep their order in the game and still get
    // successive places, because the place is simply counted up.
    std::ranges::stable_sort(ranking, std::greater(),
                             [](const Player* player) { return player->ScoreDetail.TotalScore; });

    Heading("Ranking");
    int place = 0;
    for (const Player* player : ranking)
        out_ << "  " << ++place << ". " << std::left << std::setw(24) << NameOfPlayer(player->Id) << std::right
             << std::setw(4) << player->ScoreDetail.TotalScore << " points: " << PartsOf(game_, player->ScoreDetail)
             << "\n";
}

void Narrator::RequestCompleteEnumList(const Guid& playerId, const std::vector<Enumerated>& enumeratedActions,
                                       const Guid& gameId) {
    // The deed is noted before the call is passed on to the base class, so it stands ahead of the
    // deeds reported from there on.
    for (Enumerated choice : enumeratedActions)
        if (std::string deed = DeedOf(choice); !deed.empty()) Add(playerId, std::move(deed));
    QuestionPort::RequestCompleteEnumList(playerId, enumeratedActions, gameId);
}

void Narrator::DisplayRoundStart(int roundIndex) { Heading("Round " + std::to_string(roundIndex + 1)); }

/// The name alone: it would say the faction, too.
void Narrator::AddFaction(const Guid& player, std::string deed) {
    Line& line = LineOf(player);
    // Also replaces the name of a line that exists already, since that may have been created with
    // the faction in it.
    line.name = game_.Players[player].Name;
    line.deeds.push_back(std::move(deed));
}
void Narrator::DisplayPlayerChoseFaction(const Guid& playerId, Faction choice) {
    AddFaction(playerId, "plays the " + NameOfFaction(choice));
}
void Narrator::DisplayFactionChoiceForAuction(const Guid& playerId, Faction choice) {
    Add(playerId, "puts the " + NameOfFaction(choice) + " up for auction");
}
void Narrator::DisplayFinalAuctionResults(const std::vector<int>& factionIndicies, const std::vector<int>& finalBids) {
    // The seat is an index into the bids, the faction indices and the sorted players alike. The
    // faction index in turn points into FactionsForAuction. A bid of 5 is told as "for 5 points".
    for (std::size_t seat = 0; seat < finalBids.size(); ++seat) {
        const auto faction = static_cast<std::size_t>(factionIndicies.at(seat));
        AddFaction(game_.PlayerGuidsSorted.at(seat), "wins the " + NameOfFaction(game_.FactionsForAuction.at(faction)) +
                                                         " for " + Amount({Resource::Score, finalBids[seat]}));
    }
}
void Narrator::DisplayRotateSector(const Guid& playerId, int sectorLocation, bool clockwise) {
    Add(playerId,
        "turns sector " + std::to_string(sectorLocation + 1) + (clockwise ? " to the right" : " to the left"));
}

void Narrator::DisplayGainResource(const Guid& playerId, const ResourceList& resources, int, int, int, int) {
    // Amounts are gathered rather than told one by one, so a decision that brings resources in
    // several steps ends in a single "gets". The unnamed parameters, which concern the power
    // bowls, aren't told.
    PlayerController::AddResourceAndAmounts(LineOf(playerId).gained, resources);
}
void Narrator::DisplaySpendResource(const Guid& playerId, const ResourceList& resources) {
    PlayerController::AddResourceAndAmounts(LineOf(playerId).paid, resources);
}
void Narrator::DisplaySpendPower(const Guid& playerId, int powerSpent, int) {
    PlayerController::AddResourceAndAmounts(LineOf(playerId).paid, {{Resource::PowerAmount, powerSpent}});
}
void Narrator::DisplaySpendPowerTokens(const Guid& playerId, const std::array<int, 3>& amounts) {
    // Which of the three entries the tokens come from isn't told: {1, 2, 0} counts as 3 power
    // tokens.
    PlayerController::AddResourceAndAmounts(LineOf(playerId).paid,
                                            {{Resource::PowerToken, amounts[0] + amounts[1] + amounts[2]}});
}
// Kept apart from what is paid, so that Flush can use another verb for it.
void Narrator::DisplayBurnPower(const Guid& playerId, int amount, bool) { LineOf(playerId).burntTokens += amount; }

void Narrator::AddAt(const Guid& player, const std::string& deed, Coordinate location) {
    // Reads the planet from the map as it stands when the report comes in, not when the line is
    // written.
    const PlanetType planet = game_.Map.Hexes[MapController::GetHexId(location)].Planet;
    Add(player, deed + (planet == PlanetType::None ? " in space" : " on the " + NameOf(planet) + " planet") + " at " +
                    Place(location));
}
void Narrator::DisplayBuildMine(const Guid& playerId, Coordinate location) {
    AddAt(playerId, "builds a mine", location);
}
void Narrator::DisplayBuildSecondaryMine(const Guid& playerId, Coordinate location) {
    AddAt(playerId, "builds a second mine", location);
}
void Narrator::DisplayUpgradeToTradingStation(const Guid& playerId, Coordinate location) {
    AddAt(playerId, "builds a trading station", location);
}
void Narrator::DisplayUpgradeToResearchLab(const Guid& playerId, Coordinate location) {
    AddAt(playerId, "builds a research lab", location);
}
void Narrator::DisplayDowngradeResearchLab(const Guid& playerId, Coordinate location) {
    AddAt(playerId, "turns a research lab into a trading station", location);
}
void Narrator::DisplayUpgradeToPlanetaryInstitute(const Guid& playerId, Coordinate location) {
    AddAt(playerId, "builds the planetary institute", location);
}
void Narrator::DisplaySwapPlanetaryInstitute(const Guid& playerId, int, int newLocation) {
    // This report gives the new place as a hex id, where its neighbours give a coordinate, so it
    // is converted first.
    AddAt(playerId, "moves the planetary institute to a mine", MapController::GetCoordinate(newLocation));
}
void Narrator::DisplayUpgradeToAcademy(const Guid& playerId, Coordinate location, bool) {
    AddAt(playerId, "builds an academy", location);
}
void Narrator::DisplayPlaceStructureFreely(const Guid& playerId, Structure structureType, Coordinate location) {
    AddAt(playerId, "places a " + Spoken(NameOf(structureType)), location);
}
void Narrator::DisplayPlaceSpaceStation(const Guid& playerId, Coordinate location) {
    AddAt(playerId, "places a space station", location);
}
void Narrator::DisplayPlaceLostPlanet(const Guid& playerId, Coordinate location) {
    Add(playerId, "finds a lost planet at " + Place(location));
}
void Narrator::DisplayStartVessaProject(const Guid& playerId, Coordinate location) {
    AddAt(playerId, "starts a project", location);
}
void Narrator::DisplayConvertTransdim(const Guid& playerId, Coordinate location) {
    Add(playerId, "turns the Transdim planet at " + Place(location) + " into a Vessa planet");
}
void Narrator::DisplayDestroyPlanet(const Guid& playerId, Coordinate location, const Guid&, Structure) {
    Add(playerId, "destroys the planet at " + Place(location));
}

void Narrator::DisplayAdvanceResearch(const Guid& playerId, ResearchArea area, int newRank) {
    Add(playerId, "reaches level " + std::to_string(newRank) + " in " + Spoken(NameOf(area)));
}
void Narrator::DisplayGainStandardTechTile(const Guid& playerId, SpecificStandardTechTile tile) {
    Add(playerId, "takes the tech tile " + Quoted(tile));
}
void Narrator::DisplayGainAdvancedTechTile(const Guid& playerId, SpecificAdvancedTechTile tile) {
    Add(playerId, "takes the advanced tech tile " + Quoted(tile));
}
void Narrator::DisplayFormFederation(const Guid& playerId, const std::vector<Coordinate>& locations) {
    Add(playerId, "forms a federation of " + std::to_string(locations.size()) + " hexes");
}
void Narrator::DisplayGainFederationToken(const Guid& playerId, SpecificFederation federation) {
    Add(playerId, "takes the federation token " + Quoted(federation));
}
void Narrator::DisplaySelectRoundBooster(const Guid& playerId, int, int newIndex) {
    // A negative index means that no new booster was taken, and it must not reach at() as a huge
    // unsigned number.
    if (newIndex < 0) return;
    // The index is only a position among this game's boosters; the Id found there is what names
    // the booster.
    const int booster = game_.RoundBoosters.at(static_cast<std::size_t>(newIndex)).Id;
    Add(playerId, "takes the round booster " + Quoted(static_cast<SpecificRoundBooster>(booster)));
}
void Narrator::DisplayChallengeResult(ChallengeType currentChallenge, bool success) {
    Heading("The aim of \"" + Spoken(NameOf(currentChallenge)) + "\" was " + (success ? "reached" : "missed"));
}

}  // namespace ulvar
