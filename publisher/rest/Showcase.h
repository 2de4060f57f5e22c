/*
 * Describes the GET requests for a banner, a list of games and an interstitial, along with the
 * records that their replies are decoded into. The functions send nothing: they check the
 * language, build the route and pair it with the reader that fits the reply. RestClient sends the
 * resulting RestCall with the public token.
 */
#pragma once

#include "publisher/rest/RestCall.h"

/// Requests for the publisher's other games.
namespace ulvar::rest {

/// The store from which this copy of the program comes.
ULVAR_ENUM(Channel, amazonstore, appstore, googleplay, humblebundle, macstore, nookstore, steam)
ULVAR_ENUM(ProductStatus, published, soon)
ULVAR_ENUM(GameProductTag, featured, gamer, family, board)

/// The tile of a game in the grid: its size in cells, and its picture.
struct ShowcaseTile {
    int width = 0;
    int height = 0;
    Text image_url;
    ULVAR_RECORD(ShowcaseTile, width, height, image_url)
};

struct ShowcaseImage {
    Text image_url;
    Text thumb_url;
    ULVAR_RECORD(ShowcaseImage, image_url, thumb_url)
};

struct ShowcaseVideo {
    Text video_url;
    Text thumb_url;
    ULVAR_RECORD(ShowcaseVideo, video_url, thumb_url)
};

struct ShowcaseAward {
    Text name;
    Text image_url;
    ULVAR_RECORD(ShowcaseAward, name, image_url)
};

struct ShowcaseProduct {
    int id = 0;
    Text name;
    Text description;
    // Status() treats a missing value as `published`, so callers needn't handle that case
    // themselves.
    Named<ProductStatus> status;
    Text icon_url;
    Text banner_url;
    Text shop_digital_url;
    Text shop_physical_url;
    std::optional<ShowcaseTile> tile;
    std::vector<ShowcaseImage> images;
    std::vector<ShowcaseVideo> videos;
    std::vector<ShowcaseAward> awards;
    ULVAR_RECORD(ShowcaseProduct, id, name, description, status, icon_url, banner_url, shop_digital_url,
                 shop_physical_url, tile, images, videos, awards)

    ProductStatus Status() const { return status.value_or(ProductStatus::published); }
};

// `product` is optional so that Present can notice a missing product and throw JsonError. An empty
// list in ProductsData is passed on instead.
struct BannerData {
    std::optional<ShowcaseProduct> product;
    ULVAR_RECORD(BannerData, product)
};
struct ProductsData {
    std::vector<ShowcaseProduct> products;
    ULVAR_RECORD(ProductsData, products)
};

inline constexpr const char* NoLanguage = "'lang' argument cannot be null or empty";

// For the channel `steam` and the language "en" the route ends in banner/steam/en. An empty
// language throws std::invalid_argument before there is a call to send.
inline RestCall<ShowcaseProduct> RequestBanner(Channel channel, const QString& lang) {
    return {{".Showcase.Banner", "GET", TokenKind::Public,
             Route("/main/v3/showcase/banner/%1/%2", channel, Given(lang, NoLanguage))},
            ReadMember<&BannerData::product>};
}
inline RestCall<std::vector<ShowcaseProduct>> RequestGames(Channel channel, const QString& lang) {
    return {{".Showcase.Games", "GET", TokenKind::Public,
             Route("/main/v3/showcase/games/%1/%2", channel, Given(lang, NoLanguage))},
            ReadMember<&ProductsData::products>};
}
// Builds on the overload without a tag, whose route has no query yet, so Query can append one that
// starts with "?", such as "?tag=family".
inline RestCall<std::vector<ShowcaseProduct>> RequestGames(Channel channel, const QString& lang, GameProductTag tag) {
    RestCall<std::vector<ShowcaseProduct>> call = RequestGames(channel, lang);
    call.Route += Query({Field("tag", tag)});
    return call;
}
inline RestCall<std::vector<ShowcaseProduct>> RequestInterstitial(Channel channel, const QString& lang) {
    return {{".Showcase.Interstitial", "GET", TokenKind::Public,
             Route("/main/v3/showcase/interstitial/%1/%2", channel, Given(lang, NoLanguage))},
            ReadMember<&ProductsData::products>};
}

}  // namespace ulvar::rest
