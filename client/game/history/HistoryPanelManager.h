#pragma once

#include "client/foundation/widgets/RecordList.h"
#include "client/game/history/HistoryLine.h"
#include "client/game/panels/GamePanel.h"
#include "client/ports/game/History.h"

namespace ulvar {

/// The log, and the time line with which the whole screen goes back to an earlier moment of the game. The game itself
/// never changes by this: the screen shows copies that the game keeps from its start and from the start of each round.
///
/// The log holds the whole game, whatever moment the screen shows, except for the last moves that wait to be shown.
class HistoryPanelManager : public GamePanel<ports::HistoryPanelManager> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(QAbstractItemModel* lines READ Lines CONSTANT)
    Q_PROPERTY(bool open READ Shown NOTIFY changed)
    Q_PROPERTY(bool logAway READ IsLogAway NOTIFY changed)
    Q_PROPERTY(int stop READ Stop NOTIFY changed)
    Q_PROPERTY(int now READ Now NOTIFY changed)
    Q_PROPERTY(QString ownTurn READ OwnTurn NOTIFY changed)

public:
    /// The lines of the log, the newest on top.
    QAbstractItemModel* Lines() { return &lines_; }
    /// Whether the log is put away while the time line stays. On phones the log covers what stands beside the board.
    bool IsLogAway() const { return isLogAway_; }
    /// The stop at which the time line stands, and the last stop, which is the present. Stop 0 is the set-up, and each
    /// round that has begun has a stop.
    int Stop() const;
    int Now() const;
    /// The text of the button back to the present, if the game waits there for a player at this device. Else empty.
    QString OwnTurn() const;

    /// Opens the panel on the present, or brings it to the front.
    bool Show() override;
    void Hide() override;
    void Reset() override;
    void LinkToGame(const GamePtr& game) override;
    void UpdateView() override;
    void TellUpTo(std::size_t entries) override;
    GamePtr Moment() const override;
    void SetBehind(bool behind) override { PutAside(behind); }

    Q_INVOKABLE void goTo(int stop);
    Q_INVOKABLE void toggleLog();
    /// Opens or closes the log after a tap on it, where there is no room for a button.
    Q_INVOKABLE void toggle();

protected:
    bool Renew() override { return Replace(timeLine_, {Shown(), IsLogAway(), Stop(), Now(), OwnTurn()}); }

private:
    struct TimeLine {
        bool IsOpen = false;
        bool IsLogAway = false;
        int Stop = 0;
        int Now = 0;
        QString OwnTurn;
        bool operator==(const TimeLine&) const = default;
    };

    void ShowMoment();
    void FillLog();
    void ReadOn(const GamePtr& game);

    /// The game that the log is about, and how many of its entries have been shown.
    std::weak_ptr<const Game> told_;
    std::size_t shownEntries_ = 0;
    Deeds deeds_;
    /// The log's line for each deed, if the deed has one.
    std::vector<std::optional<HistoryLine>> all_;
    RecordList<HistoryLine> lines_{[](const HistoryLine& line) { return QString::number(line.Number); }};
    FrameTask filling_;
    /// The time line as it was drawn last.
    TimeLine timeLine_;
    /// The stop of the earlier moment on screen, or -1 for the present.
    int moment_ = -1;
    bool isLogAway_ = false;
};

}  // namespace ulvar
