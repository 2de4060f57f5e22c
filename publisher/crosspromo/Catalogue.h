#pragma once

#include "client/core/Db.h"
#include "rules/model/Json.h"

/// The publisher's games in the form of a catalogue file. The pages use the publisher's service instead.
namespace ulvar::catalogue {

ULVAR_ENUM(ProductStatus, ComingSoon, Published)

ULVAR_ENUM(MoreGamesFilters, None = -1, Featured, Gamer, Family, Board)

struct Tile {
    std::string image_url;
    int width = 0;
    int height = 0;
    ULVAR_RECORD(Tile, image_url, width, height)
};

struct Award {
    std::string name;
    std::string image_url;
    ULVAR_RECORD(Award, name, image_url)
};

struct Product {
    int id = 0;
    std::string name;
    std::string description;
    std::string icon_url;
    std::string banner_url;
    Tile tile;
    std::vector<std::string> images;
    std::vector<std::string> videos;
    std::string shop_digital_url;
    std::string shop_physical_url;
    std::vector<Award> awards;
    std::string status;
    ULVAR_RECORD(Product, id, name, description, icon_url, banner_url, tile, images, videos, shop_digital_url,
                 shop_physical_url, awards, status)

    /// Whether the game can be bought. An unknown status counts as published.
    ProductStatus GetStatus() const {
        if (status == "soon") return ProductStatus::ComingSoon;
        if (status != "published") Db::LogWarning("Product status : " + status + " unknown for " + name);
        return ProductStatus::Published;
    }
};

/// The games of one filter. A catalogue file is a list of these.
struct GroupProduct {
    MoreGamesFilters Filters = MoreGamesFilters::None;
    std::vector<Product> products;
    ULVAR_RECORD(GroupProduct, Filters, products)
};

struct ImageDesc {
    std::string ImageURL;
};
struct VideoDesc {
    std::string VideoUrl;
};

}  // namespace ulvar::catalogue
