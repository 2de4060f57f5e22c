/*
 * Fetches an advertisement, shows it once its picture is there, and reports how long it was
 * visible. A picture address that isn't empty is the mark of a visible banner, which `toggle`,
 * `Show` and `Hide` all go by.
 */
#include "publisher/crosspromo/BannerManager.h"

#include "publisher/core/Introduction.h"
#include "publisher/crosspromo/GameFiles.h"
#include "publisher/rest/RestClient.h"

namespace ulvar {

BannerManager::BannerManager(CrossPromoView& view) : view_(view) {
    connect(&view, &CrossPromoView::changed, this, [this] {
        // The view also signals changes while no list is open; those leave the banner alone.
        if (view_.HasBack()) Hide();
    });
}

void BannerManager::Hide() {
    if (picture_.isEmpty()) return;
    picture_.clear();
    view_.TrackDisplay(AdType::Banner, FrameLoop::Instance().Now() - since_);
    Q_EMIT changed();
}

void BannerManager::toggle() {
    if (!picture_.isEmpty()) return Hide();
    RestClient::Instance()
        .Send(rest::RequestBanner(Introduction::StoreChannel(), Introduction::LanguageCode()), this)
        .Done(this, [this](const rest::RestReply<rest::ShowcaseProduct>& reply) {
            GameFiles::Instance().SaveBanner(reply.Value);
            Show(reply.Value);
        });
}

void BannerManager::Show(const rest::ShowcaseProduct& product) {
    const QString address = CrossPromoView::WebAddress(product.banner_url);
    GameFiles::Instance().GetPicture(address).Done(this, [=, this] {
        // Two quick toggles can start two requests; the first picture to arrive stays, with its
        // starting time.
        if (!picture_.isEmpty()) return;
        product_ = product;
        picture_ = address;
        since_ = FrameLoop::Instance().Now();
        Q_EMIT changed();
    });
}

}  // namespace ulvar
