#pragma once

#include "client/elements/EffectLine.h"
#include "client/foundation/widgets/Counter.h"
#include "client/game/decisions/Exchanges.h"
#include "client/game/panels/GamePanel.h"
#include "client/ports/game/Decisions.h"

namespace ulvar {

struct ExchangeOffer {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(QList<ulvar::EffectPart> spent MEMBER Spent)
    Q_PROPERTY(QList<ulvar::EffectPart> gained MEMBER Gained)
    Q_PROPERTY(bool open MEMBER Open)
    Q_PROPERTY(bool chosen MEMBER Chosen)
    Q_PROPERTY(bool last MEMBER IsLast)
    Q_PROPERTY(bool burns MEMBER Burns)

public:
    QString Name;
    QList<EffectPart> Spent;
    QList<EffectPart> Gained;
    bool Open = false;
    bool Chosen = false;
    /// Whether this exchange was made last. The player may want to repeat it.
    bool IsLast = false;
    /// Whether the exchange burns power from bowl II, which takes more words on the button.
    bool Burns = false;
    bool operator==(const ExchangeOffer&) const = default;
};

class ExchangePanelManager : public GamePanel<ports::ExchangePanelManager> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(QList<ulvar::ExchangeOffer> offers READ Offers NOTIFY changed)
    Q_PROPERTY(QString description READ Description NOTIFY changed)
    Q_PROPERTY(ulvar::Counter* counter READ HowOften CONSTANT)
    /// What the chosen exchange takes and brings in total, as often as the counter says.
    Q_PROPERTY(QList<ulvar::EffectPart> spent READ Spent NOTIFY changed)
    Q_PROPERTY(QList<ulvar::EffectPart> gained READ Gained NOTIFY changed)
    Q_PROPERTY(bool canConfirm READ CanConfirm NOTIFY changed)

public:
    ExchangePanelManager();

    void DoAnyAction(const Guid& playerId) override;
    void AnyActionDone() override;
    void Reset() override;
    bool Show() override;
    std::vector<ports::ActionBar::Button> Choices(const std::vector<QString>& listed) override;

    QList<ExchangeOffer> Offers() const;
    QString Description() const;
    Counter* HowOften() { return &counter_; }
    QList<EffectPart> Spent() const;
    QList<EffectPart> Gained() const;
    bool CanConfirm() const override { return isOpen_ && isArmed_; }

    Q_INVOKABLE void choose(int offer);
    Q_INVOKABLE void confirm();

private:
    void Choose(const QString& name);
    /// Checks whether the player can make the chosen exchange now, and how often.
    void Arm(const Exchanges::Exchange& exchange);
    void CountFromOne(int most);
    int Validate(int value) const;
    void Deselect();

    bool isOpen_ = false;
    /// The name of the chosen exchange, and whether the player can make it.
    QString chosen_;
    bool isArmed_ = false;
    /// The name of the exchange that was made last.
    QString made_;
    /// A child object, so that the counter outlives the panel that shows it.
    Counter& counter_ = *new Counter(this);
};

}  // namespace ulvar
