/*
 * Checks how tiles, boosters, scorings and research levels are told in signs and in sentences, and
 * how some elements look once drawn. The sign tests flatten an effect into one line of text
 * through the two Spelled overloads, so that expectations are plain strings. The word tests
 * compare some sentences exactly and then sweep whole ranges of ids for missing texts. The tests
 * on a screen load QML components and look at their child items or at pictures of them;
 * ExpectAllDrawn walks a gallery page and counts the colours of its pieces.
 */
#include "client/elements/AvatarKeys.h"
#include "client/elements/Effect.h"
#include "client/elements/Words.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/support/NewGames.h"

#include <QtQuick/private/qquicktranslate_p.h>

namespace ulvar {
namespace {

QString Spelled(const QList<EffectPart>& parts) {
    // Every part brings its own leading space, so the result can be appended straight after
    // "income:" or " >", and an empty list adds nothing. Two parts "ore" and "power-gain" with the
    // number 2 give " ore power-gain2".
    QString text;
    for (const EffectPart& part : parts) text += ' ' + part.Sign + part.Number;
    return text;
}

/// "pass: points3 / federation-token"
QString Spelled(const Effect& effect) {
    QStringList lines;
    for (const EffectLine& line : effect) {
        // A line without an occasion still gets its colon, which is why some expectations begin
        // with ": ".
        QString text = line.When + ':';
        // The price stands before the gain, as in "knowledge1 > ore3". Without a price the arrow
        // is left out too.
        if (!line.Price.isEmpty()) text += Spelled(line.Price) + " >";
        text += Spelled(line.Gain);
        if (!line.Per.isEmpty()) text += " /" + Spelled(line.Per);
        lines.push_back(text);
    }
    return lines.join("; ");
}

TEST(EffectTest, ThingsSpellWhatTheyDo) {
    // The last case asks for a tile number that doesn't exist. It must give an effect without
    // lines, which is spelled as an empty text, rather than fail.
    const std::pair<Effect, const char*> cases[] = {
        {Effects::techTile(false, +SpecificStandardTechTile::PowerLevelTo4), ": planetary-institute4"},
        {Effects::techTile(false, +SpecificStandardTechTile::IncomeOrePower), "income: ore power-gain"},
        {Effects::techTile(false, +SpecificStandardTechTile::Act1k3o), "special-action: knowledge1 > ore3"},
        {Effects::techTile(false, +SpecificStandardTechTile::Score3WhenVessaMine), "trigger: points3 / planet-vessa"},
        {Effects::techTile(true, +SpecificAdvancedTechTile::PassScore1PerPlanetType), "pass: points / planet-type"},
        {Effects::techTile(true, +SpecificAdvancedTechTile::Score5PerAcademyPlanetaryInstitute),
         "instant: points5 / planetary-institute academy"},
        {Effects::techTile(true, +SpecificAdvancedTechTile::Action10PowerToDestroyPlanet),
         "special-action: power10 > destroy"},
        {Effects::booster(+SpecificRoundBooster::Income2Power_TempRange3),
         "income: power-gain2; special-action: range+3"},
        {Effects::booster(+SpecificRoundBooster::Income2QIC4PowerNegativeOre), "income: qic2 power-gain ore−1"},
        {Effects::roundScoring(+SpecificRoundScoring::AdvanceResearchNegative5), ": points−5 / research"},
        {Effects::research(+ResearchArea::Navigation, 5), ": range4 planet-lost"},
        {Effects::research(+ResearchArea::VessaProject, 5), ": points4; : points / planet-vessa"},
        {Effects::research(+ResearchArea::Economy, 2), ": ore credits2 power-gain2"},
        {Effects::techTile(true, 99), ""},
    };
    for (const auto& [effect, text] : cases) EXPECT_EQ(Spelled(effect), text);
}

TEST(WordsTest, TextsHaveTheNumbersOfTheRules) {
    const Game game = ReadyToStart(SettingsFor(2));
    EXPECT_EQ(Words::TechTile(game, false, +SpecificStandardTechTile::Score3WhenVessaMine),
              "3 points for each mine on a Vessa planet");
    // Some scenarios have stronger tiles.
    const int powerTile = +SpecificStandardTechTile::PowerLevelTo4;
    // The game is const, but the tile is reached through a pointer and can be changed in place.
    // The text has to follow the tile of this game: its level goes from 4 to 5, and a sentence
    // made from the tile's number alone would still say 4.
    As<ChangeInstituteAcademyPowerLevelAction>(game.AllStandardTechTiles[powerTile]->ActionWhenTaken).NewLevel = 5;
    EXPECT_TRUE(Words::TechTile(game, false, powerTile).contains('5'));
    EXPECT_EQ(Words::AboutBooster(+SpecificRoundBooster::Income2QIC4PowerNegativeOre),
              "At the start of the round you gain 2 QIC, charge 1 power and lose 1 ore.");
    EXPECT_EQ(Words::AboutResearchLevel(+ResearchArea::Navigation, 4), "Your range is 3.");
    // With the last argument set, level 5 is told by its range alone, although its signs in the
    // test above also have planet-lost.
    EXPECT_EQ(Words::AboutResearchLevel(+ResearchArea::Navigation, 5, true), "Your range is 4.");
    // A number is tied to its sign by a non-breaking space. The one ordinary space lies between
    // the two amounts, so a line can break there but not between a sign and its number.
    EXPECT_EQ(SignsInText(AmountsOf({{Resource::PowerAmount, 4}, {Resource::Ore, 1}})),
              "<power>&nbsp;4&nbsp; <ore>&nbsp;1");
    // Signs become words while real markup such as the bold tag stays as it is.
    EXPECT_EQ(WordsForSigns("<b>2 <ore></b>"), "<b>2 ore</b>");
}

TEST(WordsTest, EverythingHasAText) {
    // The texts are collected first and checked together at the end, so a new kind of element
    // needs just another loop that adds to this list.
    QStringList texts;
    const Game game = ReadyToStart(SettingsFor(2));
    for (int id = 0; id < +SpecificStandardTechTile::COUNT_WITH_CHALLENGES; id++)
        texts << Words::TechTile(game, false, id) << Words::AboutTechTile(game, false, id);
    for (int id = 0; id < +SpecificAdvancedTechTile::COUNT_WITH_CHALLENGES; id++)
        texts << Words::TechTile(game, true, id) << Words::AboutTechTile(game, true, id);
    for (int id = 0; id < +SpecificRoundBooster::COUNT_WITH_CHALLENGES; id++)
        texts << Words::Booster(id) << Words::AboutBooster(id);
    for (int id = 0; id < +SpecificFederation::COUNT_WITH_CHALLENGES; id++)
        texts << Words::FederationToken(id) << Words::AboutFederationToken(id);
    for (int id = 0; id < +SpecificRoundScoring::COUNT_WITH_CHALLENGES; id++)
        texts << Words::AboutRoundScoring(id, Effects::roundScoring(id));
    for (int id = 0; id < +SpecificEndScoring::COUNT_WITH_CHALLENGES; id++)
        texts << Words::FinalScoring(id) << Words::AboutFinalScoring(id);
    for (int track = 0; track < +ResearchArea::COUNT; track++) {
        texts << Words::ResearchTrack(track);
        // Levels are asked for from 1; the start of a track, level 0, isn't part of the sweep.
        for (int level = 1; level <= 5; level++) texts << Words::AboutResearchLevel(track, level);
    }
    for (const QString& text : texts) {
        EXPECT_FALSE(text.isEmpty());
        // A percent sign in a finished text would be a placeholder such as %1 that no argument has
        // filled.
        EXPECT_FALSE(text.contains('%')) << text.toStdString();
    }
}

TEST_F(ScreenTest, WhatHasBeenUsedCanStillBeAskedFor) {
    const QQuickItem& tile = Show("Ulvar.Elements", "TechTile", {{"tile", 8}, {"usedBy", 1}, {"highlight", 2}});
    // A child without this property gives an invalid variant, which counts as false, so children
    // of other types need no special care.
    const auto isRing = [](const QQuickItem* part) { return part->property("ringed").toBool(); };
    EXPECT_TRUE(std::ranges::any_of(tile.childItems(), isRing));
}

TEST_F(ScreenTest, WhatIsTurnedOverStaysSharp) {
    // The plate starts with its grey side and ends with it, so the two pictures can be compared
    // pixel by pixel.
    QQuickItem& token = Show("Ulvar.Elements", "Plate", {{"width", 77}, {"height", 86}, {"edge", "grey"}});
    QQuickScale turn;
    turn.appendToItem(&token);
    const QImage greySide = SavePicture("token");
    for (const char* side : {"green", "grey"}) {
        turn.setXScale(0.01);
        token.setProperty("edge", side);
        // The new side is drawn while the plate is 77 × 0.01 = 0.77 pixels wide. If anything drawn
        // at that width were kept and stretched afterwards, the last picture would differ from the
        // first.
        Picture();
        turn.setXScale(1);
    }
    EXPECT_EQ(SavePicture("token-turned"), greySide);
}

TEST(AvatarTest, EverybodyHasAPortraitAndAFrame) {
    const QString portrait = "avatars/ulvar_std";
    // What the player already has is kept in front, and a missing portrait or frame is appended.
    // The number chooses the frame: 5 gives bronze and 6 gives silver. With a frame of one's own
    // the 17 has no effect.
    EXPECT_EQ(AvatarKeys::completed({}, 5), QStringList({portrait, "frames/bronze"}));
    EXPECT_EQ(AvatarKeys::completed({"frames/own"}, 17), QStringList({"frames/own", portrait}));
    EXPECT_EQ(AvatarKeys::completed({"avatar9"}, 6), QStringList({"avatar9", "frames/silver"}));
    EXPECT_EQ(AvatarKeys::TierOf(40), "gold");
    EXPECT_EQ(AvatarKeys::sign(portrait), "person");
    EXPECT_EQ(AvatarKeys::sign("avatars/ulvar_unheard"), "");

    // Scenarios give portraits; another game's portraits have the same numbers.
    EXPECT_EQ(AvatarKeys::sign("avatars/ulvar_28"), "rotate-right");
    EXPECT_EQ(AvatarKeys::sign("avatars/ulvar_41"), "planet-type");
    EXPECT_EQ(AvatarKeys::sign("avatars/ulvar_42"), "");
    EXPECT_EQ(AvatarKeys::sign("avatars/other_28"), "");

    // The same numbers are guests' in games on this device, and pictures of the platform everywhere else.
    const std::optional<std::vector<std::string>> third{{"avatars/ulvar_3"}};
    // The key as it stands has no sign. Once OfLocalPlayer has converted it, the same portrait is
    // known as a guest's.
    EXPECT_EQ(AvatarKeys::sign("avatars/ulvar_3"), "");
    EXPECT_EQ(AvatarKeys::sign(AvatarKeys::OfLocalPlayer(third).front()), "guest");
}

// Adds a check for whole gallery pages to the screen tests. It relies on how a page is nested, so
// a change to the layout of the gallery has to be followed here.
class ElementsTest : public ScreenTest {
protected:
    /// Shows a page of the gallery. Each piece in the window must have drawn something on the page's even floor.
    void ExpectAllDrawn(const char* page) {
        // Pieces that don't fit into the window are skipped below, so a large window lets more of
        // them be checked.
        scene.Window().resize(1920, 1080);
        const QQuickItem& shown = Show("Ulvar.Pieces", page);
        loop.RunFor(0.5);
        const QImage picture = SavePicture(page);
        int pieces = 0;
        // The sections are the children of the first item inside the page's content item. In each
        // section the second child holds the pieces.
        for (const QQuickItem* section :
             shown.property("contentItem").value<QQuickItem*>()->childItems().at(0)->childItems()) {
            const QString title = section->property("title").toString();
            for (const QQuickItem* piece : section->childItems().at(1)->childItems()) {
                // A sample has its caption first.
                if (piece->property("caption").isValid()) piece = piece->childItems().back();
                const QRect room = piece->mapRectToScene(piece->boundingRect()).toRect();
                // A repeater is an item among its siblings but draws nothing itself. A piece that
                // is partly outside the picture is passed over too, since its part of the picture
                // couldn't be copied whole.
                if (piece->inherits("QQuickRepeater") || !picture.rect().contains(room)) continue;
                pieces++;
                // The bare floor has a single colour, so a second one proves that something was
                // drawn over it.
                EXPECT_GT(ColorsIn(picture.copy(room)), 1)
                    << title.toStdString() << ": " << piece->metaObject()->className();
            }
        }
        // Without this the test would pass on a page whose pieces were all skipped.
        EXPECT_GT(pieces, 5);
    }

private:
    static qsizetype ColorsIn(const QImage& picture) {
        // The set keeps each colour once, so its size is the number of different colours.
        QSet<QRgb> colors;
        for (int y = 0; y < picture.height(); y++) {
            for (int x = 0; x < picture.width(); x++) colors.insert(picture.pixel(x, y));
        }
        return colors.size();
    }
};

TEST_F(ElementsTest, TheGamesPiecesCanBeSeen) { ExpectAllDrawn("GamePieces"); }

TEST_F(ElementsTest, PeopleCanBeSeen) { ExpectAllDrawn("People"); }

}  // namespace
}  // namespace ulvar
