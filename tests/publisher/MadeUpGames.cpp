/*
 * Supplies the made-up publisher with its games and draws their pictures. MadeUpGames turns the
 * table of rows into products whose pictures lie under the given address; when a client asks for
 * one of them, AnswerRoute passes the last part of the path to MadeUpPicture. That renders the SVG
 * of the same name from the program's resources, writes the fitting titles over it and returns PNG
 * bytes. Nothing is kept between calls, so each request draws its picture anew.
 */
#include "tests/publisher/MadeUpGames.h"

#include <QBuffer>
#include <QFile>
#include <QImage>
#include <QPainter>
#include <QSvgRenderer>

namespace ulvar {

namespace {

using enum rest::GameProductTag;

struct Row {
    const char* Name;
    const char* Description;
    /// Nothing for a game without a tile.
    const char* Tile;
    // Used only with a Tile. Width and Height agree with the size in its name, 3 and 1 for
    // regatta-3x1.png.
    int Width;
    int Height;
    const char* Shop;
    const char* BoardGame;
    rest::ProductStatus Status;
    std::vector<rest::GameProductTag> Tags;
};

// The order matters: a row's position plus one becomes the product's id, the first game is sent as
// the banner, and the interstitial takes the fifth and sixth. New rows belong at the end.
const Row rows[]{
    {"Nine Kettles",
     "Nine kettles stand on your shelf, and every guest wants a different tea. Boil, pour and swap leaves with your "
     "neighbours before the first whistle blows.\n\nFor one to four players, online or around one screen. A game "
     "takes half an hour, or one pot.",
     "kettles-2x2.png",
     2,
     2,
     "https://shop.example.org/nine-kettles",
     "https://shop.example.org/nine-kettles/board",
     rest::ProductStatus::published,
     {featured, gamer, family, board}},
    {"Fogbound Ferries",
     "Bring everybody across before the fog comes back. Nobody sees further than one buoy.",
     "ferries-1x1.png",
     1,
     1,
     "https://shop.example.org/fogbound-ferries",
     "",
     rest::ProductStatus::published,
     {featured, gamer}},
    {"Turnip Parliament",
     "The turnips have gathered. Speak well, or be soup.",
     "turnips-1x1.png",
     1,
     1,
     "https://shop.example.org/turnip-parliament",
     "",
     rest::ProductStatus::soon,
     {featured, family}},
    {"Napkin Regatta",
     "Fold a fleet, blow, and hope that nobody orders soup.",
     "regatta-3x1.png",
     3,
     1,
     "https://shop.example.org/napkin-regatta",
     "",
     rest::ProductStatus::published,
     {featured, family, board}},
    {"Chimney Row",
     "One street, eight chimneys, and a cat that has been seen on all of them.",
     "chimneys-2x1.png",
     2,
     1,
     "",
     "https://shop.example.org/chimney-row/board",
     rest::ProductStatus::published,
     {featured, board}},
    {"Borrowed Ladders",
     "Everybody needs a ladder, and there is one fewer than that.",
     "no-picture.png",
     1,
     1,
     "https://shop.example.org/borrowed-ladders",
     "",
     rest::ProductStatus::published,
     {featured, gamer}},
    {"Museum of Mice",
     "Small guides, large exhibits, and cheese that must not be touched.",
     "mice-1x1.png",
     1,
     1,
     "file:///etc/hostname",
     "",
     rest::ProductStatus::published,
     {gamer, family}},
    {"The Quiet Game",
     "It has no tile, so that nobody hears of it.",
     nullptr,
     0,
     0,
     "https://shop.example.org/quiet",
     "",
     rest::ProductStatus::published,
     {gamer, board}},
};

/// Games carry their names in their pictures.
struct Title {
    // The name as requested, with .png, though the drawing beneath is an SVG.
    const char* Picture;
    const char* Text;
    int Size;
    QFont::Weight Weight;
    const char* Color;
    // Distance of the text from the upper left corner of the picture.
    QPoint Place;
};

const Title titles[]{
    {"kettles-2x2.png", "NINE\nKETTLES", 68, QFont::ExtraBold, "#f9efd7", {30, 32}},
    {"kettles-2x1.png", "NINE\nKETTLES", 40, QFont::ExtraBold, "#f9efd7", {28, 20}},
    {"kettles-banner.png", "NINE KETTLES", 48, QFont::ExtraBold, "#f9efd7", {40, 26}},
    {"ferries-1x1.png", "Fogbound\nFerries", 28, QFont::Bold, "#1c4d58", {24, 24}},
    {"ferries-2x1.png", "Fogbound Ferries", 40, QFont::Bold, "#1c4d58", {28, 20}},
    {"turnips-1x1.png", "Turnip Parliament", 28, QFont::Bold, "#55300f", {24, 18}},
    {"regatta-3x1.png", "Napkin Regatta", 56, QFont::Light, "#7a2f3b", {34, 26}},
    {"chimneys-2x1.png", "Chimney Row", 40, QFont::DemiBold, "#f9ecc7", {28, 22}},
    {"ladders-1x1.png", "BORROWED\nLADDERS", 28, QFont::ExtraBold, "#f9efd7", {24, 24}},
    {"mice-1x1.png", "Museum of Mice", 28, QFont::Bold, "#f9efd7", {24, 18}},
};

void DrawTitle(QPainter& painter, const QRect& picture, const Title& title) {
    QFont font("Manrope", -1, title.Weight);
    // The size is set in pixels and not in points, so that the text keeps its proportion to the
    // drawing whatever the resolution of the screen.
    font.setPixelSize(title.Size);
    painter.setFont(font);
    painter.setPen(QColor(title.Color));
    painter.drawText(picture.translated(title.Place), title.Text);
}

}  // namespace

std::vector<MadeUpGame> MadeUpGames(const QString& address) {
    const auto picture = [&](const std::string& name) { return address.toStdString() + '/' + name; };
    std::vector<MadeUpGame> games;
    for (const Row& row : rows) {
        // The size is read before the game is added, so the ids run from 1 to 8.
        rest::ShowcaseProduct product{.id = static_cast<int>(games.size()) + 1,
                                      .name = row.Name,
                                      .description = row.Description,
                                      .status = row.Status,
                                      .icon_url = picture("kettle-icon.png"),
                                      .banner_url = picture("kettles-banner.png"),
                                      .shop_digital_url = row.Shop,
                                      .shop_physical_url = row.BoardGame};
        // Otherwise tile stays unset, as for The Quiet Game.
        if (row.Tile) product.tile = {row.Width, row.Height, picture(row.Tile)};
        for (const char* shot : {"shot0.png", "shot1.png", "shot2.png"})
            product.images.push_back({picture(shot), picture(shot)});
        for (const char* award : {"award0.png", "award1.png", "award2.png"})
            product.awards.push_back({"Made-up award", picture(award)});
        games.push_back({std::move(product), row.Tags});
    }
    return games;
}

// Needs a QGuiApplication, because text is drawn.
QByteArray MadeUpPicture(const QString& name) {
    // These bytes are not empty, so the server sends them with status 200 as image/png, and a
    // client can notice only while decoding.
    if (name == "no-picture.png") return "This is no picture";
    const QString file = ":/made-up-games/pictures/" + QString(name).replace(".png", ".svg");
    // Empty bytes become a 404 in AnswerRoute.
    if (!QFile::exists(file)) return {};
    QSvgRenderer drawing(file);
    QImage image(drawing.defaultSize(), QImage::Format_ARGB32_Premultiplied);
    // A new QImage has undefined pixels, which would show wherever the drawing is transparent.
    image.fill(Qt::transparent);
    QPainter painter(&image);
    drawing.render(&painter);
    for (const Title& title : titles)
        if (name == title.Picture) DrawTitle(painter, image.rect(), title);
    // Ends the drawing before the image is read for saving.
    painter.end();
    QByteArray png;
    QBuffer buffer(&png);
    image.save(&buffer, "PNG");
    return png;
}

}  // namespace ulvar
