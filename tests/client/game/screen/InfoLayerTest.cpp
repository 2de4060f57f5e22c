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
    EXPECT_EQ(room.Labels.Labels().size(), 7 + 4) << "every part is there, and every player";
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

}  // namespace
}  // namespace ulvar
