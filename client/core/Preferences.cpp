/*
 * Keeps named values in memory and writes them to a JSON file. Open ties a store to its file by
 * setting path_; as long as path_ is empty, Save reports success without writing. Set and
 * DeleteKey change values_ at once and raise changed_ only when something really differs, so Save
 * can skip needless writes. Prefs and Secrets are separate objects, each made on first use, and
 * each needs its own Open.
 */
#include "client/core/Preferences.h"

#include "client/core/Db.h"
#include "client/core/WholeFile.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QJsonDocument>
#include <QJsonObject>

namespace ulvar {

PreferenceStore& Prefs() {
    static PreferenceStore store;
    return store;
}

PreferenceStore& Secrets() {
    static PreferenceStore store;
    return store;
}

// A missing key gives an invalid QVariant, whose conversion fails, so the default is returned. The
// flag tells this apart from a stored 0. A text such as "12" is converted and counts as a number.
int PreferenceStore::GetInt(const QString& key, int defaultValue) const {
    bool isNumber = false;
    const int value = values_.value(key).toInt(&isNumber);
    return isNumber ? value : defaultValue;
}

double PreferenceStore::GetFloat(const QString& key, double defaultValue) const {
    bool isNumber = false;
    const double value = values_.value(key).toDouble(&isNumber);
    return isNumber ? value : defaultValue;
}

QString PreferenceStore::GetString(const QString& key, const QString& defaultValue) const {
    return values_.value(key, defaultValue).toString();
}

void PreferenceStore::Set(const QString& key, const QVariant& value) {
    if (values_.value(key) == value) return;
    values_[key] = value;
    changed_ = true;
}

void PreferenceStore::DeleteKey(const QString& key) {
    if (values_.remove(key) > 0) changed_ = true;
}

namespace {

/// Removes half-written files. The program leaves one behind when it is ended while it saves, and it may hold secrets.
void RemoveLeftovers(const QString& path) {
    const QFileInfo draft(DraftOf(path));
    QDir folder = draft.dir();
    for (const QString& leftover : folder.entryList({draft.fileName(), draft.fileName() + ".??????"}, QDir::Files))
        folder.remove(leftover);
}

}  // namespace

bool PreferenceStore::Open(const QString& path) {
    RemoveLeftovers(path);
    // Forgets the earlier file first. If reading fails below, path_ stays empty and no later Save
    // can overwrite the file that couldn't be read.
    path_.clear();
    values_.clear();
    changed_ = false;

    QFile file(path);
    // A missing file counts as an empty object, as on a first start. A file that exists but can't
    // be opened gets the same text, but its error is caught by the next check.
    const QByteArray text = file.exists() && file.open(QFile::ReadOnly) ? file.readAll() : "{}";
    if (file.error() != QFile::NoError) {
        Db::LogError("Cannot read " + path + ": " + file.errorString());
        return false;
    }
    path_ = path;
    const QJsonDocument document = QJsonDocument::fromJson(text);
    if (document.isObject()) {
        values_ = document.object().toVariantMap();
        return true;
    }

    int number = 1;
    // Reads number anew at each call, so the loop stops at the first free name: after
    // ".unreadable1" comes ".unreadable2", and copies kept earlier survive.
    const auto aside = [&] { return path + ".unreadable" + QString::number(number); };
    while (QFile::exists(aside())) number++;
    Db::LogError("Cannot read " + path + "; it is kept as " + aside());
    // path_ keeps the original name, so the next Save with changes starts a new file there.
    file.rename(aside());
    return true;
}

bool PreferenceStore::Save() {
    if (!changed_ || path_.isEmpty()) return true;

    const QByteArray text = QJsonDocument(QJsonObject::fromVariantMap(values_)).toJson();
    changed_ = !ReplaceFile(path_, text, QFile::ReadOwner | QFile::WriteOwner);
    return !changed_;
}

}  // namespace ulvar
