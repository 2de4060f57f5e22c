#pragma once

#include "publisher/crosspromo/CrossPromoView.h"

namespace ulvar {

/// A strip with one of the publisher's games, at the upper or lower edge of the screen. No screen of the game shows it.
class BannerManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    /// Empty while there is none.
    Q_PROPERTY(QString picture READ Picture NOTIFY changed)
    Q_PROPERTY(bool atTop MEMBER IsAtTop NOTIFY changed)

public:
    /// It makes way for the games that `view` opens.
    explicit BannerManager(CrossPromoView& view);

    /// It comes as soon as its picture is there, or goes.
    Q_INVOKABLE void toggle();
    Q_INVOKABLE void showDetails() { view_.ShowDetails(product_, "click_banner"); }
    const QString& Picture() const { return picture_; }

    bool IsAtTop = false;

Q_SIGNALS:
    void changed();

private:
    void Hide();
    void Show(const rest::ShowcaseProduct& product);

    CrossPromoView& view_;
    rest::ShowcaseProduct product_;
    QString picture_;
    double since_ = 0;
};

}  // namespace ulvar
