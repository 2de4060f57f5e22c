/*
 * Checks which item a controller is led to first, which one commits, and which one follows a
 * choice. Each case describes the items of a screen as a list of stops, turns them into real items
 * on a bar or on one of two panels, and hands them to Answers together with the panel in front.
 * The three results are compared by object name, with an empty name for no item.
 */
#include "client/foundation/input/Answers.h"

#include <gtest/gtest.h>

namespace ulvar {
namespace {

using enum ControllerSelectable::Role;

// Bar stands for the screen itself, outside any panel.
enum Where { Bar, Front, Below };

struct Stop {
    const char* Name;
    ControllerSelectable::Role Role;
    Where On = Bar;
    bool IsSeen = true;
    // Decides between stops of the same role: of two hexes asked for, the one at 80 comes before
    // the one at 300, although it is listed later.
    double Distance = 0;
};

TEST(FirstAnswers, AreWhatTheScreenMeans) {
    // An unseen stop shows how the roles differ. On the panel in front, a hidden Answer gives way
    // to "close", while a hidden Asked still comes first because the game waits for it.
    const struct {
        const char* About;
        std::vector<Stop> Stops;
        const char* First;
        const char* Commit;
        const char* AfterChoice;
    } cases[] = {
        {"a turn begins",
         {{"undo", Elsewhere}, {"exchange", Beside}, {"mine", Offered}, {"pass", Offered}, {"end turn", Commits}},
         "mine",
         "end turn",
         "end turn"},
        {"a hex is asked for",
         {{"mine", Offered}, {"hex at the edge", Asked, Bar, true, 300}, {"hex", Asked, Bar, true, 80}},
         "hex",
         "",
         "mine"},
        {"a panel asks, and the bar can wait",
         {{"end turn", Commits}, {"close", Beside, Front}, {"tile", Answer, Front}, {"take", Commits, Front}},
         "take",
         "take",
         "take"},
        {"the panel's answer has been scrolled away",
         {{"tile", Answer, Front, false}, {"close", Beside, Front}, {"mine", Offered}},
         "close",
         "",
         "mine"},
        {"but the game waits for that one", {{"tile", Asked, Front, false}, {"close", Beside, Front}}, "tile", "", ""},
        {"what lies below another panel is no answer", {{"tile", Answer, Below}, {"undo", Elsewhere}}, "", "", ""},
    };
    for (const auto& [about, stops, first, commit, afterChoice] : cases) {
        QQuickItem bar;
        Modal front, below;
        std::vector<Answers::Stop> seen;
        for (const Stop& stop : stops) {
            Modal* panel = stop.On == Front ? &front : stop.On == Below ? &below : nullptr;
            // The item belongs to its parent, which deletes it at the end of the case.
            auto* item = new QQuickItem(panel ? panel : &bar);
            item->setObjectName(stop.Name);
            seen.push_back({item, stop.Role, panel, stop.IsSeen, stop.Distance});
        }
        const Answers answers(seen, &front);
        const auto name = [](const QQuickItem* item) { return item ? item->objectName().toStdString() : ""; };
        EXPECT_EQ(name(answers.First()), first) << about;
        EXPECT_EQ(name(answers.Commit()), commit) << about;
        EXPECT_EQ(name(answers.AfterChoice()), afterChoice) << about;
    }
}

TEST(FirstAnswers, OfADialogAreMintOnlyWhereItSaysSo) {
    Modal dialog;
    QQuickItem no(&dialog), yes(&dialog);
    // Both stops are on the same panel, so the property of the dialog alone decides between the
    // answer and the commit.
    const Answers answers({{&no, Answer, &dialog}, {&yes, Commits, &dialog}}, &dialog);
    EXPECT_EQ(answers.FirstOn(dialog), &no);
    dialog.setProperty("commitFirst", true);
    EXPECT_EQ(answers.FirstOn(dialog), &yes);
}

}  // namespace
}  // namespace ulvar
