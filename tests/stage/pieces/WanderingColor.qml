import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

Rectangle {
    color: wandering.color

    WanderingColor {
        id: wandering
        colors: [Theme.floor, Theme.hover, Theme.raised]
        duration: 3000
    }
}
