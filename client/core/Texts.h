#pragma once

#include "client/core/Languages.h"

#include <QColor>
#include <QDateTime>
#include <QObject>
#include <QString>
#include <QStringList>

namespace ulvar {

/// The text for a term in the user's language: Translate("CallToAction/EndTurn").
///
/// The texts lie in tables, assets/texts/LANGUAGE/CATEGORY.txt, with a line for each term of the category:
///
///     # what the game waits for
///     EndTurn = End your turn
///     GainTerranResource = Exchange %1 power      with a place for an argument: Translate(...).arg(power)
///
/// "\n" starts a new line. {build_version} and {build_time} are replaced by the program's version and day. Texts say
/// "choose" and "press", which is true for a mouse, a finger and keys. A text may contain mark-up, so words that a user
/// has written must be escaped before they are put into it as an argument.
///
/// A term that is in no table gives an empty text and a warning in the log.
QString Translate(const QString& term);
/// A text with a number in it. Its line lists the forms that the language has for different numbers, "%1" in each:
///
///     Buildings = %1 building | %1 buildings
QString TranslateCounted(const QString& term, int number);
/// Puts the texts one after another, two at a time, into a text with two places: "Generic/List" or "Generic/Sentences".
QString TranslateJoined(const QString& term, const QStringList& texts);
/// The time as people write it who speak the user's language. The term is one of the category "Dates".
QString TranslateTime(const QString& term, const QDateTime& time);
bool HasText(const QString& term);
/// All terms of a category in alphabetical order.
QStringList TermsOf(const QString& category);

/// The opening tag that colours the text after it, until `</font>`.
QString ColorTag(const QColor& color);

/// The language of all texts. QML reads a text with `Texts.of("Generic/Ok")`, which follows a change of language.
/// English supplies the terms that another language lacks.
class SpokenLanguage : public QObject {
    Q_OBJECT
    Q_PROPERTY(QString name READ Name NOTIFY changed)

public:
    static SpokenLanguage& Instance();

    QString Name() const { return language_->Name; }
    QString Typeface() const { return language_->Typeface(); }
    /// Changes to the language with this name; see Languages.
    void Change(const QString& name);
    /// Changes to the first of these languages, such as "de-AT", that the program speaks.
    void ChangeToFirst(const QStringList& wanted);

    Q_INVOKABLE QString translate(const QString& term) const { return Translate(term); }
    Q_INVOKABLE QString translateCounted(const QString& term, int number) const {
        return TranslateCounted(term, number);
    }
    Q_INVOKABLE QString colorTag(const QColor& color) const { return ColorTag(color); }

Q_SIGNALS:
    void changed();

private:
    const Language* language_ = &Languages().front();
};

}  // namespace ulvar
