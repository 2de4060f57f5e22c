import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A text with signs in it, such as "Gain <ore> 2". It may contain mark-up, such as <b>. The texts in `inserted`
/// replace %1, %2 and so on. They are shown as they are written, so they may be the words of a user:
///
///     SignText { text: Texts.of("History/BuildMine"); inserted: [player.name] }
///
/// A user's words that are put into `text` itself must go through QString::toHtmlEscaped first.
Item {
    id: root
    property string text
    property list<string> inserted
    property alias color: label.color
    property alias font: label.font
    property alias horizontalAlignment: label.horizontalAlignment
    property alias wrapMode: label.wrapMode
    property alias elide: label.elide
    property alias maximumLineCount: label.maximumLineCount
    property alias lineCount: label.lineCount
    property alias lineHeight: label.lineHeight
    property real signSize: Math.round(font.pixelSize * 1.25)

    function escaped(part: string): string {
        return part.replace(/&/g, "&amp;").replace(/</g, "&lt;").replace(/>/g, "&gt;").replace(/\s+/g, " ");
    }
    function signTag(name: string): string {
        const isPlanet = /^planet-(?!type)/.test(name);
        return `<img src="image://signs/${name}/${isPlanet ? "" : color}/x${Theme.sharpness}${Theme.oldBuildings && !isPlanet ? "/flat" : ""}"`
               + ` width="${signSize}" height="${signSize}" align="middle">`;
    }
    function markedUp(source: string): string {
        const markUp = ["a", "b", "br", "center", "font", "i", "li", "ol", "p", "s", "strong", "u", "ul"];
        // Qt would break the line at these spaces.
        return source.replace(/\n/g, "<br>").replace(/[\u00a0\u202f]/g, "&nbsp;")
                     .replace(/<([a-z][a-z0-9-]*)>/g, (tag, name) => markUp.includes(name) ? tag : signTag(name))
                     .replace(/%(\d)/g, (place, number) => number <= inserted.length ? escaped(inserted[number - 1]) : place);
    }

    implicitWidth: label.implicitWidth
    implicitHeight: label.implicitHeight
    baselineOffset: label.baselineOffset

    Label {
        id: label
        width: root.width
        height: root.height
        text: root.markedUp(root.text)
        textFormat: Text.StyledText
        wrapMode: Text.Wrap
    }
}
