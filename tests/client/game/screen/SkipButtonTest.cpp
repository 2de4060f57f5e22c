/*
 * Checks that a button to skip a slow calculation is still hidden after 1.8 seconds, stands there
 * after 2.2, goes away for the rest of that calculation once clicked, and comes again for the next
 * one.
 */
#include "tests/client/support/ScreenTest.h"

namespace ulvar {
namespace {

class SkipButtonTest : public ScreenTest {};

TEST_F(SkipButtonTest, IsOfferedOnceWhenACalculationIsSlow) {
    // Pauses take real time while nothing moves on the screen.
    Show("Ulvar.Foundation", "WaitingOrbit");
    QQuickItem& button = Show("Ulvar.Game", "SkipButton");
    const auto isShownAfter = [&](double seconds) {
        QCoreApplication::processEvents();
        loop.RunFor(seconds);
        return button.isVisible();
    };
    for (const char* calculation : {"first", "second"}) {
        SCOPED_TRACE(calculation);
        button.setProperty("calculating", true);
        EXPECT_FALSE(isShownAfter(1.8));
        EXPECT_TRUE(isShownAfter(0.4));
        Click("Skip");
        EXPECT_FALSE(isShownAfter(5));
        button.setProperty("calculating", false);
    }
    button.setProperty("calculating", true);
    // A calculation that ends after 1.8 seconds must leave no timer behind that shows the button
    // later.
    EXPECT_FALSE(isShownAfter(1.8));
    button.setProperty("calculating", false);
    EXPECT_FALSE(isShownAfter(5));
}

}  // namespace
}  // namespace ulvar
