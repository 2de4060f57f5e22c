import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

Page {
    AdvertisingSample { id: sample }

    Section {
        title: "The publisher's other games"
        note: "Start build/publisher first. No screen of the game shows these."
        wide: true

        ActionButton {
            text: "Interstitial"
            onClicked: sample.interstitial.show()
        }
        ActionButton {
            text: "Banner"
            onClicked: sample.banner.toggle()
        }
        Toggle {
            width: 200
            text: "Banner at the top"
            checked: sample.banner.atTop
            onClicked: sample.banner.atTop = checked
        }
    }
    Section {
        title: "What the analytics hear"
        wide: true

        Label {
            text: sample.events
            color: Theme.soft
            font.pixelSize: Theme.label
        }
    }
}
