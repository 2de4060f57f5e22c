import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Game

/// The scenario: its goal, its difficulty in stars, and how far the player has come.
LargePanel {
    id: root
    required property ScenarioInfoManager manager

    objectName: "ScenarioInfo"
    panel: manager
    title: manager.title

    Column {
        x: (parent.width - width) / 2
        y: Theme.compact ? Theme.wide : 3 * Theme.wide
        width: Math.min(640, parent.width)
        spacing: Theme.wide

        ScenarioPicture {
            width: parent.width
            height: Theme.compact ? 130 : 240
            planets: root.manager.planets
            painted: root.manager.picture
        }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: Theme.gap
            Repeater {
                model: Math.max(3, root.manager.stars)
                Sign {
                    required property int index
                    name: index < root.manager.stars ? "star" : "star-empty"
                    tint: index < root.manager.stars ? Theme.points : Theme.faint
                    size: Theme.signHero
                }
            }
        }
        SignText {
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            text: root.manager.description
            font.pixelSize: Theme.body
        }
        Repeater {
            model: root.manager.goals
            SignText {
                required property string modelData
                width: parent.width
                horizontalAlignment: Text.AlignHCenter
                text: modelData
                color: Theme.soft
            }
        }
    }
}
