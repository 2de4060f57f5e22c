/*
 * Moves the user between a list of games, the details of one game and its shop, and reports the
 * steps to the analytics. `place_` is the open list, or null when details were opened without one,
 * and `product_` is the game in the details. Opening a shop from a list waits for an answer from
 * the service, and `opening_` tells whether that answer still matters.
 */
#include "publisher/crosspromo/CrossPromoView.h"

#include "client/core/Texts.h"
#include "client/core/ToQString.h"
#include "client/foundation/dialogs/Message.h"
#include "client/foundation/dialogs/Network.h"
#include "publisher/core/Introduction.h"

#include <QDesktopServices>

namespace ulvar {

namespace {

template <class Entry>
QStringList PicturesOf(const std::vector<Entry>& entries) {
    QStringList pictures;
    for (const Entry& entry : entries) pictures.push_back(ToQString(entry.image_url));
    return pictures;
}

}  // namespace

// Keeps the address of `place`, which `IsOpen` compares, so the object must outlive the visit and
// be the same one in both calls. The context is set before the screen is reported, so the list
// itself counts as screen 1.
void CrossPromoView::Open(const Place& place) {
    place_ = &place;
    HideDetails();
    analytics_.SetContext(place.Context);
    analytics_.SetCurrentScreen(place.Screen, place.Action);
}

void CrossPromoView::Close(const QString& action) {
    if (!place_ && details_.Current() == "Exit") return;
    // Reported before the context is cleared, so this event still belongs to the list being left.
    analytics_.SetCurrentScreen("home_screen", action);
    Q_EMIT closing();
    analytics_.SetContext({});
    place_ = nullptr;
    HideDetails();
}

// `product` must not be the view's own `product_`, which is emptied before the copy is made.
void CrossPromoView::ShowDetails(const rest::ShowcaseProduct& product, const QString& action) {
    analytics_.SetCurrentScreen("game_details", action, &product);
    // Even for the same game, all pictures are requested again.
    product_ = {};
    Q_EMIT changed();
    product_ = product;
    details_.Enter();
    Q_EMIT changed();
}

void CrossPromoView::HideDetails() {
    details_.Exit();
    // A shop that is being opened is forgotten, so that no browser interrupts the user later.
    SetOpening(-1);
}

ProductDetails CrossPromoView::Product() const {
    return {.Name = ToQString(product_.name),
            .Description = ToQString(product_.description),
            .Icon = ToQString(product_.icon_url),
            .Screenshots = PicturesOf(product_.images),
            .Awards = PicturesOf(product_.awards),
            .HasShop = !WebAddress(product_.shop_digital_url).isEmpty(),
            .HasBoardGame = !WebAddress(product_.shop_physical_url).isEmpty()};
}

void CrossPromoView::back() {
    if (!place_) return close();
    analytics_.SetCurrentScreen(place_->Screen, "click_back", &product_);
    HideDetails();
}

QString CrossPromoView::WebAddress(const rest::Text& address) {
    const QString text = ToQString(address);
    const QString scheme = QUrl(text).scheme();
    return scheme == "https" || scheme == "http" ? text : QString();
}

void CrossPromoView::OpenInBrowser(const rest::Text& address, const QString& action) {
    analytics_.NavigateOnScreen(action, &product_);
    if (Network::CheckConnection()) QDesktopServices::openUrl(WebAddress(address));
}

void CrossPromoView::OpenShop(const rest::ShowcaseProduct& product) {
    const QString page = WebAddress(product.shop_digital_url);
    // A second click on the same game is ignored while the first is pending; a click on another
    // game takes its place.
    if (page.isEmpty() || opening_ == product.id) return;
    analytics_.NavigateOnScreen("click_play_now", &product);
    SetOpening(product.id);
    const auto ifStillWanted = [this, id = product.id](const std::function<void()>& next) {
        return [=, this] {
            // After clicks on games 5 and 7, `opening_` is 7: the answer for 5 does nothing, and
            // the one for 7 opens the shop. `HideDetails` sets -1, which drops both.
            if (opening_ != id) return;
            SetOpening(-1);
            next();
        };
    };
    Introduction::IsServiceReachable()
        .Done(this, ifStillWanted([page] { QDesktopServices::openUrl(page); }))
        .Fail(this, ifStillWanted([] { ShowMessage(Translate("Publisher/ShopNotReached")); }));
}

void CrossPromoView::SetOpening(int product) {
    opening_ = product;
    Q_EMIT changed();
}

}  // namespace ulvar
