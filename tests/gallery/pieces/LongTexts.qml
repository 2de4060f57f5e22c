import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

Page {
    Section {
        title: "Signs in a text"

        SignText {
            width: 400
            text: "Gain <ore> 2 and <credits> 3, or <b>upgrade</b> a <mine> of %1 to a <trading-station>.\nThen charge <power-gain> 4 on <planet-terra>."
            inserted: ["<b>Tomas</b> & %2"]
        }
        SignText {
            width: 400
            text: "Each <research-lab> gives <knowledge> 1 a round."
            color: Theme.soft
            font.pixelSize: Theme.title
        }
    }
    Section {
        title: "Several lines"

        Sample { caption: "typed"; TextBox { text: "Keep two power tokens\nfor the last round." } }
        Sample { caption: "empty"; TextBox { placeholderText: "What went wrong, and what did you do before?" } }
    }
    Section {
        title: "More than there is room for"

        Panel {
            width: 320
            height: 200

            ScrollArea {
                anchors { fill: parent; margins: Theme.pad }

                Label {
                    width: parent.width
                    wrapMode: Text.Wrap
                    text: "Planets and buildings stand upright; only the floor tilts. ".repeat(12)
                }
            }
        }
    }
}
