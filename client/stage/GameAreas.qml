pragma Singleton
import QtQuick

/// The places of the parts of the game screen: the players' strips at the left, the rounds on top, the board in the
/// middle, research and more at the right, and the action bar at the foot.
///
///     readonly property rect area: GameAreas.board(root.width, root.height)
QtObject {
    readonly property int margin: Theme.compact ? 8 : 16
    readonly property int space: Theme.compact ? 8 : 12
    readonly property int rightWidth: Theme.compact ? 276 : 436
    readonly property int roundHeight: Theme.compact ? 62 : 104
    readonly property int barHeight: Theme.compact ? 88 : 136
    readonly property int timeLineHeight: Theme.compact ? 72 : 84
    /// The space between the players' strips, and on phones the height of the first strip and of the others.
    readonly property int betweenStrips: Theme.compact ? 6 : 8
    readonly property int firstStrip: 172
    readonly property int smallStrip: 94
    /// How much of the board's height the open time line covers and, on phones, how much of its width the log covers.
    /// The game screen sets both.
    property real timeLine: 0
    property real logOverBoard: 0
    /// Whether left and right have changed places, which is possible with up to three players. The game screen sets it.
    property bool swapped: false
    /// The direction in which a panel over the right column leaves the window: 1 is to the right, -1 to the left.
    readonly property int outwards: swapped ? -1 : 1
    /// How much of the left side's height the players' strips take. The game screen sets it.
    property real strips: 0
    /// How much of the log's height the tutorial's guide covers, from below. The guide sets it.
    property real guide: 0
    /// How much of the left side's height the button to the next game covers, from below. The button sets it.
    property real nextGame: 0
    /// Whether the game screen is shown, and whether a large panel covers its board. The game screen sets both.
    property bool shown: false
    property bool covered: false

    /// Phones are often wider than the board needs. The words at the left then have more room.
    function leftWidth(width: real): int { return Theme.compact ? Math.max(216, width / 6) : 316; }
    function left(width: real, height: real): rect {
        const own = leftWidth(width);
        return Qt.rect(swapped ? width - margin - own : margin, margin, own,
                       height - 2 * margin - (Theme.compact ? barHeight + space : 0));
    }
    function log(width: real, height: real): rect {
        const side = left(width, height);
        return Qt.rect(side.x, margin + strips, side.width, side.height - strips);
    }
    /// On phones, the top of a panel that needs the left side up to `y`. The panel then covers either all of a small strip
    /// or none of it.
    function topBetweenStrips(y: real): real {
        const foot = margin + strips - betweenStrips;
        const step = smallStrip + betweenStrips;
        const cutsNone = y >= foot || y < margin + firstStrip + betweenStrips;
        return cutsNone ? y : Math.min(y, foot - Math.ceil((foot - y) / step) * step + betweenStrips);
    }
    function right(width: real, height: real): rect {
        return Qt.rect(swapped ? margin : width - margin - rightWidth, margin, rightWidth, left(width, height).height);
    }
    function rounds(width: real, height: real): rect {
        const own = leftWidth(width);
        return Qt.rect(margin + (swapped ? rightWidth : own) + space, margin,
                       width - 2 * (margin + space) - own - rightWidth, roundHeight);
    }
    function bar(width: real, height: real): rect {
        const between = rounds(width, height);
        return Theme.compact ? Qt.rect(margin, height - margin - barHeight, width - 2 * margin, barHeight)
                             : Qt.rect(between.x, height - margin - barHeight, between.width, barHeight);
    }
    /// The part of the board that nothing covers. The board itself reaches behind everything.
    function board(width: real, height: real): rect {
        const above = rounds(width, height);
        const y = above.y + above.height + (Theme.compact ? 0 : 8);
        return Qt.rect(above.x, y, above.width, bar(width, height).y - 8 - y);
    }
    /// The part of the board that the open time line and the log leave free.
    function boardBesideLog(width: real, height: real): rect {
        const whole = board(width, height);
        return Qt.rect(whole.x + (swapped ? logOverBoard : 0), whole.y, whole.width - logOverBoard, whole.height - timeLine);
    }
    /// The place for large panels: over the board and, on phones, over the right column and the rounds as well.
    function largePanel(width: real, height: real): rect {
        const area = board(width, height);
        if (!Theme.compact) return area;
        return Qt.rect(swapped ? margin : area.x, margin, area.width + space + rightWidth, bar(width, height).y - 8 - margin);
    }
    function sidePanel(width: real, height: real): rect {
        const panelWidth = 436;
        return Qt.rect(swapped ? margin : width - margin - panelWidth, margin, panelWidth, left(width, height).height);
    }
}
