#pragma once

#include "publisher/rest/Showcase.h"

namespace ulvar {

struct MadeUpGame {
    rest::ShowcaseProduct Product;
    std::vector<rest::GameProductTag> Tags;
};

/// The games that the publisher on this machine has to show. Their pictures lie at this address. One has no tile, one a
/// picture that is none, and one a shop that must not be opened.
std::vector<MadeUpGame> MadeUpGames(const QString& address);

/// A picture as PNG; nothing when there is none of this name.
QByteArray MadeUpPicture(const QString& name);

}  // namespace ulvar
