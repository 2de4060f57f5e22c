import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Menu

/// The background of the menu: the night sky, a large planet, and six small planets that move around it.
Item {
    id: root
    required property MenuScreenManager manager
    required property IntroManager intro

    anchors.fill: parent
    // The intro covers the background at first. The program starts sooner if the background isn't drawn until then.
    visible: manager.shown && intro.background < 1

    StarrySky { anchors.fill: parent }

    Item {
        // The picture has these units. All of its width is always shown.
        width: 1920
        height: 1080
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom }
        transformOrigin: Item.Bottom
        scale: root.width / width
        onScaleChanged: [paths, below, above].forEach(drawing => drawing.update())

        /// Runs from 0 to 1 while the small planets move once across the sky.
        Drift {
            id: travel
            seconds: 7200
            steps: 1800
            running: Theme.hd && Theme.motion > 0 && root.visible
        }

        PlanetPaths {
            id: paths
            // The outermost path rises above the picture, and windows that aren't as wide show all of it.
            anchors { fill: parent; topMargin: -80 }
        }
        Repeater {
            // On phones only slivers of the planets would show beside the page.
            model: Theme.compact ? [] : [
                { kind: "swamp", path: 0, start: 0.115, size: 36 },
                { kind: "titanium", path: 0, start: 0.89, size: 36 },
                { kind: "volcanic", path: 1, start: 0.125, size: 47 },
                { kind: "desert", path: 1, start: 0.87, size: 47 },
                { kind: "terra", path: 2, start: 0.13, size: 41 },
                { kind: "oxide", path: 2, start: 0.86, size: 41 }
            ]
            Sign {
                required property var modelData
                readonly property point place: paths.placeOn(modelData.path, (modelData.start + travel.value) % 1)
                x: place.x - size / 2
                y: place.y - size / 2
                name: `planet-${modelData.kind}`
                size: modelData.size
            }
        }

        LargePlanet {
            id: below
            anchors.fill: parent
            // Both planets together would shine twice as brightly, so this one is only shown while the color changes.
            visible: fade.running
        }
        LargePlanet {
            id: above
            anchors.fill: parent
            color: Theme.kindColors[root.manager.planet]
            onColorChanged: fade.restart()

            NumberAnimation on opacity {
                id: fade
                running: false
                from: 0
                to: 1
                duration: Theme.slow
                onFinished: below.color = above.color
            }
        }
    }
}
