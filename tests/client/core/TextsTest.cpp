/*
 * Checks the built-in texts of all languages against the English ones, the choice of plural forms
 * and the typefaces. The tables are read straight from the resources into a map from term to text,
 * and the placeholders and mark-up of each form are then compared with those in English. The first
 * language in the list has to be English for this.
 */
#include "client/core/BuiltInFile.h"
#include "client/core/Languages.h"
#include "client/core/Texts.h"

#include <gtest/gtest.h>
#include <QDir>
#include <QFont>
#include <QMap>
#include <QRawFont>
#include <QRegularExpression>
#include <QSet>
#include <QTextLayout>

namespace ulvar {
namespace {

/// The places for arguments, the mark-up and the new lines in one form of a text.
QSet<QString> FixedParts(const QString& form) {
    // Finds %1, tags such as <b>, a backslash with an n as two characters, and names in braces.
    // They go into a set, so a translation may change their order or repeat them.
    static const QRegularExpression part(R"(%\d|<[^>]+>|\\n|\{\w+\})");
    QSet<QString> parts;
    for (const QRegularExpressionMatch& match : part.globalMatch(form)) parts.insert(match.captured());
    return parts;
}

QMap<QString, QString> TextsIn(const Language& language) {
    QMap<QString, QString> texts;
    for (const QFileInfo& file : QDir(":/texts/" + language.Name).entryInfoList({"*.txt"})) {
        for (const QString& line : ReadBuiltInLines(file.filePath())) {
            if (line.startsWith('#')) continue;
            const QString term = file.completeBaseName() + '/' + line.section(" = ", 0, 0);
            EXPECT_FALSE(texts.contains(term)) << language.Name.toStdString() << ": " << term.toStdString();
            // Everything behind the first separator belongs to the text, even if it holds another
            // " = ".
            texts[term] = line.section(" = ", 1);
        }
    }
    return texts;
}

TEST(Languages, SayWhatEnglishSays) {
    const QMap<QString, QString> english = TextsIn(Languages().front());
    for (const Language& language : Languages()) {
        const QMap<QString, QString> texts = TextsIn(language);
        for (auto text = texts.begin(); text != texts.end(); ++text) {
            // A term that English lacks gives an empty original, so it fails as soon as one of its
            // forms has a fixed part.
            const QString original = english.value(text.key());
            // The forms for different numbers are parted by " | ", and each one has to carry all
            // the fixed parts by itself.
            for (const QString& form : text->split(" | ")) {
                EXPECT_EQ(FixedParts(form), FixedParts(original))
                    << language.Name.toStdString() << ": " << text.key().toStdString() << " = " << form.toStdString();
            }
        }
    }
}

TEST(Languages, HaveAFormForEachNumber) {
    const std::pair<const char*, std::vector<int>> firstForms[]{
        {"English", {1}}, {"French", {0, 1}}, {"Russian", {1, 21, 101}}, {"Korean", {0, 1, 2, 5, 11, 12, 21, 22, 101}}};
    // The lists name the numbers that take the first form; the others tried must not. Korean lists
    // all nine, as it has a single form.
    for (const auto& [name, numbers] : firstForms) {
        const auto language = std::ranges::find(Languages(), QString(name), &Language::Name);
        for (const int number : {0, 1, 2, 5, 11, 12, 21, 22, 101}) {
            EXPECT_EQ(language->FormFor(number) == 0, std::ranges::count(numbers, number) == 1) << name << number;
        }
    }
    const Language& russian = *std::ranges::find(Languages(), QString("Russian"), &Language::Name);
    // Russian goes by the last digit, so 22 is like 2. The numbers from 11 to 14 are the
    // exception, also within 111, and take the third form.
    for (const int few : {2, 3, 4, 22}) EXPECT_EQ(russian.FormFor(few), 1) << few;
    for (const int many : {0, 5, 11, 12, 14, 111}) EXPECT_EQ(russian.FormFor(many), 2) << many;
}

/// Otherwise the thread that draws may take another typeface than the one that measures, and draw other letters.
TEST(Languages, KeepTheirTypefacesAfterAnotherLanguage) {
    for (const Language& language : Languages()) {
        if (language.OtherLetters.isEmpty()) continue;
        QTextLayout text("回", QFont(language.Typeface()));
        text.beginLayout();
        // The glyph runs exist only once a line has been laid out.
        text.createLine();
        text.endLayout();
        EXPECT_EQ(text.glyphRuns().front().rawFont().familyName().toStdString(),
                  language.OtherLetters.front().toStdString())
            << language.Name.toStdString();
    }
}

}  // namespace
}  // namespace ulvar
