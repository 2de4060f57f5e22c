#pragma once

#include "client/core/Manager.h"
#include "client/elements/EffectLine.h"
#include "client/game/players/PlayerRecord.h"
#include "client/ports/game/Players.h"
#include "client/stage/FrameLoop.h"

#include <QList>

namespace ulvar {

/// A few words on a strip about what its player does, or the sign alone where there is no room for words.
struct StripChip {
    Q_GADGET
    Q_PROPERTY(QString text MEMBER Text)
    Q_PROPERTY(QString sign MEMBER Sign)
    Q_PROPERTY(int tone MEMBER Tone)
    Q_PROPERTY(QList<ulvar::EffectPart> gain MEMBER Gain)

public:
    QString Text;
    QString Sign;
    /// PlayerStrip::Tone
    int Tone = 0;
    /// What a shared or special action gives: by this people know it.
    QList<EffectPart> Gain{};
    bool operator==(const StripChip&) const = default;
};

/// One player at the edge of the screen. Gains and payments move its numbers one by one; whatever else happens shows at
/// once.
class PlayerStrip : public Manager, public ports::PlayerInfoController {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("PlayerInfoManager has them")
    Q_PROPERTY(ulvar::PlayerRecord player READ Shown NOTIFY changed)
    Q_PROPERTY(ulvar::StripChip chip READ Chip NOTIFY changed)
    Q_PROPERTY(bool awaited READ IsAwaited NOTIFY changed)
    Q_PROPERTY(bool thinking READ IsThinking NOTIFY changed)
    Q_PROPERTY(bool settingUp MEMBER isSetUp_ NOTIFY changed)
    Q_PROPERTY(QList<int> stocks READ Stocks NOTIFY counted)
    Q_PROPERTY(QString points READ Points NOTIFY counted)
    Q_PROPERTY(int brainstone READ Brainstone NOTIFY counted)

public:
    using Manager::Manager;

    /// What a strip says has no weight, or happens now, or is the user's to do.
    enum Tone { Quiet, Now, Yours };
    Q_ENUM(Tone)

    /// What a strip counts. While gains wait to be shown it differs from what the game says.
    struct Numbers {
        EnumArray<Resource, int, +Resource::COUNT> Stocks;
        double Points = 0;
        int Brainstone = -1;
        /// What there is no room for in the gain that is shown next.
        ResourceList Excess;
        /// What will come on top of these.
        QStringList Income;
    };
    /// Once whatever moves is where it belongs.
    Numbers LastNumbers();
    /// Whose strip it is; nobody's empties it. Without numbers it takes those of the game.
    void SetPlayer(const Guid& playerId, const std::optional<Numbers>& numbers = {});
    const Guid& PlayerId() const { return playerId_; }
    /// Shows the player as the game stands. The numbers are left alone while they move, and before they will.
    void Redraw(const Game& game, bool willMove);
    /// Whatever moves is where it belongs.
    void EndSteps();
    /// The numbers were left alone, and have come to rest.
    bool AwaitsRedraw() const { return hasOldStocks_ && steps_.empty(); }

    const PlayerRecord& Shown() const { return player_; }
    const StripChip& Chip() const { return chip_; }
    bool IsAwaited() const { return isAwaited_; }
    bool IsThinking() const { return isThinking_; }
    /// By the numbers of the rules' resources.
    QList<int> Stocks() const { return {numbers_.Stocks.begin(), numbers_.Stocks.end()}; }
    QString Points() const { return QString::number(numbers_.Points); }
    /// 0 to 2 for the bowls, 3 for the Vessa area, -1 without one.
    int Brainstone() const { return numbers_.Brainstone; }

    void SetThinking(bool thinking) override;
    void ShowAction(const QString& sign, const ActionPtr& action) override;
    Promise<> AnimateResources(const ResourceList& resources, const PowerMoves& power, bool gain,
                               bool timeBuffer) override;
    void LoseExcess(const ResourceAndAmount& lost) override;
    Promise<> AnimateMovePower(Resource from, Resource to, int amount) override;
    Promise<> AnimateGainStandardTechTile(SpecificStandardTechTile id, bool timeBuffer) override;
    Promise<> AnimateGainAdvancedTechTile(SpecificAdvancedTechTile id, bool timeBuffer) override;
    Promise<> AnimateGainFederationToken(SpecificFederation id, bool timeBuffer) override;
    Promise<> AnimateSelectRoundbooster(int newIndex, int oldIndex, bool timeBuffer) override;

    void ContentClicked() override;
    Q_INVOKABLE void open() { ContentClicked(); }
    Q_INVOKABLE void openProfile();

Q_SIGNALS:
    void changed();
    void counted();
    /// One piece of a resource comes to its number, or leaves it. `place` is a resource, or -1 for the points.
    void tokenMoves(const QString& sign, int place, bool gain, double seconds);
    /// Power goes from one bowl to the next.
    void powerMoves(int fromBowl, int toBowl, double seconds);
    /// From one of its places to another, as `brainstone` counts them.
    void brainstoneFlies(int from, int to, double seconds);
    void actionTaken();

private:
    struct Change {
        FrameTask task;
        std::function<void()> run;
    };

    void RedrawStocks(const Game& game, const Player& player);
    int* CounterFor(Resource resource);
    void Count(Resource resource, int change);
    void MoveToNextBowl(int bowl, int tokens);
    void PlaceBrainstone(int location);
    void At(double seconds, std::function<void()> step);
    Promise<> FlyIn(const QString& element, const QVariantMap& properties, const QString& from, bool timeBuffer);

    Guid playerId_;
    PlayerRecord player_;
    StripChip chip_;
    bool isAwaited_ = false;
    bool isThinking_ = false;
    /// The first round has not begun.
    bool isSetUp_ = false;
    StripChip action_;

    Numbers numbers_;
    bool hasNumbers_ = false;
    bool hasOldStocks_ = false;
    /// What still happens to the numbers, in the order of its time.
    std::vector<std::shared_ptr<Change>> steps_;
};

}  // namespace ulvar
