#include "client/elements/Effect.h"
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

class ElementsTest : public ScreenTest {};

TEST_F(ElementsTest, TheGamesPiecesCanBeSeen) {
    scene.Window().resize(1920, 1080);
    Show("Ulvar.Pieces", "GamePieces");
    loop.RunFor(0.5);
    SavePicture("elements");
}

}  // namespace
}  // namespace ulvar
