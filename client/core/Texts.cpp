#include "client/core/Texts.h"

#include "client/core/BuiltInFile.h"
#include "client/core/Db.h"
#include "client/core/ParameterHolder.h"

#include <QDir>
#include <QHash>
#include <QRegularExpression>

namespace ulvar {

namespace {

const QString Folder = QStringLiteral(":/texts");
const QString English = QStringLiteral("English");

using Table = QHash<QString, QString>;

QString Filled(QString text) {
    static const QString day = ParameterHolder::BuildDay();
    return text.replace("\\n", "\n")
        .replace("{build_version}", ParameterHolder::Version())
        .replace("{build_time}", day);
}

void ReadCategory(const QString& category, const QStringList& lines, Table& table) {
    for (const QString& line : lines) {
        const qsizetype equals = line.indexOf(" = ");
        if (line.startsWith('#') || equals < 0) continue;
        table[category + '/' + line.left(equals).trimmed()] = Filled(line.mid(equals + 3).trimmed());
    }
}

Table ReadLanguage(const QString& language) {
    Table table;
    for (const QFileInfo& file : QDir(Folder + '/' + language).entryInfoList({"*.txt"})) {
        ReadCategory(file.completeBaseName(), ReadBuiltInLines(file.filePath()), table);
    }
    return table;
}

struct Tables {
    Table english = ReadLanguage(English);
    Table current = english;
};

Tables& Loaded() {
    static Tables tables;
    return tables;
}

}  // namespace

QString Translate(const QString& term) {
    const Tables& tables = Loaded();
    if (const auto text = tables.current.find(term); text != tables.current.end()) return *text;
    if (const auto text = tables.english.find(term); text != tables.english.end()) return *text;
    Db::LogWarning("No text for " + term);
    return {};
}

QString TranslateCounted(const QString& term, int number) {
    return Translate(number == 1 ? term + "One" : term).arg(number);
}

bool HasText(const QString& term) { return Loaded().current.contains(term) || Loaded().english.contains(term); }

QStringList TermsOf(const QString& category) {
    QStringList terms = Loaded().english.keys().filter(QRegularExpression('^' + category + '/'));
    terms.sort();
    return terms;
}

QString ColorTag(const QColor& color) { return "<font color=\"" + color.name(QColor::HexArgb) + "\">"; }

SpokenLanguage& SpokenLanguage::Instance() {
    static SpokenLanguage language;
    return language;
}

QStringList SpokenLanguage::All() {
    QStringList languages = QDir(Folder).entryList(QDir::Dirs);
    languages.removeAll(English);
    languages.prepend(English);
    return languages;
}

void SpokenLanguage::Change(const QString& name) {
    if (!All().contains(name)) return Db::LogWarning("No texts in " + name);
    name_ = name;
    Loaded().current = ReadLanguage(name);
    Q_EMIT changed();
}

}  // namespace ulvar
