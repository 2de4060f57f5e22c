#pragma once

#include "client/core/Manager.h"
#include "client/elements/EffectLine.h"
#include "client/game/players/PlayerRecord.h"
#include "client/ports/game/Players.h"
#include "client/stage/FrameLoop.h"

#include <QList>

namespace ulvar {

/// A few words on a strip about what the player does. Where there is no room for words, only the sign is shown.
struct StripChip {
    Q_GADGET
    Q_PROPERTY(QString text MEMBER Text)
    Q_PROPERTY(QString sign MEMBER Sign)
    Q_PROPERTY(int tone MEMBER Tone)
    Q_PROPERTY(QList<ulvar::EffectPart> gain MEMBER Gain)

public:
    QString Text;
    QString Sign;
    /// A value of PlayerStrip::Tone.
    int Tone = 0;
    /// What a shared or special action gives, because players know the action by this.
    QList<EffectPart> Gain{};
    bool operator==(const StripChip&) const = default;
};

/// A player's strip at the screen's edge. Gains and payments move its numbers one by one. All else changes at once.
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

    /// How a chip looks: quiet, as something that happens at this moment, or as something for the user to do.
    enum Tone { Quiet, Now, Yours };
    Q_ENUM(Tone)

    /// The place of the brainstone that screens have to know by name.
    enum Place { BrainstoneInVessaArea = Player::BrainstoneInVessaArea };
    Q_ENUM(Place)

    /// The numbers on a strip. While gains wait to be shown, they differ from those of the game.
    struct Numbers {
        EnumArray<Resource, int, +Resource::COUNT> Stocks;
        double Points = 0;
        int Brainstone = Player::NoBrainstone;
        /// What the player has no room for in the gain that is shown next.
        ResourceList Excess;
        QStringList Income;
    };
    /// The numbers after all moving tokens have arrived.
    Numbers LastNumbers();
    /// Gives the strip to a player. An empty id empties the strip. Without `numbers` the strip takes those of the game.
    void SetPlayer(const Guid& playerId, const std::optional<Numbers>& numbers = {});
    const Guid& PlayerId() const { return playerId_; }
    /// Shows the player as the game stands. The numbers are left alone while tokens move, and when `willMove` says that
    /// tokens are about to.
    void Redraw(const Game& game, bool willMove);
    /// Lets all moving tokens arrive at once.
    void EndSteps();
    /// Whether the strip must be drawn again, because it still shows old amounts although all tokens have arrived.
    bool AwaitsRedraw() const { return hasOldStocks_ && steps_.empty(); }

    const PlayerRecord& Shown() const { return player_; }
    const StripChip& Chip() const { return chip_; }
    bool IsAwaited() const { return isAwaited_; }
    bool IsThinking() const { return isThinking_; }
    /// How much the player has of each resource, by the rules' numbers for resources.
    QList<int> Stocks() const { return {numbers_.Stocks.begin(), numbers_.Stocks.end()}; }
    QString Points() const { return QString::number(numbers_.Points); }
    int Brainstone() const override { return numbers_.Brainstone; }

    void SetThinking(bool thinking) override;
    void ShowAction(const QString& sign, const ActionPtr& action) override;
    Promise<> AnimateResources(const ResourceList& resources, const PowerMoves& power, bool gain) override;
    void LoseExcess(const ResourceAndAmount& lost) override;
    Promise<> AnimateMovePower(Resource from, Resource to, int amount) override;
    Promise<> AnimateGainStandardTechTile(SpecificStandardTechTile id) override;
    Promise<> AnimateGainAdvancedTechTile(SpecificAdvancedTechTile id) override;
    Promise<> AnimateGainFederationToken(SpecificFederation id) override;
    Promise<> AnimateSelectRoundbooster(int newIndex, int oldIndex) override;

    void ContentClicked() override;
    Q_INVOKABLE void open() { ContentClicked(); }
    Q_INVOKABLE void openProfile();

Q_SIGNALS:
    void counted();
    /// Sent when one piece of a resource flies to its number, or away. `place` is a resource, or -1 for the points.
    void tokenMoves(const QString& sign, int place, bool gain, double seconds);
    void powerMoves(int fromBowl, int toBowl, double seconds);
    /// Sent when the brainstone flies from one place to another. The places are those of Player::BrainstoneLocation.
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
    Promise<> FlyIn(const QString& element, const QVariantMap& properties, const QString& from);

    Guid playerId_;
    PlayerRecord player_;
    StripChip chip_;
    bool isAwaited_ = false;
    bool isThinking_ = false;
    /// Whether the first round has not begun.
    bool isSetUp_ = false;
    StripChip action_;

    Numbers numbers_;
    bool hasNumbers_ = false;
    bool hasOldStocks_ = false;
    /// The changes that are still to come to the numbers, in the order of their time.
    std::vector<std::shared_ptr<Change>> steps_;
};

}  // namespace ulvar
