/*
 * Plays scripted two-player games on a fixed board, so that each chapter of a tutorial can be
 * saved from a known position. The constructor starts a game, replaces the drawn tiles and makes
 * the first choices of both players. After that, Turn plays whole turns and AtLeast tops up
 * resources where a lesson needs them. The open question in question_ links the methods: they
 * compare it with what the script expects, answer it through GameLogicController and take the next
 * one. Where the script and the rules disagree, a std::logic_error describes the table.
 */
#include "tools/tutorial_games/Table.h"

#include "rules/board/MapController.h"
#include "rules/content/GameComponentController.h"
#include "rules/engine/Consistency.h"
#include "rules/engine/GameLogicController.h"
#include "rules/protocol/StoredGame.h"

#include <sstream>

namespace ulvar {
namespace {

/// Ids and dates are always the same, so that the games are equal to the last byte whenever they are made.
DateTime FixedClock() {
    constexpr std::int64_t newYear2024 = 638'396'640'000'000'000;
    return {newYear2024, DateTimeKind::Utc};
}

// Chapter 0 gets 1 in the second half, chapter 1 gets 2, so each chapter is a game of its own. The
// players in NewGame share the first half but count from 0x101, which keeps their ids apart from
// those of the first 256 chapters.
Guid GameIdOf(int chapter) { return {0x7475746f7269616c, static_cast<std::uint64_t>(chapter) + 1}; }

struct LaidSector {
    int design;
    int rotation;
};

/// By sector location. The lessons name hexes, and this is the one arrangement of a real board on which each of them
/// holds the planet that its lesson needs.
constexpr std::array<LaidSector, 7> Board{{{10, 5}, {12, 2}, {11, 1}, {2, 2}, {0, 5}, {1, 5}, {3, 1}}};

// Numbers of hexes, as Describe prints them. They fit the Board above, so a change there may put
// other planets under them.
constexpr int LearnersFirstMine = 103;
constexpr int LearnersSecondMine = 189;
constexpr int TutorsFirstMine = 122;
constexpr int TutorsSecondMine = 224;

Game NewGame() {
    GameLogicController::NewGameSettings settings;
    settings.GameType = GameType::Tutorial;
    settings.GameId = GameIdOf(0);
    settings.OptionalRules = std::vector<bool>(+OptionalRuleOptions::COUNT);
    settings.NumSectors = GameLogicController::UsualNumberOfSectors(2);
    settings.RandomSeed = 1;
    settings.FactionSelectionMethod = FactionSelectionMethod::Assigned;
    settings.Factions = {Faction::Revorov, Faction::RezideRevedu};
    for (const char* name : {"Learner", "Tutor"}) {
        PlayerIdNamePic& person = settings.SortedPlayerNamePairs.emplace_back();
        // The new entry already counts in the size, so the Learner gets 0x101 and the Tutor 0x102.
        person.Id = {0x7475746f7269616c, 0x100 + settings.SortedPlayerNamePairs.size()};
        person.Name = name;
    }
    Game game = GameLogicController::CreateNewGame(std::move(settings), FixedClock);
    game.NetworkGameInfos.emplace().Version = GameLogicController::LogicVersion;
    // The game comes with sectors of its own, which are replaced here one location at a time. The
    // list of ids and the hexes both have to change, or they would speak of different boards.
    for (int location = 0; location < std::ssize(Board); ++location) {
        const LaidSector& sector = Board[static_cast<std::size_t>(location)];
        game.Map.SectorsIDs[location] = sector.design;
        MapController::PlaceSector(game.Map, game, sector.design, location, sector.rotation);
    }
    if (!MapController::ValidSetup(game.Map)) throw std::logic_error("Planets of one kind touch");
    return game;
}

/// What the lessons talk about, in place of what was drawn.
void LayOutTiles(Game& game) {
    using Standard = SpecificStandardTechTile;
    using Advanced = SpecificAdvancedTechTile;
    using Scoring = SpecificRoundScoring;
    using Booster = SpecificRoundBooster;

    // Along the research tracks, from Terraforming to Science
    game.StandardTechsOnResearchAreas = {{+Standard::OreQIC, +Standard::Action4Power, +Standard::IncomeOrePower,
                                          +Standard::KnowledgePerPlanetType, +Standard::IncomeKnowledgeCredit,
                                          +Standard::PowerLevelTo4}};
    game.AdvancedTechsOnResearchAreas = {{+Advanced::Score2PerVessa, +Advanced::Score4PerTradingStation,
                                          +Advanced::OrePerSector, +Advanced::Action3Ore, +Advanced::Score2PerMine,
                                          +Advanced::Score2WhenAdvanceResearch}};
    game.StandardTechsOnFreeAreas = {+Standard::Score7, +Standard::Income4Credit, +Standard::Score3WhenVessaMine};

    game.RoundScorings = {+Scoring::Mine2,           +Scoring::MineVessa3,       +Scoring::Step2,
                          +Scoring::TradingStation4, +Scoring::AdvanceResearch2, +Scoring::Federation5};
    game.EndScorings = {+SpecificEndScoring::StructuresInFederation, +SpecificEndScoring::PlanetTypes};
    game.TerraformingFederation = +SpecificFederation::Score6Knowledge2;
    // One tile of this kind is the one set as TerraformingFederation, so 2 of it are left where
    // the others have 3. That field must therefore be set first.
    for (int i = 0; i < +SpecificFederation::STANDARD_COUNT; ++i)
        game.FederationTilesLeft.at(static_cast<std::size_t>(i)) = i == game.TerraformingFederation ? 2 : 3;

    const std::vector<RoundBooster> all = GameComponentController::CreateAllRoundBoosters();
    game.RoundBoosters.clear();
    // The order here decides the numbers by which boosters are chosen, see IndexOfBooster. Taking
    // them from the full list relies on its being sorted by the values of the enum.
    for (Booster booster : {Booster::IncomeOre2Tokens, Booster::IncomeQIC2Credits, Booster::Income2Credits_FreeStep,
                            Booster::Income2Power_TempRange3, Booster::IncomeKnowledge_PassScore3PerResearchLab})
        game.RoundBoosters.push_back(all.at(static_cast<std::size_t>(+booster)));
}

}  // namespace

Table::Table() : game_(NewGame()) {
    GameLogicController::StartGame(game_, port_);
    LayOutTiles(game_);
    // The save points made by StartGame still hold the drawn tiles. Without this, going back to
    // one of them would bring those tiles back.
    for (const std::shared_ptr<Game>& savePoint : *game_.SavePoints) LayOutTiles(*savePoint);
    question_ = port_.TakeQuestion();

    // The second mines are placed in reverse order, so the Tutor has two choices in a row. Choose
    // throws if the game asks in another order.
    for (const auto& [seat, hex] : {std::pair{Seat::Learner, LearnersFirstMine},
                                    {Seat::Tutor, TutorsFirstMine},
                                    {Seat::Tutor, TutorsSecondMine},
                                    {Seat::Learner, LearnersSecondMine}})
        Choose(seat, hex);
    // The Tutor chooses a booster first, again in reverse. The Learner's choice isn't made here.
    Choose(Seat::Tutor, IndexOfBooster(SpecificRoundBooster::IncomeOre2Tokens));
}

// Only looks at the open question and doesn't answer it, so the script stops at the first step
// that doesn't fit and not at some later one.
void Table::Expect(Seat seat, std::initializer_list<QuestionKind> kinds) {
    const Question& question = question_.value();
    if (question.PlayerId != IdOf(seat) || !Contains(kinds, question.Kind))
        throw std::logic_error("Another question is open: " + Describe());
}

// An Answer is either one number or a list of numbers, and each kind has its own request. The next
// question is taken at once, so question_ is up to date for whoever checks it next.
void Table::AnswerWith(const Guid& player, const Answer& answer) {
    if (const int* number = std::get_if<int>(&answer))
        GameLogicController::RequestCompleteInteger(game_, player, port_, *number);
    else
        GameLogicController::RequestCompleteIntegerList(game_, player, port_, std::get<std::vector<int>>(answer));
    TakeQuestion();
}

/// Nobody exchanges anything before a payment.
void Table::TakeQuestion() {
    // An empty list declines the exchange. The question that follows may be of the same kind, so
    // this goes on until another kind is open. Scripts therefore needn't list an answer for it.
    for (question_ = port_.TakeQuestion(); question_->Kind == QuestionKind::ExchangeBeforeBuying;
         question_ = port_.TakeQuestion())
        GameLogicController::RequestCompleteEnumList(game_, question_->PlayerId, port_, {});
}

// For the choices of the setup, where a single answer leads straight to the end of the turn. In
// Turn the player is asked for more actions before that.
void Table::Choose(Seat seat, int answer) {
    AnswerWith(IdOf(seat), answer);
    Expect(seat, {QuestionKind::EndTurn});
    GameLogicController::RequestEndTurn(game_, IdOf(seat), port_);
    TakeQuestion();
}

void Table::SettleOffers() {
    while (question_->Kind == QuestionKind::AcceptPower) {
        // A copy, because TakeQuestion replaces the question while the player is still needed for
        // RequestEndTurn.
        const Guid player = question_->PlayerId;
        GameLogicController::RequestCompleteBoolean(game_, player, port_, true);
        TakeQuestion();
        GameLogicController::RequestEndTurn(game_, player, port_);
        TakeQuestion();
    }
}

// The choices lead to one action, and the answers follow in the order in which the game asks for
// them. Their number has to fit exactly: if an action asks twice, a third answer fails in the
// loop, and a single one fails at the check after it.
void Table::Turn(Seat seat, std::vector<Enumerated> choices, std::vector<Answer> answers) {
    const Guid player = IdOf(seat);
    Expect(seat, {QuestionKind::PlayerTurn});
    GameLogicController::RequestCompleteEnumList(game_, player, port_, choices);
    TakeQuestion();
    for (const Answer& answer : answers) {
        // The action is complete once the player is asked for the next one. A further answer would
        // be taken as the choice of an action.
        if (question_->Kind == QuestionKind::PlayerTurn) throw std::logic_error("Nothing more is asked: " + Describe());
        AnswerWith(player, answer);
    }
    Expect(seat, {QuestionKind::PlayerTurn});
    // Ending takes two steps: the player chooses it as an action and then confirms it when asked.
    GameLogicController::RequestCompleteEnumList(game_, player, port_, {Enumerated::EndTurn});
    TakeQuestion();
    Expect(seat, {QuestionKind::EndTurn});
    GameLogicController::RequestEndTurn(game_, player, port_);
    TakeQuestion();
    // Offers of power that the turn has caused are open now. They are all accepted, so that the
    // next call of Turn finds a player's turn and not an offer.
    SettleOffers();
    CheckConsistency(game_);
}

void Table::AtLeast(Seat seat, Resource resource, int amount) {
    int& purse = game_.Players[IdOf(seat)].Resources[resource];
    // Never takes anything away: 3 in the purse and 5 wanted give 2 missing, while 7 in the purse
    // give 0.
    const int missing = std::max(0, amount - purse);
    purse += missing;
    // Earlier states get the same addition, not the same amount, so that what was spent or earned
    // since then still adds up. With 3 now, 1 at a save point and 5 wanted, they become 5 and 3.
    // In the history only the entries in which this player was active are changed.
    for (const auto& savePoint : *game_.SavePoints) savePoint->Players[IdOf(seat)].Resources[resource] += missing;
    for (const auto& entry : game_.GameHistory)
        if (entry->ActivePlayer == IdOf(seat)) entry->Before->Resources[resource] += missing;
}

// The place in the list as it is now, which is the number that a choice of booster expects. A
// booster that isn't there gives the size of the list, which is no valid place.
int Table::IndexOfBooster(SpecificRoundBooster booster) const {
    const auto found = std::ranges::find(game_.RoundBoosters, +booster, &RoundBooster::Id);
    return static_cast<int>(found - game_.RoundBoosters.begin());
}

std::string Table::Save(int chapter) const {
    // Id and flag are changed on a copy, so the game at the table keeps its own and can be played
    // on to the next chapter.
    Game copy(game_, true, false);
    copy.Id = GameIdOf(chapter);
    copy.Copy = false;
    return SaveGame(copy);
}

// The text for the errors above, meant to show at which point a script went wrong. Resources of
// which a player has none are left out, and rounds count from 1.
std::string Table::Describe() const {
    std::ostringstream text;
    text << "round " << game_.CurrentRoundIndex + 1;
    for (const auto& [id, player] : game_.Players) {
        text << "\n  " << player.Name << ": score " << player.Score;
        for (int i = 0; i < +Resource::COUNT; ++i)
            if (const auto resource = static_cast<Resource>(i); player.Resources[resource])
                text << ", " << NameOf(resource) << ' ' << player.Resources[resource];
        text << "\n    research";
        for (int level : player.ResearchLevels) text << ' ' << level;
        text << "; buildings";
        for (int hex : Hexes(player.StructureBitboards[Structure::ALL]))
            text << ' ' << NameOf(game_.Map.Hexes[hex].Structure) << ' ' << hex;
    }
    // There may be no open question, so this part is left out then.
    if (question_) text << "\n  asked: " << NameOf(question_->Kind) << ", " << game_.Players[question_->PlayerId].Name;
    return text.str();
}

}  // namespace ulvar
