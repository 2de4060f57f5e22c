/*
 * Compares the terms in the client's sources and in the rules' enumerations with the tables of
 * texts, so that a missing text is found here and not on screen. One test reads the source files
 * line by line, one the tables themselves, and others ask the loaded texts through HasText,
 * TermsOf and Translate. The folders are found relative to the test data.
 */
#include "client/core/Texts.h"
#include "rules/board/Federations.h"
#include "tests/support/Places.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QDirIterator>
#include <QRegularExpression>

namespace ulvar {
namespace {

TEST(Terms, EveryTermInTheCodeHasItsText) {
    // "Scoring/Title", also where it is only the beginning of a term.
    static const QRegularExpression literal(R"re("([A-Z]\w+)/([\w ]+)"(?! *\+))re");
    const QString client = QString::fromStdString(TestData("../../client"));
    QDirIterator files(client, {"*.cpp", "*.h", "*.qml"}, QDir::Files, QDirIterator::Subdirectories);
    int found = 0;
    while (files.hasNext()) {
        QFile file(files.next());
        ASSERT_TRUE(file.open(QFile::ReadOnly));
        for (QString line : QString::fromUtf8(file.readAll()).split('\n')) {
            // Terms in comments and the paths of includes look like terms to the expression but
            // need no text.
            if (line.trimmed().startsWith("//") || line.contains("#include")) continue;
            for (auto terms = literal.globalMatch(line); terms.hasNext();) {
                const QRegularExpressionMatch term = terms.next();
                const QStringList known = TermsOf(term.captured(1));
                // Without a table of that name the literal is something else that happens to
                // contain a slash, so it isn't counted either.
                if (known.isEmpty()) continue;
                // The beginning is enough, since code may add the rest at run time:
                // "Scoring/Round" is fine if a term such as Scoring/Round with a name and
                // "Description" behind it exists.
                const bool begins = std::ranges::any_of(
                    known, [&](const QString& text) { return text.section('/', -1).startsWith(term.captured(2)); });
                EXPECT_TRUE(begins) << file.fileName().toStdString() << ": " << term.captured(0).toStdString();
                found++;
            }
        }
    }
    // Were the folder wrong or the expression broken, the loop would find nothing and pass, so a
    // least number is asked for.
    EXPECT_GT(found, 400);
}

// Two people who add the same one to a table don't see each other's; the later text would win.
TEST(Terms, StandOnceInTheirTables) {
    QDirIterator tables(QString::fromStdString(TestData("../../assets/texts")), {"*.txt"}, QDir::Files,
                        QDirIterator::Subdirectories);
    while (tables.hasNext()) {
        QFile table(tables.next());
        ASSERT_TRUE(table.open(QFile::ReadOnly));
        QStringList terms;
        for (const QString& line : QString::fromUtf8(table.readAll()).split('\n'))
            if (!line.startsWith('#') && line.contains(" =")) terms.append(line.section(" =", 0, 0));
        // adjacent_find sees equal terms only when they are neighbours, hence the sorting. It
        // stops at the first pair, so a table with several doubles reports one of them in each
        // run.
        terms.sort();
        const auto twice = std::ranges::adjacent_find(terms);
        if (twice != terms.end()) ADD_FAILURE() << table.fileName().toStdString() << ": " << twice->toStdString();
    }
}

TEST(Terms, SpeakToPeopleWithAndWithoutAMouse) {
    static const QRegularExpression click(R"(\b(click|tap)\b)", QRegularExpression::CaseInsensitiveOption);
    QStringList terms;
    for (const QFileInfo& table : QDir(":/texts/English").entryInfoList()) {
        for (const QString& term : TermsOf(table.completeBaseName())) {
            if (Translate(term).contains(click)) terms << term;
        }
    }
    // These two may name the way of pointing, as there is one for each. Another text with "click"
    // or "tap" as a whole word, in capitals or not, makes the lists differ.
    EXPECT_EQ(terms, (QStringList{"Tutorial/ClickToContinue", "Tutorial/TapToContinue"}));
}

/// Terms that are named after the rules' own words, with what stands behind the name.
template <typename Enumeration>
void ExpectTexts(const char* before, const QStringList& after, int count, int first = 0) {
    // Goes through the values first to count - 1 and puts together before, the value's name and
    // one ending at a time. The enumeration therefore has to run without gaps, and a new value
    // asks for its texts by itself.
    for (int i = first; i < count; i++) {
        const QString name = QString::fromStdString(std::string(NameOf(static_cast<Enumeration>(i))));
        for (const QString& end : after)
            EXPECT_TRUE(HasText(before + name + end)) << (before + name + end).toStdString();
    }
}

TEST(Terms, EverythingInTheRulesHasItsText) {
    const QStringList itself{""};
    const QStringList described{"Name", "Description"};
    ExpectTexts<Faction>("Factions/", {"", "AbilityDescription", "PlanetaryInstituteDescription"}, +Faction::COUNT);
    ExpectTexts<ResearchArea>("Research/", itself, +ResearchArea::COUNT);
    ExpectTexts<SpecificStandardTechTile>("TechTiles/Standard", described,
                                          +SpecificStandardTechTile::COUNT_WITH_CHALLENGES);
    ExpectTexts<SpecificAdvancedTechTile>("TechTiles/Advanced", described,
                                          +SpecificAdvancedTechTile::COUNT_WITH_CHALLENGES);
    ExpectTexts<SpecificRoundBooster>("RoundBoosters/", described, +SpecificRoundBooster::COUNT_WITH_CHALLENGES);
    ExpectTexts<SpecificFederation>("FederationTokens/", described, +SpecificFederation::COUNT_WITH_CHALLENGES);
    ExpectTexts<SpecificRoundScoring>("Scoring/Round", {"Description"}, +SpecificRoundScoring::COUNT_WITH_CHALLENGES);
    ExpectTexts<SpecificEndScoring>("Scoring/Final", {"", "Description"}, +SpecificEndScoring::COUNT_WITH_CHALLENGES);
    ExpectTexts<InGameHelpType>("Help/", {"", "Title"}, +InGameHelpType::COUNT);
    ExpectTexts<WarningType>("Warnings/", {"", "Title"}, +WarningType::COUNT);
    using MapController::FederationErrorCode;
    // There is no count to use here, so the last value plus one takes its place and UnknownError
    // is still included. Starting at 1 leaves out the value 0.
    ExpectTexts<FederationErrorCode>("Federations/", itself, +FederationErrorCode::UnknownError + 1, 1);
}

}  // namespace
}  // namespace ulvar
