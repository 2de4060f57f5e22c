/*
 * Loads the built-in text files into hash tables keyed "Category/Term" and answers look-ups from
 * them. English is loaded at first use and stays; at most one other language lies beside it and is
 * asked first. Each look-up picks the language per term, and plural forms and dates follow that
 * same choice. A change of language swaps the second table before it sends its signal.
 */
#include "client/core/Texts.h"

#include "client/core/BuiltInFile.h"
#include "client/core/Db.h"
#include "client/core/Languages.h"
#include "client/core/ParameterHolder.h"

#include <QDir>
#include <QHash>
#include <QRegularExpression>
#include <algorithm>
#include <optional>

namespace ulvar {

namespace {

using Table = QHash<QString, QString>;

QString Filled(QString text) {
    static const QString day = ParameterHolder::BuildDay();
    return text.replace("\\n", "\n")
        .replace("{build_version}", ParameterHolder::Version())
        .replace("{build_time}", day);
}

void ReadCategory(const QString& category, const QStringList& lines, Table& table) {
    for (const QString& line : lines) {
        // Only the first " = " separates, so a text may contain another. In CallToAction.txt,
        // "EndTurn = End your turn" becomes the entry "CallToAction/EndTurn". A later line with
        // the same term replaces the earlier one.
        const qsizetype equals = line.indexOf(" = ");
        if (line.startsWith('#') || equals < 0) continue;
        table[category + '/' + line.left(equals).trimmed()] = Filled(line.mid(equals + 3).trimmed());
    }
}

Table ReadLanguage(const Language& language) {
    Table table;
    for (const QFileInfo& file : QDir(":/texts/" + language.Name).entryInfoList({"*.txt"})) {
        ReadCategory(file.completeBaseName(), ReadBuiltInLines(file.filePath()), table);
    }
    return table;
}

// `Spoken` must stay declared before `Texts`, whose initializer reads it. It is a reference into
// the list of languages, which must outlive this object.
struct Speech {
    const Language& Spoken;
    const Table Texts = ReadLanguage(Spoken);
};

const Speech& English() {
    static const Speech english{Languages().front()};
    return english;
}

/// The user's language, unless that is English.
std::optional<Speech>& Foreign() {
    static std::optional<Speech> foreign;
    return foreign;
}

/// The language in which the term is said: the user's, if it has a text for it.
const Speech& SpeechFor(const QString& term) {
    return Foreign() && Foreign()->Texts.contains(term) ? *Foreign() : English();
}

}  // namespace

QString Translate(const QString& term) {
    const Table& texts = SpeechFor(term).Texts;
    if (const auto text = texts.find(term); text != texts.end()) return *text;
    Db::LogWarning("No text for " + term);
    return {};
}

QString TranslateCounted(const QString& term, int number) {
    const QStringList forms = Translate(term).split(" | ");
    const qsizetype form = SpeechFor(term).Spoken.FormFor(number);
    return forms[std::min(form, forms.size() - 1)].arg(number);
}

QString TranslateJoined(const QString& term, const QStringList& texts) {
    QString joined = texts.value(0);
    // With "%1, %2", the texts a, b, c become "a, b" and then "a, b, c". Both places are filled in
    // one call, so a "%2" inside a text isn't taken for a place.
    for (const QString& text : texts.mid(1)) joined = Translate(term).arg(joined, text);
    return joined;
}

QString TranslateTime(const QString& term, const QDateTime& time) {
    return SpeechFor(term).Spoken.Locale().toString(time, Translate(term));
}

bool HasText(const QString& term) { return SpeechFor(term).Texts.contains(term); }

QStringList TermsOf(const QString& category) {
    // The slash keeps out categories whose names merely begin alike.
    QStringList terms = English().Texts.keys().filter(QRegularExpression('^' + category + '/'));
    terms.sort();
    return terms;
}

QString ColorTag(const QColor& color) { return "<font color=\"" + color.name(QColor::HexArgb) + "\">"; }

SpokenLanguage& SpokenLanguage::Instance() {
    static SpokenLanguage language;
    return language;
}

void SpokenLanguage::Change(const QString& name) {
    const auto language = std::ranges::find(Languages(), name, &Language::Name);
    if (language == Languages().end()) return Db::LogWarning("No texts in " + name);
    language_ = &*language;
    // For English the second table stays empty. The comparison of pointers works because both
    // point into the same list.
    Foreign().reset();
    if (language_ != &English().Spoken) Foreign().emplace(*language_);
    Q_EMIT changed();
}

void SpokenLanguage::ChangeToFirst(const QStringList& wanted) {
    for (const QString& code : wanted) {
        // Only the language counts, not the country: "de-AT" finds German. If nothing matches, the
        // language stays as it is.
        const auto language = std::ranges::find(Languages(), QLocale(code).language(), &Language::Code);
        if (language != Languages().end()) return Change(language->Name);
    }
}

}  // namespace ulvar
