/*
 * Teaches a network from played games and reports how well it foresees points. Train has games
 * written if they are wanted, reads them back, and splits them into games to learn from and games
 * to be asked about. A Pupil holds the network with its memory, threads and random numbers; it
 * learns in passes, and the network is saved after each one. Afterwards the network plays against
 * a fresh one, and the last line sums up its errors. main turns exceptions into exit codes.
 */
#include "ai/search/ComboNetwork.h"
#include "tools/trainnetwork/Games.h"

#include <cmath>
#include <filesystem>
#include <iomanip>
#include <iostream>

namespace ulvar {
namespace {

/// Gives the terminal back its own colours after networks have printed something.
constexpr const char* usualColors = "\x1b[0m";

/// Mean squared errors in points.
struct Foresight {
    // Ask first adds up the squares in both fields and then divides them by their count, so they
    // are means only once it returns.
    double ofNetwork = 0;
    /// Of whoever always says that all players end with the same.
    double ofMean = 0;

    // In percent: errors of 4 against 36 give 100 * (1 - 4 / 36), about 88.9. At 0 the network is
    // no better than the mean, and below 0 it is worse.
    double Gain() const { return 100 * (1 - ofNetwork / ofMean); }
};

/// A network at school, with what it needs to learn.
class Pupil {
public:
    // The members are made in the order of their declaration, not of this list. CreateNetwork
    // already uses options_ and random_, and the memory comes from the network, so that order must
    // stay. The options are only referred to and have to outlive the Pupil.
    explicit Pupil(const TrainingOptions& options)
        : options_(options),
          network_(CreateNetwork()),
          workers_(options["--workers"]),
          memory_(network_->CreateMemory()) {
        memory_->Helpers = &workers_;
    }

    const std::shared_ptr<PositionNetwork>& Network() const { return network_; }

    void Learn(std::span<const GameExamples> games, int pass) {
        // With --pooling 2 this happens once, before pass 3. With 0 the first half is true in pass
        // 1, and the second half prevents it, as such a network isn't made without pooling.
        if (pass == options_["--pooling"] + 1 && pass > 1) {
            std::cout << "From now on it learns about the whole board: " << std::flush;
            AsComboNetwork().AddPooling(options_.Folder, random_);
            std::cout << usualColors;
        }
        const std::vector<const PositionExample*> examples = Shuffle(games);
        const std::size_t batch = static_cast<std::size_t>(options_["--batch"]);
        for (std::size_t i = 0; i < examples.size(); ++i) {
            if (options_.Lessons == TrainingLessons::Moves) {
                AsComboNetwork().LearnFromMoveMade(*memory_, *examples[i]);
                continue;
            }
            network_->Learn(*memory_, *examples[i], batch > 1);
            // With a batch of 4 and 10 examples, the network learns after the 4th, the 8th and the
            // 10th, so the last two aren't lost. With a batch of 1, Learn is told not to collect
            // and this is never called.
            if (batch > 1 && ((i + 1) % batch == 0 || i + 1 == examples.size())) network_->LearnCollected();
        }
    }

    Foresight Ask(std::span<const GameExamples> games) const {
        Foresight foresight;
        double count = 0;
        for (const GameExamples& game : games)
            for (const PositionExample& example : game) {
                const std::vector<float> foreseen = network_->ForeseePoints(*memory_, example);
                for (std::size_t seat = 0; seat < foreseen.size(); ++seat) {
                    const float points = example.Results.at(seat).Points.at(0);
                    foresight.ofNetwork += (points - foreseen[seat]) * (points - foreseen[seat]);
                    // The points are counted from the mean of the players, so whoever foresees the
                    // mean says 0 and errs by the points themselves. For 6 and -6 foreseen as 4
                    // and -4, the mean squares are 4 for the network and 36 for the mean.
                    foresight.ofMean += points * points;
                    ++count;
                }
            }
        foresight.ofNetwork /= count;
        foresight.ofMean /= count;
        return foresight;
    }

    void Show(const PositionExample& example) const {
        std::cout << "Points above the mean, as foreseen and as they came:";
        const std::vector<float> foreseen = network_->ForeseePoints(*memory_, example);
        for (std::size_t seat = 0; seat < foreseen.size(); ++seat)
            std::cout << "  " << foreseen[seat] << " " << example.Results.at(seat).Points.at(0);
        std::cout << "\n";
        network_->Print(*memory_, example);
        std::cout << usualColors << std::endl;
    }

private:
    // The game serves only as a pattern for the network, so it needs the same options as the games
    // to come. With --pooling above 0 the options allow only a Residual, which is made directly
    // here to start without pooling.
    std::shared_ptr<PositionNetwork> CreateNetwork() {
        const Game game = CreateTrainingGame(options_, 1);
        if (options_["--pooling"] > 0) return std::make_shared<ComboNetwork>(options_.Network, game, false, random_);
        return PositionNetwork::Create(options_.Network, game, random_);
    }
    /// The network, if it is of the kind that can look at the whole board.
    ComboNetwork& AsComboNetwork() { return dynamic_cast<ComboNetwork&>(*network_); }

    /// Positions of one game are much alike, so they are best met far apart.
    std::vector<const PositionExample*> Shuffle(std::span<const GameExamples> games) {
        // These pointers lead into the games of the caller, which must stay in place until the
        // pass is over.
        std::vector<const PositionExample*> examples;
        for (const GameExamples& game : games)
            for (const PositionExample& example : game) examples.push_back(&example);
        // From the back, each place swaps with a random one up to and including itself, which can
        // give any order.
        for (std::size_t i = examples.size(); i > 1; --i)
            std::swap(examples[i - 1], examples[static_cast<std::size_t>(random_.Next(static_cast<int>(i)))]);
        return examples;
    }

    const TrainingOptions& options_;
    // The fixed seed lets a second Pupil with the same options draw the same numbers, so the
    // untaught network in Train starts as this one did.
    SubtractiveRandom random_{1};
    std::shared_ptr<PositionNetwork> network_;
    nn::Workers workers_;
    std::unique_ptr<PositionNetwork::Memory> memory_;
};

void Train(const TrainingOptions& options) {
    std::filesystem::create_directories(options.Folder);
    Pupil pupil(options);
    if (options["--games"] > 0) WriteGames(options, pupil.Network());

    const std::vector<GameExamples> games = ReadGames(options);
    // Of 600 games, 480 are for learning and 120 for asking. As ReadGames gives at least 2,
    // neither part is empty.
    const std::size_t numSeen = games.size() * 4 / 5;
    const std::span<const GameExamples> seen = std::span(games).first(numSeen);
    const std::span<const GameExamples> unseen = std::span(games).subspan(numSeen);
    std::cout << std::fixed << std::setprecision(1);
    // Only without passes does the network from the folder count. Otherwise learning begins anew,
    // and the first Save replaces what was there.
    if (options["--passes"] == 0) pupil.Network()->Load(options.Folder);
    for (int pass = 1; pass <= options["--passes"]; ++pass) {
        pupil.Learn(seen, pass);
        pupil.Network()->Save(options.Folder);
        std::cout << "Pass " << pass << ": " << pupil.Ask(seen).Gain() << " % better than the mean on " << seen.size()
                  << " games it learnt from, " << pupil.Ask(unseen).Gain() << " % on " << unseen.size() << " others"
                  << std::endl;
    }
    for (int i = 0; i < std::min(options["--show"], static_cast<int>(unseen.size())); ++i)
        pupil.Show(unseen[static_cast<std::size_t>(i)].front());
    PlayWith(options, pupil.Network(), Pupil(options).Network());

    const Foresight foresight = pupil.Ask(unseen);
    // The roots turn the errors back into points, while the gain stays in squares: mean squares of
    // 4 and 36 are shown as errors of 2.0 and 6.0, and as 88.9 % less.
    std::cout << "On games that it has not seen, the network foresees the players' points with an error of "
              << std::sqrt(foresight.ofNetwork) << " where the mean has " << std::sqrt(foresight.ofMean) << ": "
              << foresight.Gain() << " % less in squares.\n";
}

}  // namespace
}  // namespace ulvar

int main(int argc, char** argv) {
    using namespace ulvar;
    const std::span arguments = std::span(argv, static_cast<std::size_t>(argc)).subspan(1);
    // Help is looked for among all words before anything is parsed, so it also works without a
    // folder.
    if (std::ranges::any_of(arguments, [](std::string_view word) { return word == "--help" || word == "-h"; })) {
        std::cout << TrainingHelp;
        return 0;
    }
    try {
        // The more special exception has to be caught first, because std::invalid_argument is a
        // std::exception too. It shows the help and gives 2; other failures give 1.
        Train(ParseTrainingOptions(arguments));
    } catch (const std::invalid_argument& error) {
        std::cerr << error.what() << "\n\n" << TrainingHelp;
        return 2;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
