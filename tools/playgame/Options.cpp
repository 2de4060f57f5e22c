/*
 * Turns the words of the command line into a PlaygameOptions and, from that, creates the players
 * of a game. ParseOptions handles plain switches itself and looks up options with a value in a
 * table of small readers, which convert the text and throw std::invalid_argument if it doesn't
 * fit. Conditions that involve several options are checked by CheckTogether after the last word,
 * so the order of the options doesn't matter for them. CreatePlayers then relies on those checks
 * and must get options that have passed them.
 */
#include "tools/playgame/Options.h"

#include "ai/TreeSearchPlayer.h"
#include "tools/playgame/RulePlayer.h"

#include <charconv>
#include <chrono>
#include <functional>
#include <limits>
#include <map>

namespace ulvar {

// Written by hand and not derived from the table of options, so a new option or player kind has to
// be added here as well.
const char* const PlaygameHelp = R"(Plays whole games between computer players.

  --seats N           2 to 4 players
  --sectors N         size of the board
  --seed N            another number, another game
  --scenario NAME     one of the scenarios, such as RingWorld
  --first-game        the fixed set-up for a first game
  --rules NAME,...    optional rules: PassingPlayerOrder, DelayPowerAccept, LastPlayerRotatesTiles, FactionAuction
  --factions HOW,...  how factions are chosen: PlayerChoice, Random, Limited or Assigned; then those on offer, such as
                      Assigned,Zerid,Rurud
  --players NAME,...  who plays, for all seats or seat by seat: random, rules, easy, medium, hard, cheater
  --handicap LIST     what the first player gets with each income, such as Ore=2,Credits=3
  --trial NAME,...    another way in which the first player searches: CheapestFederations looks at those of the Rurud
                      only, Formula judges early positions without playing on, DearExchanges makes exchanges cost a
                      little, RulesOfThumb has finer ones that count from the start
  --haste N           let players who go by the clock think N times faster
  --games N           play N games, with the seeds from --seed on, and only tell how they ended
  --jobs N            play N of them side by side
  --board             draw the board before each round and at the end
  --federations HOW   tell with the board which federations players could form: short, or full with the sets of hexes
                      that the searches had still to try
  --explain           tell what computer players thought of their moves
  --check             check the whole game after every decision
  --stop start|end    stop before the first decision, or play to the end
  --save FILE         write the game at that point
)";

namespace {

constexpr int anyNumber = std::numeric_limits<int>::max();

// Never returns, which is why the readers can go on after a failed check as if the value were
// good, without an else.
[[noreturn]] void Refuse(const std::string& option, const std::string& value) {
    throw std::invalid_argument("Can't use \"" + value + "\" for " + option);
}

// Both limits are included. The whole text has to be a number: "12x", " 12", "+12" and empty text
// are refused, and so is a number too large for an int, which from_chars reports as an error.
int ReadNumber(const std::string& option, const std::string& value, int least, int most) {
    int number = 0;
    const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number);
    if (error != std::errc() || end != value.data() + value.size() || number < least || number > most)
        Refuse(option, value);
    return number;
}

template <class E>
E ReadName(const std::string& option, const std::string& value) {
    const std::optional<E> member = FromName<E>(value);
    // "COUNT" and "None" can be enum members without being a choice that makes sense here, so they
    // are refused even if FromName finds them.
    if (!member || value == "COUNT" || value == "None") Refuse(option, value);
    return *member;
}

// Keeps empty parts: "a,,b" gives three, and empty text gives one empty part. So there is at least
// one part, and callers may use the first without a check.
std::vector<std::string> Split(const std::string& list) {
    std::vector<std::string> parts;
    std::size_t begin = 0;
    // The start value of `comma` only lets the loop begin. After the last comma find() gives npos,
    // substr() then takes the rest of the text, and the condition ends the loop.
    for (std::size_t comma = 0; comma != std::string::npos; begin = comma + 1) {
        comma = list.find(',', begin);
        parts.push_back(list.substr(begin, comma - begin));
    }
    return parts;
}

// The one list of names that --players accepts. A kind without a level doesn't search;
// CheckTogether and CreatePlayers both tell searching players from others by this.
const std::map<std::string, std::optional<DifficultyLevel>>& PlayerKinds() {
    static const std::map<std::string, std::optional<DifficultyLevel>> kinds{
        {"random", {}},
        {"rules", {}},
        {"easy", DifficultyLevel::Easy},
        {"medium", DifficultyLevel::Medium},
        {"hard", DifficultyLevel::Hard},
        {"cheater", DifficultyLevel::Cheater},
    };
    return kinds;
}

// Gives seconds from a clock that runs `haste` times too fast: at a haste of 10, 2 real seconds
// look like 20, so a time limit is reached sooner. The starting point is arbitrary, so only
// differences between two readings mean something. The steady clock doesn't jump when the system
// time is set.
StopWatch FastClock(int haste) {
    return [haste] {
        return haste * std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
    };
}

using ReadValue = std::function<void(PlaygameOptions&, const std::string& option, const std::string& value)>;

// Each reader gets the option's name only to put it into the error message. The table is built on
// first use and shared from then on.
const std::map<std::string, ReadValue>& OptionsWithValue() {
    static const std::map<std::string, ReadValue> readers{
        {"--seats", [](auto& options, auto& name, auto& value) { options.Seats = ReadNumber(name, value, 2, 4); }},
        {"--sectors", [](auto& options, auto& name, auto& value) { options.Sectors = ReadNumber(name, value, 1, 10); }},
        {"--seed",
         [](auto& options, auto& name, auto& value) { options.Seed = ReadNumber(name, value, 1, anyNumber); }},
        {"--games",
         [](auto& options, auto& name, auto& value) { options.Games = ReadNumber(name, value, 1, anyNumber); }},
        {"--jobs", [](auto& options, auto& name, auto& value) { options.Jobs = ReadNumber(name, value, 1, 64); }},
        {"--haste", [](auto& options, auto& name, auto& value) { options.Haste = ReadNumber(name, value, 1, 1000); }},
        {"--scenario",
         [](auto& options, auto& name, auto& value) { options.Scenario = ReadName<ChallengeType>(name, value); }},
        {"--rules",
         [](auto& options, auto& name, auto& value) {
             // Rules are only switched on, so giving the option twice adds up.
             for (const std::string& rule : Split(value))
                 options.Rules[+ReadName<OptionalRuleOptions>(name, rule)] = true;
         }},
        {"--factions",
         [](auto& options, auto& name, auto& value) {
             // The first part says how factions are chosen, the others which are on offer.
             // "Random" alone leaves the list of factions as it is.
             const std::vector<std::string> parts = Split(value);
             options.FactionSelectionMethod = ReadName<FactionSelectionMethod>(name, parts[0]);
             for (std::size_t i = 1; i < parts.size(); ++i)
                 options.Factions.push_back(ReadName<Faction>(name, parts[i]));
         }},
        {"--players",
         [](auto& options, auto& name, auto& value) {
             // Replaces the default player rather than adding to it. Only the names can be checked
             // here; their number has to wait until the seats are settled.
             options.Players = Split(value);
             for (const std::string& player : options.Players)
                 if (!PlayerKinds().contains(player)) Refuse(name, player);
         }},
        {"--handicap",
         [](auto& options, auto& name, auto& value) {
             for (const std::string& entry : Split(value)) {
                 const std::size_t sign = entry.find('=');
                 // Without this, an entry such as "Ore" would be read wrongly below: npos + 1 is
                 // 0, so the whole entry would be taken for the number.
                 if (sign == std::string::npos) Refuse(name, entry);
                 options.Handicap.push_back({ReadName<Resource>(name, entry.substr(0, sign)),
                                             ReadNumber(name, entry.substr(sign + 1), 1, 100)});
             }
         }},
        {"--trial",
         [](auto& options, auto& name, auto& value) {
             for (const std::string& trial : Split(value)) options.Trials.push_back(ReadName<SearchTrial>(name, trial));
         }},
        {"--federations",
         [](auto& options, auto& name, auto& value) {
             if (value != "short" && value != "full") Refuse(name, value);
             options.Federations = true;
             // Set for both values, so that a later "short" takes back an earlier "full".
             options.FederationSearches = value == "full";
         }},
        {"--stop",
         [](auto& options, auto& name, auto& value) {
             if (value != "start" && value != "end") Refuse(name, value);
             options.StopAtStart = value == "start";
         }},
        {"--save", [](auto& options, auto&, auto& value) { options.SaveFile = value; }},
    };
    return readers;
}

void CheckTogether(PlaygameOptions& options) {
    // A scenario decides the number of seats, even against --seats. This comes first because the
    // next check compares the players with the seats.
    if (options.Scenario != ChallengeType::NONE)
        options.Seats = GameLogicController::NumberOfPlayersInChallenge(options.Scenario);
    // A single name stands for all seats. Otherwise the numbers must be equal: two names for 3
    // seats are refused.
    if (options.Players.size() != 1 && options.Players.size() != static_cast<std::size_t>(options.Seats))
        throw std::invalid_argument("--players names " + std::to_string(options.Players.size()) + " players for " +
                                    std::to_string(options.Seats) + " seats");
    // An empty level means "random" or "rules", and neither of them searches.
    if (!options.Trials.empty() && !PlayerKinds().at(options.Players[0]))
        throw std::invalid_argument("--trial is for a first player who searches");
    if (options.SaveFile && options.Games)
        throw std::invalid_argument("--save writes a single game, so it can't go with --games");
}

}  // namespace

// Expects the arguments without the name of the program, which would be refused as an unknown
// option. --help doesn't end the reading, so a mistake beside it is still an error.
PlaygameOptions ParseOptions(std::span<char* const> arguments) {
    PlaygameOptions options;
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string name = arguments[i];
        if (name == "--help") {
            options.Help = true;
        } else if (name == "--check") {
            options.Check = true;
        } else if (name == "--board") {
            options.Board = true;
        } else if (name == "--explain") {
            options.Explain = true;
        } else if (name == "--first-game") {
            options.Rules[+OptionalRuleOptions::FirstGameSetup] = true;
        } else {
            const auto reader = OptionsWithValue().find(name);
            if (reader == OptionsWithValue().end())
                throw std::invalid_argument("Unknown option " + name + ", see --help");
            // Steps on to the value, and the loop then steps past it. The word is taken as a value
            // whatever it looks like, even if it begins with two dashes.
            if (++i == arguments.size()) throw std::invalid_argument(name + " needs a value");
            reader->second(options, name, arguments[i]);
        }
    }
    CheckTogether(options);
    return options;
}

// Needs a game whose players are already seated in PlayerGuidsSorted, because handicaps go into
// the game itself and not into the players created here. The result has one entry per seat, in the
// order of the seats.
GameRunner::Seats CreatePlayers(const PlaygameOptions& options, Game& game) {
    GameRunner::Seats seats;
    if (!options.Handicap.empty())
        TreeSearchPlayer::GiveHandicap(game.Players[game.PlayerGuidsSorted.at(0)], options.Handicap);
    for (int seat = 0; seat < options.Seats; ++seat) {
        const auto level = PlayerKinds().at(PlayerOf(options, seat));
        // Independent of --handicap: a cheater in the first seat gets both.
        if (level == DifficultyLevel::Cheater)
            TreeSearchPlayer::GiveHandicap(game.Players[game.PlayerGuidsSorted.at(static_cast<std::size_t>(seat))]);
        // "random" and "rules" both lack a level, so the name has to decide between them before
        // the level is looked at.
        if (PlayerOf(options, seat) == "random") {
            seats.push_back(std::make_shared<RandomPlayer>());
            continue;
        }
        if (!level) {
            seats.push_back(std::make_shared<RulePlayer>());
            continue;
        }
        const auto player = std::make_shared<TreeSearchPlayer>(*level, FastClock(options.Haste));
        // Trials are meant for the first seat alone. CheckTogether has made sure that a searching
        // player sits there if there are any.
        if (seat == 0) player->SetTrials(options.Trials);
        seats.push_back(player);
    }
    return seats;
}

// With one name every seat gets it; with more, the seat is the index.
const std::string& PlayerOf(const PlaygameOptions& options, int seat) {
    return options.Players.at(options.Players.size() == 1 ? 0 : static_cast<std::size_t>(seat));
}

}  // namespace ulvar
