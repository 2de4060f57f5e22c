/*
 * Fills a grid of game tiles from a web request and handles clicks on them. `Load` sends the
 * request, and its answer goes to `Show`, which places the tiles, or to `LoadingFailed` of the
 * derived class. `tiles_` and `products_` share their indexes, so a tile's number from the user
 * interface also finds its product.
 */
#include "publisher/crosspromo/ProductList.h"

#include "client/core/Texts.h"
#include "client/core/ToQString.h"
#include "client/foundation/widgets/DesktopViewManager.h"
#include "publisher/crosspromo/GameFiles.h"
#include "publisher/crosspromo/TilePlaces.h"
#include "publisher/rest/RestClient.h"

#include <QGuiApplication>
#include <QScreen>

namespace ulvar {

namespace {

// The product must have a `tile`; `Show` sees to that.
ProductTile TileOf(const rest::ShowcaseProduct& product, const QPoint& place) {
    const bool isSoon = product.Status() == rest::ProductStatus::soon;
    const bool hasShop = !CrossPromoView::WebAddress(product.shop_digital_url).isEmpty();
    const char* button = isSoon ? "ComingSoon" : hasShop ? "PlayNow" : "LearnMore";
    return {.Id = product.id,
            .Name = ToQString(product.name),
            .Picture = ToQString(product.tile->image_url),
            .Button = Translate(QString("Publisher/") + button),
            .IsSoon = isSoon,
            .Place = {place, QSize(product.tile->width, product.tile->height)}};
}

}  // namespace

int ProductList::ColumnCount() {
    return ColumnsOn(QGuiApplication::primaryScreen()->physicalSize(), !DesktopViewManager::OnDesktop());
}

void ProductList::Load(const rest::RestCall<Products>& call) {
    request_.Begin();
    isLoading_ = true;
    Q_EMIT changed();
    using Reply = rest::RestReply<Products>;
    // Saving is bound to this object rather than to the visit, so an answer that comes too late
    // for the grid is still kept on the device.
    RestClient::Instance()
        .Send(call, this)
        .Done(this, [](const Reply& reply) { GameFiles::Instance().Save(reply.Value); })
        .Done(request_,
              [this](const Reply& reply) {
                  StopLoading();
                  Show(reply.Value);
              })
        .Fail(request_, [this](const Reply& reply) {
            StopLoading();
            LoadingFailed(reply.Error);
        });
}

void ProductList::StopLoading() {
    // Begins a visit without a request, so that an answer still on its way belongs to an older one
    // and is dropped.
    request_.Begin();
    isLoading_ = false;
    Q_EMIT changed();
}

void ProductList::Show(const Products& products) {
    // The pictures of tiles that stay are requested again.
    for (ProductTile& tile : tiles_) tile.Picture.clear();
    // Announces the empty addresses first. Otherwise a tile that keeps its address would see no
    // change, and would not load its picture again.
    Q_EMIT changed();
    std::vector<QSize> sizes;
    for (const rest::ShowcaseProduct& product : products)
        sizes.push_back(product.tile ? QSize(product.tile->width, product.tile->height) : QSize());
    const auto places = PlaceTiles(sizes, ColumnCount());
    tiles_.clear();
    products_.clear();
    for (std::size_t i = 0; i < products.size(); i++) {
        // A product without a `tile` was given an empty size and so has no place. Skipping it in
        // both lists keeps their indexes equal.
        if (!places[i]) continue;
        tiles_.push_back(TileOf(products[i], *places[i]));
        products_.push_back(products[i]);
    }
    Q_EMIT changed();
}

void ProductList::showDetails(int tile) {
    view_.ShowDetails(products_.at(static_cast<std::size_t>(tile)), "click_tile");
}

void ProductList::pressButton(int tile) {
    const rest::ShowcaseProduct& product = products_.at(static_cast<std::size_t>(tile));
    // The same test as in `TileOf`: without a usable shop address the button opens the details.
    CrossPromoView::WebAddress(product.shop_digital_url).isEmpty() ? view_.ShowDetails(product, "click_learn_more")
                                                                   : view_.OpenShop(product);
}

}  // namespace ulvar
