import QtQuick
import Ulvar.Foundation
import Ulvar.Tutorial
import Ulvar.Pieces

Item {
    anchors.fill: parent

    VideoSample { id: sample }
    Page {
        Section {
            title: "A video"
            note: "The page Learn shows them over the screen, where its texts name any."

            ActionButton { text: "Once"; onClicked: sample.show(false) }
            ActionButton { text: "Again and again"; onClicked: sample.show(true) }
        }
    }
    VideoFrame { manager: sample.player }
}
