import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// Signs that tell for how many ranked games the user waits, and whether for a fast one as well. A click leads to the
/// choice of games: `AwaitedGames { count: 2; fast: true; onClicked: … }`.
Grid {
    id: games
    property int count
    property bool fast: false
    signal clicked()

    columns: 2
    spacing: Theme.gap

    component Awaited: RoundButton {
        id: button
        required property string explanation
        Accessible.name: explanation
        onClicked: games.clicked()

        Tip { text: button.explanation }
    }

    Awaited {
        objectName: "AwaitedRankedGames"
        visible: games.count > 0
        sign: "trophy"
        count: games.count
        explanation: Texts.counted("Matchmaking/WaitingForGames", games.count)
    }
    Awaited {
        objectName: "AwaitedFastGame"
        visible: games.fast
        sign: "timer"
        explanation: Texts.of("Matchmaking/WaitingForFast")
    }
}
