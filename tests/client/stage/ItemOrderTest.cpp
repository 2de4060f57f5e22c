/*
 * Checks that IsInFrontOf follows Qt Quick's stacking: children over their parent, later siblings
 * over the whole branch of earlier ones. Null, the item itself and unrelated trees give false.
 */
#include "client/stage/ItemOrder.h"

#include <gtest/gtest.h>

#include <QQuickItem>

namespace ulvar {
namespace {

TEST(ItemOrder, FollowsHowItemsAreDrawn) {
    QQuickItem root;
    QQuickItem first(&root);
    QQuickItem second(&root);
    QQuickItem inFirst(&first);
    const QQuickItem elsewhere;

    EXPECT_TRUE(IsInFrontOf(&inFirst, &first));
    EXPECT_FALSE(IsInFrontOf(&first, &inFirst));
    EXPECT_TRUE(IsInFrontOf(&second, &inFirst));
    EXPECT_FALSE(IsInFrontOf(&inFirst, &second));
    EXPECT_FALSE(IsInFrontOf(&first, &first));
    EXPECT_FALSE(IsInFrontOf(&first, nullptr));
    EXPECT_FALSE(IsInFrontOf(&first, &elsewhere));
    // A higher z lifts the item together with its children.
    first.setZ(1);
    EXPECT_TRUE(IsInFrontOf(&inFirst, &second));
}

}  // namespace
}  // namespace ulvar
