#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/game/Chat.h"
#include "client/stage/FrameLoop.h"

#include <QPointF>

namespace ulvar {

struct PartLabel {
    Q_GADGET
    Q_PROPERTY(QString text MEMBER Text)
    Q_PROPERTY(QPointF center MEMBER Center)

public:
    QString Text;
    QPointF Center;
    bool operator==(const PartLabel&) const = default;
};

/// The labels on the parts of the game screen, for players who are new to it.
class InfoLayer : public Manager, public ports::InfoLayer {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    Q_PROPERTY(QList<ulvar::PartLabel> labels MEMBER labels_ NOTIFY changed)

public:
    Tweener* Panel() { return &tweener_; }
    const QList<PartLabel>& Labels() const { return labels_; }

    bool Shown() const override { return tweener_.Current() == "Enter"; }
    void Show() override;
    void Hide() override;
    /// Shows help again that the user has hidden.
    void ResetHints();

    Q_INVOKABLE void close() { Hide(); }
    Q_INVOKABLE void resetHints() { ResetHints(); }

private:
    void Place();

    Tweener tweener_;
    /// The names of the parts that were in view when the labels were opened, and the labels where these parts lie now.
    QStringList parts_;
    QList<PartLabel> labels_;
    FrameTask placing_;
};

}  // namespace ulvar
