#pragma once

#include "client/foundation/widgets/RecordList.h"
#include "client/game/history/HistoryLine.h"
#include "client/game/panels/GamePanel.h"
#include "client/ports/game/History.h"

namespace ulvar {

/// The log, and the time line with which the whole screen goes back to an earlier moment of the game. The live game is
/// never touched: what is shown are the copies that it keeps from its start and from the start of each round.
class HistoryPanelManager : public GamePanel<ports::HistoryPanelManager> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(QAbstractItemModel* lines READ Lines CONSTANT)
    Q_PROPERTY(bool open READ Shown NOTIFY changed)
    Q_PROPERTY(bool showsFederations READ ShowsFederations NOTIFY changed)
    Q_PROPERTY(int stops READ Stops NOTIFY changed)
    Q_PROPERTY(int stop READ Stop NOTIFY changed)

public:
    /// The newest on top.
    QAbstractItemModel* Lines() { return &lines_; }
    /// Their map has taken the board's place.
    bool ShowsFederations() const;
    /// The set-up, each round that has begun, and now.
    int Stops() const;
    int Stop() const;

    /// The panel opens on the present, or comes in front again.
    bool Show() override;
    void Hide() override;
    void Reset() override;
    void LinkToGame(const GamePtr& game) override;
    void UpdateView() override;
    void PopulateConsole() override;
    GamePtr Moment() const override;
    void StepBack() override { PutAside(true); }

    Q_INVOKABLE void goTo(int stop);
    /// A tap on the log, where there is no room for a button.
    Q_INVOKABLE void toggle();

protected:
    bool Renew() override { return Replace(timeLine_, {Shown(), ShowsFederations(), Stops(), Stop()}); }

private:
    struct TimeLine {
        bool IsOpen = false;
        bool ShowsFederations = false;
        int Stops = 0;
        int Stop = 0;
        bool operator==(const TimeLine&) const = default;
    };

    void ShowMoment();

    /// All that has happened, the oldest first; `read_` is how much of the game's history that is.
    std::vector<HistoryLine> all_;
    std::size_t read_ = 0;
    RecordList<HistoryLine> lines_{[](const HistoryLine& line) { return QString::number(line.Number); }};
    FrameTask filling_;
    /// As it was drawn last.
    TimeLine timeLine_;
    /// An earlier stop; -1 stays with the present.
    int earlier_ = -1;
};

}  // namespace ulvar
