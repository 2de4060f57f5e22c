#pragma once

#include <QString>
#include <QVariantMap>

namespace ulvar {

/// Named values that outlive the program. A change is seen at once and reaches the disk with the next Save.
class PreferenceStore {
public:
    int GetInt(const QString& key, int defaultValue) const;
    double GetFloat(const QString& key, double defaultValue) const;
    QString GetString(const QString& key, const QString& defaultValue = {}) const;
    void SetInt(const QString& key, int value) { Set(key, value); }
    void SetFloat(const QString& key, double value) { Set(key, value); }
    void SetString(const QString& key, const QString& value) { Set(key, value); }
    bool HasKey(const QString& key) const { return values_.contains(key); }
    void DeleteKey(const QString& key);

    const QVariantMap& Values() const { return values_; }

    /// From now on the values live in this file, which only the user can read. One that cannot be understood is set
    /// aside under another name. Without a file the values are forgotten at the end.
    void Open(const QString& path);
    /// Writes what has changed. False when the disk refuses; the values are kept and tried again next time.
    bool Save();

private:
    void Set(const QString& key, const QVariant& value);

    QString path_;
    QVariantMap values_;
    bool changed_ = false;
};

/// The user's settings, and in a file of their own the sign-in tokens and passwords, which never enter a log or a bug
/// report:
///
///     if (Prefs().GetInt("PlayMusic", 1) == 1) ...
///     Secrets().SetString("Token", token);
PreferenceStore& Prefs();
PreferenceStore& Secrets();

}  // namespace ulvar
