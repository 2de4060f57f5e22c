#pragma once

#include <QColor>
#include <QObject>
#include <QString>
#include <QStringList>

namespace ulvar {

/// What people read for a term, in their language: Translate("CallToAction/EndTurn").
///
/// The texts lie in tables, assets/texts/LANGUAGE/CATEGORY.txt, with a line for each term of the category:
///
///     # what the game waits for
///     EndTurn = End your turn
///     GainTerranResource = Exchange %1 power      with a place for an argument: Translate(...).arg(power)
///
/// "\n" starts a new line. {build_version} and {build_time} stand for themselves. Texts say "choose" and "press", which
/// is true for a mouse, a finger and keys. They may carry mark-up; what other people have written never does, so it is
/// escaped before it becomes an argument of one.
///
/// A term that no table has gives an empty text, and a warning in the log.
QString Translate(const QString& term);
/// The text for a number: "%1 buildings", or with "One" behind the term, "%1 building".
QString TranslateCounted(const QString& term, int number);
bool HasText(const QString& term);
/// All terms of a category, in alphabetical order.
QStringList TermsOf(const QString& category);

/// Puts a part of a text into a colour; `</font>` ends it.
QString ColorTag(const QColor& color);

/// Which language is spoken. QML reads the texts through `Texts.of("Generic/Ok")`, which follows a change.
class SpokenLanguage : public QObject {
    Q_OBJECT
    Q_PROPERTY(QString name READ Name NOTIFY changed)

public:
    static SpokenLanguage& Instance();

    /// The folders of assets/texts. English comes first, and steps in where another language lacks a term.
    static QStringList All();
    QString Name() const { return name_; }
    void Change(const QString& name);

    Q_INVOKABLE QString translate(const QString& term) const { return Translate(term); }
    Q_INVOKABLE QString colorTag(const QColor& color) const { return ColorTag(color); }

Q_SIGNALS:
    void changed();

private:
    QString name_ = QStringLiteral("English");
};

}  // namespace ulvar
