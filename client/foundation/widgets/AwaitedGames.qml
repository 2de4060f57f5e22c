import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// The signs that the user waits for ranked games, and for a fast one. A click on them leads to the choice:
/// `AwaitedGames { count: 2; fast: true; onClicked: … }`.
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
        explanation: games.count === 1 ? Texts.of("Matchmaking/WaitingForOne") : Texts.of("Matchmaking/WaitingForSome").arg(games.count)
    }
    Awaited {
        objectName: "AwaitedFastGame"
        visible: games.fast
        sign: "timer"
        explanation: Texts.of("Matchmaking/WaitingForFast")
    }
}
