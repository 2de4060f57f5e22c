#pragma once

#include "publisher/crosspromo/CrossPromoView.h"

namespace ulvar {

/// An advertisement for one of the publisher's games, at the upper or lower edge of the screen. The publisher offers it
/// to all its games. This one only opens the page with all of them, so the banner is seen in the gallery alone.
class BannerManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    /// The address of the banner's picture; empty while there is no banner.
    Q_PROPERTY(QString picture READ Picture NOTIFY changed)
    Q_PROPERTY(bool atTop MEMBER IsAtTop NOTIFY changed)

public:
    /// Makes the banner. It disappears when `view` opens a game.
    explicit BannerManager(CrossPromoView& view);

    /// Shows the banner as soon as its picture has been loaded, or hides it.
    Q_INVOKABLE void toggle();
    Q_INVOKABLE void showDetails() { view_.ShowDetails(product_, "click_banner"); }
    const QString& Picture() const { return picture_; }

    bool IsAtTop = false;

private:
    void Hide();
    void Show(const rest::ShowcaseProduct& product);

    CrossPromoView& view_;
    rest::ShowcaseProduct product_;
    QString picture_;
    double since_ = 0;
};

}  // namespace ulvar
