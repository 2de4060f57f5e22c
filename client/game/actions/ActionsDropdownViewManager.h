/*
 * Offers QML a menu with its place, its lines and whether it is shown. The three properties share
 * the signal `changed`, so a single Show updates them together.
 */
#pragma once

#include "client/core/Manager.h"
#include "client/elements/EffectLine.h"
#include "client/ports/game/Actions.h"

namespace ulvar {

// The visible values of one action. The function to run stays behind in the manager, so QML
// answers with the number of a line.
struct HexMenuLine {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(QString text MEMBER Text)
    Q_PROPERTY(QString sign MEMBER Sign)
    Q_PROPERTY(bool special MEMBER Special)
    Q_PROPERTY(QList<ulvar::EffectPart> price MEMBER Price)
    Q_PROPERTY(bool afterExchange MEMBER AfterExchange)
    Q_PROPERTY(bool tooDear MEMBER TooDear)

public:
    QString Name;
    QString Text;
    QString Sign;
    bool Special = false;
    QList<EffectPart> Price;
    bool AfterExchange = false;
    bool TooDear = false;
    bool operator==(const HexMenuLine&) const = default;
};

/// The menu at the pointer. It lists what the player can do on one hex.
class ActionsDropdownViewManager : public Manager, public ports::ActionsDropdownViewManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(bool shown MEMBER shown_ NOTIFY changed)
    Q_PROPERTY(QPointF place MEMBER place_ NOTIFY changed)
    Q_PROPERTY(QList<ulvar::HexMenuLine> lines READ Lines NOTIFY changed)

public:
    void Show(const std::vector<ports::HexAction>& actions, QPointF place) override;
    void Hide() override;

    QList<HexMenuLine> Lines() const;

    // `line` counts from 0 in the order of `lines`. A number outside the list throws
    // std::out_of_range.
    Q_INVOKABLE void choose(int line);
    /// Closes the menu after a tap outside of it.
    Q_INVOKABLE void cancel();

private:
    // Hide leaves these in place, and the next Show replaces them.
    std::vector<ports::HexAction> actions_;
    QPointF place_;
    bool shown_ = false;
};

}  // namespace ulvar
