#pragma once

#include "client/foundation/widgets/RecordList.h"
#include "client/game/history/HistoryLine.h"
#include "client/game/panels/GamePanel.h"
#include "client/ports/game/History.h"

namespace ulvar {

/// The log, and the time line with which the whole screen goes back to an earlier moment of the game. The live game is
/// never touched: what is shown are the copies that it keeps from its start and from the start of each round.
///
/// The log holds the whole game, whatever moment the screen shows, but for the last moves that wait to be shown.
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
    /// The newest on top.
    QAbstractItemModel* Lines() { return &lines_; }
    /// On phones the log lies over what stands beside the board. There it can be put away while the time line stays.
    bool IsLogAway() const { return isLogAway_; }
    /// Where the time line stands: 0 is the set-up, then each round that has begun, and in the end the present.
    int Stop() const;
    int Now() const;
    /// The present waits for somebody at this device, who looks at an earlier moment.
    QString OwnTurn() const;

    /// The panel opens on the present, or comes in front again.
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
    /// A tap on the log, where there is no room for a button.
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

    /// The game that the log is about, and how much of it has been shown.
    std::weak_ptr<const Game> told_;
    std::size_t shownEntries_ = 0;
    Deeds deeds_;
    /// What the log says about each of them, if anything.
    std::vector<std::optional<HistoryLine>> all_;
    RecordList<HistoryLine> lines_{[](const HistoryLine& line) { return QString::number(line.Number); }};
    FrameTask filling_;
    /// As it was drawn last.
    TimeLine timeLine_;
    /// Which of the moments is on screen; -1 stays with the present.
    int moment_ = -1;
    bool isLogAway_ = false;
};

}  // namespace ulvar
