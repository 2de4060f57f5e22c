/*
 * Turns the command line into TrainingOptions, or throws a std::invalid_argument whose text can be
 * shown to the user. ParseTrainingOptions takes the folder first and then pairs of a name and a
 * value, which Read puts into the field or the number of that name. CheckTogether runs last, on
 * the complete options, because its rules join several of them. Later code relies on these rules
 * and doesn't check them again.
 */
#include "tools/trainnetwork/Options.h"

#include <charconv>

namespace ulvar {

// The values in brackets repeat the defaults of TrainingOptions by hand, such as 600 for --games.
// Whoever changes a default has to change it here too.
const char* const TrainingHelp =
    R"(Lets computer players teach a network, from the first game to a network that plays along.

    trainnetwork FOLDER [OPTION...]

They play each other and write what they think, and how it ended, into FOLDER. The network learns from most of these
games and is then asked about the others. In the end it plays whole games against a network that has learnt nothing.

Each game is kept as soon as it has ended, and the network after each pass, so little is lost when you stop it. Without
any option it takes some minutes. What stands in brackets is used when you say nothing.

The games
  --seats N           2 to 4 players (2)
  --games N           how many games they play, in place of those in FOLDER; 0 for learning from these (600)
  --simulations N     how many games they simulate for each decision; games take longer by as much (4)
  --moves NAME        which moves they make: Favourite, Surest, ByVisits, or Any; the last two make games more varied
                      (Favourite)
  --jobs N            how many games are played side by side (2)

The network
  --network NAME      (Combo)
                      Combo     looks at the board hex by hex
                      Residual  does the same with deeper layers, which learn more and take longer
                      Unified   is plain and large, and looks at everything at once
                      Small     is plain and small, and does without the board
                      Pair      only foresees points: one net looks at each player, another one at all of them
                      Simple    only foresees points, with a small net for each round

How it learns
  --passes N          how many times it goes through all games; 0 for the network that is already in FOLDER (2)
  --lessons NAME      from what the players thought of all their moves: Thoughts; or, if it looks at the board, from how
                      the moves that they made turned out: Moves (Thoughts)
  --batch N           from so many positions at once, unless it looks at the board (1)
  --workers N         how many threads look at each position together; it pays on a machine that has nothing else to do
                      (1)
  --pooling N         a Residual starts without knowing what lies far away on the board, and learns that only after so
                      many passes (0)

What it has learnt
  --show N            print what it foresees in so many positions that it has not seen; if it looks at the board, also
                      what its last layer finds there, and whether its errors lead it the right way (0)
)";

namespace {

// An unknown name leaves the result as it was and gives false, which the caller turns into an
// error.
template <class E>
bool ReadName(std::string_view value, E& result) {
    const std::optional<E> member = FromName<E>(value);
    if (member) result = *member;
    return member.has_value();
}

// The whole value has to be a number: "12x" is refused because reading ends before the x, and a
// number too large for an int gives an error code. "-3" can be read but is refused as negative,
// though the result has changed by then, so it may not be used after false.
bool ReadNumber(std::string_view value, int& result) {
    const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), result);
    return error == std::errc() && end == value.data() + value.size() && result >= 0;
}

bool Read(const std::string& name, std::string_view value, TrainingOptions& options) {
    if (name == "--network") return ReadName(value, options.Network);
    if (name == "--moves") return ReadName(value, options.Moves);
    if (name == "--lessons") return ReadName(value, options.Lessons);
    const auto number = options.Numbers.find(name);
    // The defaults in Numbers are also the list of number options that exist. A lookup with find
    // adds no entry, so a mistyped name is an error and not a new option. Unknown names throw,
    // while false means a known name with a bad value.
    if (number == options.Numbers.end()) throw std::invalid_argument("No such option: " + name);
    return ReadNumber(value, number->second);
}

void CheckTogether(const TrainingOptions& options) {
    // These are the numbers for which 0 makes no sense: without a job, for example, SideBySide
    // would start no thread and play nothing. The other numbers may be 0.
    if (options["--seats"] < 2 || options["--seats"] > 4 || options["--jobs"] < 1 || options["--batch"] < 1 ||
        options["--workers"] < 1)
        throw std::invalid_argument("2 to 4 players are needed, and at least one job, worker and position");
    // No games at all is allowed, because then the games already in the folder are used.
    if (options["--games"] == 1)
        throw std::invalid_argument("One game is too few: the network learns from some and is asked about others");
    // Pupil casts its network to a ComboNetwork to learn from moves and to add pooling. The checks
    // below let only these two types get that far.
    const bool looksAtBoard = options.Network == NetworkType::Combo || options.Network == NetworkType::Residual;
    if (!looksAtBoard && options.Lessons == TrainingLessons::Moves)
        throw std::invalid_argument("Only a network that looks at the board learns from moves");
    if (looksAtBoard && options["--batch"] > 1)
        throw std::invalid_argument("A network that looks at the board learns from one position at a time");
    if (options.Network != NetworkType::Residual && options["--pooling"] > 0)
        throw std::invalid_argument("Only a Residual can do without pooling");
}

}  // namespace

// The number of seats is part of the name, so games for 2 and for 3 players lie side by side as
// games_2.json and games_3.json. All networks but Simple share a file, so a Residual can learn
// from games that were written for a Combo.
std::string TrainingOptions::FileOfGames() const {
    // Simple networks see positions in a way of their own.
    return Folder + (Network == NetworkType::Simple ? "/counts_" : "/games_") + std::to_string(Numbers.at("--seats")) +
           ".json";
}

TrainingOptions ParseTrainingOptions(std::span<char* const> arguments) {
    TrainingOptions options;
    if (arguments.empty() || std::string_view(arguments[0]).starts_with("-"))
        throw std::invalid_argument("A folder is needed");
    options.Folder = arguments[0];
    // Names stand at the odd places and their values behind them. If an option is given twice, the
    // later value replaces the earlier one. A last name without a value gets an empty text, so
    // that nothing past the end is read.
    for (std::size_t i = 1; i < arguments.size(); i += 2) {
        const std::string value = i + 1 < arguments.size() ? arguments[i + 1] : "";
        if (!Read(arguments[i], value, options))
            throw std::invalid_argument("Can't use \"" + value + "\" for " + arguments[i]);
    }
    CheckTogether(options);
    return options;
}

}  // namespace ulvar
