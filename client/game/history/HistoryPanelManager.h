#pragma once

#include "client/foundation/widgets/RecordList.h"
#include "client/game/history/HistoryLine.h"
#include "client/game/panels/GamePanel.h"
#include "client/ports/game/History.h"

namespace ulvar {

/// The log, and the time line with which the whole screen goes back to an earlier moment of the game. The live game is
/// never touched: what is shown are the copies that it keeps from its start and from the start of each round.
///
/// The log shows what the rest of the screen shows. The game itself is ahead of that: its last moves wait to be shown,
/// and it goes on while people look back.
class HistoryPanelManager : public GamePanel<ports::HistoryPanelManager> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(QAbstractItemModel* lines READ Lines CONSTANT)
    Q_PROPERTY(bool open READ Shown NOTIFY changed)
    Q_PROPERTY(int stops READ Stops NOTIFY changed)
    Q_PROPERTY(int stop READ Stop NOTIFY changed)
    Q_PROPERTY(int now READ Now NOTIFY changed)
    Q_PROPERTY(QString ownTurn READ OwnTurn NOTIFY changed)

public:
    /// The newest on top.
    QAbstractItemModel* Lines() { return &lines_; }
    /// The set-up, each round that has begun, and now. A replay has its later rounds, too.
    int Stops() const;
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
    /// A tap on the log, where there is no room for a button.
    Q_INVOKABLE void toggle();

protected:
    bool Renew() override { return Replace(timeLine_, {Shown(), Stops(), Stop(), Now(), OwnTurn()}); }

private:
    struct TimeLine {
        bool IsOpen = false;
        int Stops = 0;
        int Stop = 0;
        int Now = 0;
        QString OwnTurn;
        bool operator==(const TimeLine&) const = default;
    };

    void ShowMoment();
    void FillLog();
    void ReadOn(const GamePtr& game);
    std::size_t CountOfLines(const Game* moment) const;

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
};

}  // namespace ulvar
