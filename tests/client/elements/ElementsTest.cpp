#include "client/elements/AvatarKeys.h"
#include "client/elements/Effect.h"
#include "client/elements/Words.h"
#include "tests/client/support/ScreenTest.h"

namespace ulvar {
namespace {

QString Spelled(const QList<EffectPart>& parts) {
    QString text;
    for (const EffectPart& part : parts) text += ' ' + part.Sign + part.Number;
    return text;
}

/// "pass: points3 / federation-token"
QString Spelled(const Effect& effect) {
    QStringList lines;
    for (const EffectLine& line : effect) {
        QString text = line.When + ':';
        if (!line.Price.isEmpty()) text += Spelled(line.Price) + " >";
        text += Spelled(line.Gain);
        if (!line.Per.isEmpty()) text += " /" + Spelled(line.Per);
        lines.push_back(text);
    }
    return lines.join("; ");
}

TEST(EffectTest, ThingsSpellWhatTheyDo) {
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
    EXPECT_EQ(Words::techTile(false, +SpecificStandardTechTile::Score3WhenVessaMine),
              "3 points for each mine on a Vessa planet");
    EXPECT_EQ(Words::aboutBooster(+SpecificRoundBooster::Income2QIC4PowerNegativeOre),
              "At the start of the round you gain 2 QIC, charge 1 power and lose 1 ore.");
    EXPECT_EQ(Words::aboutResearchLevel(+ResearchArea::Navigation, 4), "Your range is 3.");
    EXPECT_EQ(Words::aboutResearchLevel(+ResearchArea::Navigation, 5, true), "Your range is 4.");
    EXPECT_EQ(SignsInText(AmountsOf({{Resource::PowerAmount, 4}, {Resource::Ore, 1}})),
              "<power>&nbsp;4&nbsp; <ore>&nbsp;1");
    EXPECT_EQ(WordsForSigns("<b>2 <ore></b>"), "<b>2 ore</b>");
}

TEST(WordsTest, EverythingHasAText) {
    QStringList texts;
    for (int id = 0; id < +SpecificStandardTechTile::COUNT_WITH_CHALLENGES; id++)
        texts << Words::techTile(false, id) << Words::aboutTechTile(false, id);
    for (int id = 0; id < +SpecificAdvancedTechTile::COUNT_WITH_CHALLENGES; id++)
        texts << Words::techTile(true, id) << Words::aboutTechTile(true, id);
    for (int id = 0; id < +SpecificRoundBooster::COUNT_WITH_CHALLENGES; id++)
        texts << Words::booster(id) << Words::aboutBooster(id);
    for (int id = 0; id < +SpecificFederation::COUNT_WITH_CHALLENGES; id++)
        texts << Words::federationToken(id) << Words::aboutFederationToken(id);
    for (int id = 0; id < +SpecificRoundScoring::COUNT_WITH_CHALLENGES; id++)
        texts << Words::AboutRoundScoring(id, Effects::roundScoring(id));
    for (int id = 0; id < +SpecificEndScoring::COUNT_WITH_CHALLENGES; id++)
        texts << Words::finalScoring(id) << Words::aboutFinalScoring(id);
    for (int track = 0; track < +ResearchArea::COUNT; track++) {
        texts << Words::researchTrack(track);
        for (int level = 1; level <= 5; level++) texts << Words::aboutResearchLevel(track, level);
    }
    for (const QString& text : texts) {
        EXPECT_FALSE(text.isEmpty());
        EXPECT_FALSE(text.contains('%')) << text.toStdString();
    }
}

TEST(AvatarTest, EverybodyHasAPortraitAndAFrame) {
    const QString portrait = "avatars/ulvar_std";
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
    EXPECT_EQ(AvatarKeys::sign("avatars/ulvar_3"), "");
    EXPECT_EQ(AvatarKeys::sign(AvatarKeys::OfLocalPlayer(third).front()), "guest");
}

class ElementsTest : public ScreenTest {};

TEST_F(ElementsTest, TheGamesPiecesCanBeSeen) {
    scene.Window().resize(1920, 1080);
    Show("Ulvar.Pieces", "GamePieces");
    loop.RunFor(0.5);
    SavePicture("elements");
}

TEST_F(ElementsTest, PeopleCanBeSeen) {
    Show("Ulvar.Pieces", "People");
    loop.RunFor(0.5);
    SavePicture("people");
}

}  // namespace
}  // namespace ulvar
