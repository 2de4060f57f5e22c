import QtQuick
import Ulvar.Stage
import Ulvar.Menu

/// A picture of a kind of game, 332 x 220 units large.
Item {
    id: picture
    property string kind

    implicitWidth: 332
    implicitHeight: 220

    component Line: Rectangle {
        property real x1
        property real y1
        property real x2: x1
        property real y2: y1
        x: x1 - 1
        y: y1 - 1
        width: x2 - x1 + 2
        height: y2 - y1 + 2
        radius: 1
        color: Theme.edge
    }
    component Person: PersonDisc {
        property real cx
        property real cy
        x: cx - size / 2
        y: cy - size / 2
        role: "friend"
    }

    Item {
        visible: picture.kind === "LocalGame"
        Rectangle {
            x: 57; y: 50; width: 217; height: 123; radius: 12
            color: "transparent"
            border { width: 2; color: Theme.edge }
        }
        Line { x1: 130; y1: 192; x2: 202 }
        Person { cx: 114; cy: 112; size: 50; role: "own" }
        Person { cx: 166; cy: 112; size: 50; role: "guest" }
        Person { cx: 218; cy: 112; size: 50; role: "computer" }
    }
    Item {
        visible: picture.kind === "CasualGame"
        Rectangle {
            x: 96; y: 51; width: 140; height: 140; radius: 70
            color: "transparent"
            border { width: 2; color: Theme.edge }
        }
        Person { cx: 166; cy: 121; size: 58; role: "own" }
        Person { cx: 105; cy: 86; size: 43 }
        Person { cx: 227; cy: 86; size: 43 }
        Person { cx: 166; cy: 191; size: 43 }
    }
    Item {
        visible: picture.kind === "RankedGame"
        Line { x1: 58; y1: 189; x2: 122 }
        Line { x1: 122; y1: 157; y2: 189 }
        Line { x1: 122; y1: 157; x2: 210 }
        Line { x1: 210; y1: 125; y2: 157 }
        Line { x1: 210; y1: 125; x2: 275 }
        Person { cx: 90; cy: 159; size: 43 }
        Person { cx: 166; cy: 123; size: 50; role: "own" }
        Person { cx: 242; cy: 95; size: 43 }
        Sign { x: 230; y: 46; name: "star"; size: 24; tint: Theme.points }
    }
    Item {
        visible: picture.kind === "Tournament"
        Repeater {
            model: [51, 97, 145, 191]
            Line { required property real modelData; x1: 91; y1: modelData; x2: 130 }
        }
        Line { x1: 130; y1: 51; y2: 97 }
        Line { x1: 130; y1: 145; y2: 191 }
        Line { x1: 130; y1: 74; x2: 174 }
        Line { x1: 130; y1: 168; x2: 174 }
        Line { x1: 174; y1: 74; y2: 168 }
        Line { x1: 174; y1: 121; x2: 210 }
        Person { cx: 73; cy: 51; size: 35 }
        Person { cx: 73; cy: 97; size: 35; role: "own" }
        Person { cx: 73; cy: 145; size: 35 }
        Person { cx: 73; cy: 191; size: 35 }
        Rectangle {
            x: 210; y: 91; width: 60; height: 60; radius: 30
            color: Theme.hover
            border { width: 1.5; color: Theme.edge }
            Sign { anchors.centerIn: parent; name: "trophy"; size: 30; tint: Theme.text }
        }
    }
}
