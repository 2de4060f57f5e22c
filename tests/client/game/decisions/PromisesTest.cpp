/*
 * Checks the sentences that the bar and the dialog show one player about tech tiles, research
 * steps, tokens, the brainstone and action prices. Small lambdas open a question and hand back its
 * text, and a table pairs each reading with a change to the game and the words expected. The rows
 * run in order on one game, so every change stays in force for the rows after it.
 */
#include "client/commands/core/EngineCommands.h"
#include "client/elements/Words.h"
#include "tests/client/support/GameRoomTest.h"

namespace ulvar {
namespace {

/// What a text tells "you" depends on the player: on the faction, its buildings and tokens, and on the others.
TEST_F(GameRoomTest, TextsPromiseWhatThePlayerGets) {
    using enum ResearchArea;
    Game& game = Open("round-4");
    services.Queues.SetMessagePlaybackPause(true);
    Player& me = game.Players[game.PlayerGuidsSorted[0]];
    me.StandardTechTileIds.clear();
    const auto tile = [&](ResearchArea track) {
        room.Research.DoSelectTechTile(me.Id);
        room.Research.chooseTile(ResearchBoardPanelManager::TrackTile, +track);
        return room.Bar.Text();
    };
    const auto step = [&](ResearchArea track) {
        room.Panels.DoAnyAction(me.Id);
        room.Research.chooseTrack(+track);
        return room.Bar.Text() + " / " + room.Bar.Note();
    };
    // The name has to be among the tokens on offer, because the result of the search is
    // dereferenced at once.
    const auto token = [&](const char* name) {
        room.Federations.DoSelectFederationToken(me.Id);
        room.Federations.Hide();
        const QList<BarButton> tokens = room.Bar.Choices();
        return SignsInText(std::ranges::find(tokens, name, &BarButton::Name)->Price);
    };
    // ToVessaArea alone makes the two questions differ. The action has to stand in
    // RoundDescription before the command runs, since the command is given nothing but the
    // player's id.
    const auto brainstone = [&](bool toVessaArea) {
        const auto question = std::make_shared<UseBrainstoneAsTokenLostAction>();
        question->ToVessaArea = toVessaArea;
        game.RoundDescription.ActionToComplete = question;
        InteractionUseBrainstoneAsTokenLostCommand(me.Id).Execute();
        return room.Dialog.Text();
    };
    const auto price = [&](const char* action) {
        room.SharedActions.open(action);
        return room.Bar.Note();
    };
    const auto levels = [&](int level) { me.ResearchLevels = {level, level, level, level, level, level}; };

    // Rows with an empty change lean on those above them. The row about the taken last level still
    // has level 4 and no green token from the row before, so it also shows which of the two
    // reasons is told first.
    const struct {
        std::function<void()> change;
        std::function<QString()> read;
        const char* told;
    } cases[] = {
        {[&] { levels(0); }, [&] { return tile(Navigation); }, "With a step on the Navigation track"},
        {[&] { me.UnableToGainNavigation = true; }, [&] { return tile(Navigation); },
         "Without a step · You need the planetary institute for Navigation"},
        {[] {}, [&] { return step(Navigation); }, "You gain 1 QIC. / You need the planetary institute for Navigation"},
        {[&] { me.UnableToGainQIC = true; }, [&] { return step(Intelligence); },
         "You gain 1 QIC. Until you have the academy for QIC, you gain ore in place of QIC. / "},
        {[] {}, [&] { return token("FederationToken1"); }, "<points>&nbsp;8&nbsp; <ore>&nbsp;1"},
        {[&] { levels(4), me.FederationsGreen = {false}; }, [&] { return tile(Science); },
         "Without a step · You have no federation token to turn over"},
        {[&] { game.ResearchRankings[Science][5] = {game.PlayerGuidsSorted[1]}; }, [&] { return tile(Science); },
         "Without a step · The last level is taken"},
        {[] {}, [&] { return brainstone(false); }, "Do you want to give up the brainstone in place of a power token?"},
        {[] {}, [&] { return brainstone(true); },
         "Do you want to put the brainstone in your Vessa area in place of a power token? It comes back next round."},
        {[&] {
             // One token worth 2 covers 2 of the price of 4, so the note says that 2 are lacking.
             // Power2 is emptied so that no token there plays a part.
             me.SpendPowerValue = 2;
             me.Resources[Resource::Power2] = 0;
             me.Resources[Resource::Power3] = 1;
         },
         [&] { return price("Act3pw2t"); }, "Price&nbsp; <power>&nbsp;4, you lack <power>&nbsp;2"},
    };
    for (const auto& [change, read, told] : cases) {
        change();
        EXPECT_EQ(read().toStdString(), told);
    }
}

}  // namespace
}  // namespace ulvar
