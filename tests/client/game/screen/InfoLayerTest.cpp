/*
 * Shows the labels that explain the parts of a game, laid over a whole game room, and checks when
 * they come, go and move. One test clicks through the layer and puts panels in its way; the other
 * changes the window while labels and a menu are open. Places on the screen are measured, so they
 * are compared after the layout has had time to settle.
 */
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "tests/client/support/GameRoomTest.h"

namespace ulvar {
namespace {

TEST_F(GameRoomTest, LabelsSayWhatThePartsShowAndHelpComesBack) {
    Open("round-4");
    Look("info-layer-before");
    room.Tabs.OnInfoLayerClicked();
    Look("info-layer");
    // Seven parts and four players make eleven labels.
    EXPECT_EQ(room.Labels.Labels().size(), 7 + 4) << "every part is there, and every player";
    // That a hint was read is kept in two places, the preferences and the memory of the manager,
    // and the click has to reset both. The check reads with 1 as the default, so 0 must really be
    // stored.
    Prefs().SetInt("HideHelpAcceptPower", 1);
    MessageManager::Instance().ReadHelp[InGameHelpType::AcceptPower] = true;
    Click("Show all hints again");
    EXPECT_EQ(Prefs().GetInt("HideHelpAcceptPower", 1), 0);
    EXPECT_FALSE(MessageManager::Instance().ReadHelp[InGameHelpType::AcceptPower]);
    room.Tabs.OnInfoLayerClicked();
    loop.RunFor(0.5);
    EXPECT_EQ(room.Labels.Panel()->Current(), "Exit");

    room.Tabs.OnInfoLayerClicked();
    loop.RunFor(0.5);
    EXPECT_TRUE(room.Labels.Shown());
    room.ChargePower.DoCharge(2, 3);
    EXPECT_FALSE(room.Labels.Shown()) << "they would lie over the question";

    room.ChargePower.Hide();
    room.Exchange.Show();
    loop.RunFor(0.5);
    room.Tabs.OnInfoLayerClicked();
    Look("info-layer-over-panels");
    QStringList labels;
    for (const PartLabel& label : room.Labels.Labels()) labels << label.Text;
    EXPECT_FALSE(labels.contains(Translate("InfoLayer/ResearchPart"))) << "the exchange lies there";
    EXPECT_TRUE(labels.contains("Player 4"));
}

/// What lies on the screen at a measured place moves with what it is about, or goes.
TEST_F(GameRoomTest, NothingStaysWhereItBelongedInAnotherWindow) {
    Open("round-4");
    const std::pair<const char*, std::function<void()>> changes[]{
        {"a broader window", [this] { scene.Window().resize(2560, 1080); }},
        {"a higher window", [this] { scene.Window().resize(1366, 1000); }},
        {"another arrangement", [this] {
             scene.SetReferenceResolution({1280, 720});
             scene.Theme().setProperty("compact", true);
         }}};
    for (const auto& [name, change] : changes) {
        room.Labels.Show();
        // Counted before the window changes, to see that none is lost or doubled by it.
        const auto labels = room.Labels.Labels().size();
        room.HexMenu.Show({{.Text = "Build a mine"}}, {700, 400});
        loop.RunFor(0.5);
        change();
        Look(QString("info-layer-") + name);
        EXPECT_FALSE(room.HexMenu.property("shown").toBool()) << name;
        EXPECT_EQ(room.Labels.Labels().size(), labels) << name;
        EXPECT_EQ(labels, 7 + 4) << name;
        for (const PartLabel& label : room.Labels.Labels()) {
            if (label.Text != Translate("InfoLayer/SharedActions")) continue;
            // Measured anew after the change, so a label that kept its old place would miss the
            // middle of its part.
            const QQuickItem& part = *Find("SharedActions");
            EXPECT_EQ(label.Center, part.mapToItem(&scene.CanvasItem(), part.boundingRect().center())) << name;
        }
        room.Labels.Hide();
        loop.RunFor(0.5);
    }
}

}  // namespace
}  // namespace ulvar
