/*
 * Opens a menu from two buttons in a small QML scene and picks an entry by mouse and then by key.
 * The index goes from the menu's signal into a property of the root item, where the test reads it.
 */
#include "client/foundation/input/InputTypeHelper.h"
#include "client/foundation/input/Steering.h"
#include "tests/client/support/ScreenTest.h"

#include <QQmlComponent>

namespace ulvar {
namespace {

TEST_F(ScreenTest, AMenuOpensAtASeatAndIsUsedByMouseAndKeys) {
    InputTypeHelper inputType;
    FocusManager focus;
    Steering steering;
    QQmlComponent component(&scene.Engine());
    component.setData(R"(
        import QtQuick
        import Ulvar.Foundation
        Item {
            id: seats
            property int chosen: -1
            width: 1600; height: 900
            ActionMenu { id: menu; onChosen: index => seats.chosen = index }
            Repeater {
                model: 2
                ActionButton {
                    required property int index
                    objectName: "Seat" + index
                    x: 300; y: 100 + 700 * index; width: 250; height: 80
                    onClicked: menu.openAt(this, [{ text: "Invite players", sign: "friends" },
                                                  { text: "Add a computer", sign: "computer" }])
                }
            }
        })",
                      {});
    const std::unique_ptr<QObject> object(component.create());
    auto* seats = qobject_cast<QQuickItem*>(object.get());
    ASSERT_TRUE(seats) << component.errorString().toStdString();
    seats->setParentItem(&scene.Layer(SceneLayer::Screens));
    Click("Seat0");
    SavePicture("action-menu");
    // The first seat reaches down to 100 + 80 = 180, so an entry further down lies below it.
    EXPECT_GT(Find("Add a computer")->mapToScene({}).y(), 180);
    Click("Add a computer");
    EXPECT_EQ(seats->property("chosen"), 1);

    // At the foot of the screen it opens upwards.
    Click("Seat1");
    // The second seat begins at 100 + 700 = 800 and leaves 20 of the 900 free beneath it, too
    // little for the menu.
    EXPECT_LT(Find("Add a computer")->mapToScene({}).y(), 800);
    Press(Qt::Key_Return);
    // The mouse had left 1 here, so 0 shows that the key took the first entry.
    EXPECT_EQ(seats->property("chosen"), 0);
}

}  // namespace
}  // namespace ulvar
