#include "client/commands/screen/InGameMenuManager.h"

#include "client/ports/Foundation.h"
#include "tests/client/support/ScreenTest.h"

namespace ulvar {
namespace {

TEST_F(ScreenTest, TheMenuOverAGame) {
    struct Screen : ports::MainGameScreenManager {
        void ToMenuView() override { clicked += "close "; }
        void ToRunningGamesClicked() override { clicked += "leave "; }
        void SurrenderClicked() override { clicked += "surrender "; }
        std::string clicked;
    } game;
    struct Sounds : ports::SoundManager {
        bool PlayMusic() const override { return music; }
        bool music = true;
    } sounds;
    struct Options : ports::OptionsManager {
        // Keeps only a reference, so the sounds must be declared before the options and outlive
        // them.
        explicit Options(Sounds& owner) : sounds(owner) {}
        void ToggleMusic(bool on) override { sounds.music = on; }
        Sounds& sounds;
    } options(sounds);
    InGameMenuManager menu(game);
    Show("Ulvar.Commands", "InGameMenu", {{"manager", QVariant::fromValue(&menu)}});

    menu.Show();
    loop.RunFor(0.5);
    SavePicture("game-menu");
    QQuickItem* music = Find("Music");
    EXPECT_TRUE(music->property("checked").toBool());
    Click("Music");
    EXPECT_FALSE(sounds.music);
    EXPECT_FALSE(music->property("checked").toBool());

    // Switched on again elsewhere.
    menu.Hide();
    sounds.music = true;
    // The menu must read the setting again whenever it is shown, since the switch was left off by
    // the click above.
    menu.Show();
    loop.RunFor(0.5);
    EXPECT_TRUE(music->property("checked").toBool());

    for (const char* button : {"Running games", "Give up", "close"}) Click(button);
    EXPECT_EQ(game.clicked, "leave surrender close ");
}

}  // namespace
}  // namespace ulvar
