import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A text with signs in it, as "Gain <ore> 2" in our tables. It may carry mark-up as well, such as <b>. What stands for
/// %1, %2 and so on in it may come from outside and is shown as it is written:
///
///     SignText { text: Texts.of("History/BuildMine"); inserted: [player.name] }
///
/// Whoever puts outside text into `text` itself uses QString::toHtmlEscaped before.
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
        return source.replace(/\n/g, "<br>")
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
