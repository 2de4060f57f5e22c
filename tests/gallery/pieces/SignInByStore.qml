import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

Page {
    StoreSample { id: sample }

    Section {
        id: stores
        property int answer: 0
        title: "With the account of a store"
        note: "This device has none of these stores, so choose what they answer. A small platform for this page gives the tokens."
        wide: true

        Repeater {
            model: ["Signed in", "Cancelled", "Failed"]

            RadioToggle {
                required property string modelData
                required property int index
                text: modelData
                checked: index === 0
                onClicked: stores.answer = index
            }
        }
    }
    Repeater {
        model: sample.stores

        Panel {
            id: store
            required property string modelData
            width: 360
            height: 184

            Column {
                anchors { fill: parent; margins: Theme.room }
                spacing: Theme.gap

                Label { text: store.modelData; font.pixelSize: Theme.title }
                Label {
                    width: parent.width
                    wrapMode: Text.Wrap
                    text: sample.outcomes[store.modelData] ?? "Nobody has signed in."
                    color: Theme.soft
                    font.pixelSize: Theme.label
                }
            }
            ActionButton {
                anchors { left: parent.left; bottom: parent.bottom; margins: Theme.room }
                text: "Sign in"
                onClicked: sample.signIn(store.modelData, stores.answer)
            }
        }
    }
}
