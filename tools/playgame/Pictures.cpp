/*
 * Draws the board, sets of hexes, possible federations and the results of a search as plain text
 * for the terminal. DrawEachHex does the layout for all pictures of the map and leaves the text of
 * a hex to a callback, so the board and a bitboard appear in the same shape and can be compared.
 * The other helpers put a hex, a list of places or a move into short text. Everything is read from
 * the game and written to the given stream; nothing is kept between calls.
 */
#include "tools/playgame/Pictures.h"

#include "rules/base/ArrayTraverse.h"
#include "rules/board/FederationTerms.h"
#include "rules/board/StraightLines.h"
#include "rules/economy/PlayerController.h"
#include "rules/model/CoordinateHash.h"

#include <functional>
#include <iomanip>
#include <unordered_map>

namespace ulvar {
namespace {

/// Neighbours to the north and south share a column; those beside them lie half a hex higher or lower.
void DrawEachHex(std::ostream& out, const UlvarMap& map, const std::function<std::string(int)>& draw) {
    // Characters per column. The sum and the difference of x and y are both even or both odd, so
    // each row uses only every second column. That leaves 6 characters from one hex to the next,
    // enough for a picture such as "TrM1".
    constexpr std::size_t width = 3;
    std::unordered_map<Coordinate, int> hexes;
    // Starts with the corners swapped, beyond any hex, so that the first hex sets both.
    Coordinate first{UlvarMap::NUM_HEXES, UlvarMap::NUM_HEXES}, last{-first.X, -first.Y};
    for (int hex : map.HexesInPlay) {
        const auto [x, y] = MapController::GetCoordinate(hex);
        // Turns the map's slanted axes into columns and rows. The hexes 3,1 and 4,0 land in column
        // 4, in rows 2 and 4, while 4,1 lies between those rows in column 5, row 3.
        const Coordinate place{x + y, x - y};
        hexes[place] = hex;
        first = {std::min(first.X, place.X), std::min(first.Y, place.Y)};
        last = {std::max(last.X, place.X), std::max(last.Y, place.Y)};
    }

    std::string line;
    const std::array size{last.X - first.X + 1, last.Y - first.Y + 1};
    // Counts on the column running faster than the row, as a line is built from left to right and
    // written at its last column.
    ForEachPlace(size, [&](const std::array<int, 2>& place) {
        if (const auto hex = hexes.find(first + Coordinate{place[0], place[1]}); hex != hexes.end()) {
            // Fills up with spaces to the start of the column. The max() keeps resize() from
            // cutting off text that already reaches further.
            line.resize(std::max(line.size(), static_cast<std::size_t>(place[0]) * width), ' ');
            line += draw(hex->second);
        }
        // Also reached by places without a hex, so a line is finished even if its last column is
        // empty.
        if (place[0] + 1 < size[0]) return;
        out << "  " << line << "\n";
        line.clear();
    });
}

// In space, "." is a free hex, "+2" a space station of seat 2 and "*2" a hex in a federation of
// seat 2. A planet shows two letters of its name, followed by a building and a seat if it has an
// owner.
std::string PictureOf(const Game& game, const Hex& hex) {
    const auto seat = [&](const Guid& owner) { return std::to_string(IndexOf(game.PlayerGuidsSorted, owner) + 1); };
    if (hex.Planet == PlanetType::None) {
        if (hex.HasSpaceStation) return "+" + seat(hex.PrimaryOwner);
        // A hex may belong to several federations; only the first one's owner fits the picture.
        return hex.InFederations.empty() ? "." : "*" + seat(hex.InFederations[0]);
    }
    // One letter for each value of Structure, in the order of the enum, starting at 0. The two
    // have to change together; a value past the end makes at() throw.
    constexpr std::string_view buildings = "MTLIA";
    std::string picture(NameOf(hex.Planet).substr(0, 2));
    if (hex.PrimaryOwner.IsEmpty()) return picture;
    // An owner without a structure gets a "v" instead. This case must be caught before the value
    // is used as an index.
    picture += hex.Structure == Structure::None ? 'v' : buildings.at(static_cast<std::size_t>(hex.Structure));
    return picture + seat(hex.PrimaryOwner);
}

// Puts a space before each place, so it can follow other text directly and adds nothing for an
// empty list.
std::string PlacesOf(const std::vector<int>& hexes) {
    std::string places;
    for (const Coordinate place : MapController::GetCoordinateList(hexes))
        places += " " + std::to_string(place.X) + "," + std::to_string(place.Y);
    return places;
}

// What the arguments of a move mean depends on the question, so the special kinds are tested first
// and the general forms come last. Moving a test down could let an argument be read as something
// else.
std::string TextOf(const Game& game, const Question& question, const AIActionHolder& move, int moveClass) {
    constexpr std::array choices{MoveKind::RequestPowerAction,      MoveKind::RequestQICAction,
                                 MoveKind::RequestExchangeAction,   MoveKind::RequestAdditionalAction,
                                 MoveKind::RequestCompleteEnumList, MoveKind::RequestEnumList,
                                 MoveKind::RequestActionList};
    if (question.Kind == QuestionKind::SelectFaction)
        return std::string(NameOf(game.AvailableFactions.at(static_cast<std::size_t>(move.Arguments.at(0)))));
    if (question.Kind == QuestionKind::AdvanceResearch || question.Kind == QuestionKind::UpgradeLowestResearch)
        return std::string(NameOf(static_cast<ResearchArea>(move.Arguments.at(0))));
    if (move.ActionIdentifier == MoveKind::RequestCompleteBoolean) return move.Arguments.at(0) != 0 ? "yes" : "no";
    if (question.Kind == QuestionKind::FormFederation) {
        // Hexes without a planet count as satellites; the arguments are the hexes of the
        // federation.
        const auto satellites = std::ranges::count_if(
            move.Arguments, [&](int hex) { return game.Map.Hexes[hex].Planet == PlanetType::None; });
        return std::to_string(move.Arguments.size()) + " hexes, " + std::to_string(satellites) + " of them satellites";
    }
    // A class in this range is read as the hex that the move is about. Zero is left out, so it
    // falls through to the general form.
    if (moveClass > 0 && moveClass < UlvarMap::NUM_HEXES) {
        return PictureOf(game, game.Map.Hexes[moveClass]) + " at " + MapController::GetCoordinate(moveClass).ToString();
    }
    // Cuts off as many characters as "Request" has, without looking at them, so this expects names
    // that begin with it.
    std::string text(NameOf(move.ActionIdentifier).substr(std::string_view("Request").size()));
    // The kinds listed in `choices` carry values of Enumerated, which have names; other arguments
    // are shown as numbers.
    for (int argument : move.Arguments)
        text += " " + (Contains(choices, move.ActionIdentifier) ? std::string(NameOf(static_cast<Enumerated>(argument)))
                                                                : std::to_string(argument));
    return text;
}

// Sectors are counted from 1 in the text, as in the Narrator's reports, but from 0 in the game.
void TellSectors(std::ostream& out, const Game& game) {
    const std::vector<int> free = MapController::GetAllEmptySpace(game);
    for (const int location : game.Map.SectorLocationsInPlay) {
        const Coordinate middle = MapController::GetSectorCenter(location);
        const bool isMiddleFree = MapController::ListContainsCoordinate(free, middle);
        const auto isHere = [&](int hex) { return MapController::GetSectorLocation(hex) == location; };
        out << "  sector " << location + 1 << " around" << PlacesOf({MapController::GetHexId(middle)}) << ": "
            << std::ranges::count(MapController::GetNeighborSectorsInPlay(game.Map, middle), true) << " beside it, "
            << std::ranges::count_if(free, isHere) << " hexes free" << (isMiddleFree ? ", the middle, too" : "")
            << "\n";
    }
}

}  // namespace

void DrawBoard(std::ostream& out, const Game& game) {
    out << "\n";
    DrawEachHex(out, game.Map, [&](int hex) { return PictureOf(game, game.Map.Hexes[hex]); });
    TellSectors(out, game);
    for (int seat = 0; const auto& [id, player] : game.Players)
        out << "  " << ++seat << ": " << player.Name << ", " << MapController::TotalPowerLevels(game.Map, player)
            << " power, can settle"
            << PlacesOf(MapController::GetListOfPotentialMinesWithConversions(game.Map, game, player, 0, 0)) << "\n";
}

void DrawHexes(std::ostream& out, const UlvarMap& map, const Bitboard& hexes) {
    DrawEachHex(out, map, [&](int hex) { return hexes.bitOn(hex) ? "1" : "0"; });
}

void DrawFederations(std::ostream& out, const Game& game, std::ostream* log) {
    for (const auto& [id, player] : game.Players) {
        // What is in a federation but not in this set is counted as a satellite below.
        const Bitboard own = player.StartingPointsBitboard();
        out << "  " << player.Name
            << "'s federations:" << PlacesOf(PlayerController::ListOfFederationLocations(player, false, true))
            << "\n  Possible ones: hexes, satellites, reach in three directions\n";
        // The search is asked to return more than just the best federations. It also gets `log`,
        // which may be where it tells about its own progress.
        for (const std::vector<int>& hexes :
             MapController::GetIntListOfAllFederations(game, player, {.dontNeedBest = true, .log = log}))
            out << "    " << MapController::FederationStatistics(hexes, Bitboard::bitcount(Bitboard(hexes) & ~own))
                << ":" << PlacesOf(hexes) << "\n";

        const MapController::FederationTerms terms = MapController::NextFederation(game, player);
        const int satellites = MapController::AffordableSatellites(game, player);
        // The guess is only made if the player has both hexes in a federation and hexes outside of
        // one; otherwise there is nothing to join.
        if (const Bitboard old = player.FederationsBitboard & own; old.isNotEmpty() && terms.unfederated.isNotEmpty())
            out << "    About " << std::setprecision(2) << MapController::GuessSatellites(terms.unfederated, old)
                << " would join the rest to the federations\n";
        // Tries a straight line from each hex that is not yet in a federation. The hex itself and
        // those next to it are no targets, as they need no line. Hexes for which no line is found
        // within the affordable satellites are passed over silently.
        for (int hex : Hexes(terms.unfederated)) {
            const Bitboard others = terms.unfederated & ~Bitboard::WithinDistance(hex, 1) & ~Bitboard(hex);
            if (const auto line = MapController::TryStraightLine(hex, others, terms.forbidden, satellites, {})) {
                // The bitboard of the line has no direction, so its far end is looked up to
                // measure the distance.
                const int end = MapController::FurthestTarget(hex, line->bitboard);
                out << "    " << line->cost << " in a line of " << std::setprecision(2)
                    << MapController::StraightLineDistance(hex, end) << ":"
                    << PlacesOf(Bitboard::bitlist(line->bitboard)) << "\n";
            }
        }
    }
}

// Lists the moves of a finished search, the most visited first, with what they brought on average,
// what is expected of their class and the value given beforehand.
void DrawSearch(std::ostream& out, const Game& game, const Question& question, const SearchNode& root,
                const Experience& learnt) {
    std::vector<std::size_t> tried;
    // Sorts indices instead of the sons, because the same index leads to the move in Moves() and
    // its class in Classes(). Moves() may be longer: the head line tells how many of them were
    // tried.
    for (std::size_t i = 0; i < root.Sons().size(); ++i) tried.push_back(i);
    std::ranges::stable_sort(tried, std::greater(), [&](std::size_t i) { return root.Sons()[i]->Visits(); });

    out << "    " << game.Players[question.PlayerId].Name << ", " << NameOf(question.Kind) << ": " << tried.size()
        << " of " << root.Moves().size() << " moves tried\n    tried   brought  its kind  by rule\n"
        << std::fixed << std::setprecision(1);
    for (std::size_t i : tried) {
        const SearchNode& son = *root.Sons()[i];
        const int moveClass = root.Classes()[i];
        // The widths 9, 10, 10 and 9 match the columns of the heading above; change both together.
        out << std::setw(9) << son.Visits() << std::setw(10) << son.Average() << std::setw(10)
            << learnt.Expect(game, root.Seat(), moveClass) << std::setw(9) << root.Moves()[i].Value << "  "
            << TextOf(game, question, root.Moves()[i], moveClass) << "\n";
    }
    // Shows the most visited federation on the map, as its number of hexes alone doesn't tell
    // where it lies. Without a tried move there is no front().
    if (question.Kind == QuestionKind::FormFederation && !tried.empty())
        DrawHexes(out, game.Map, Bitboard(root.Moves()[tried.front()].Arguments));
}

}  // namespace ulvar
