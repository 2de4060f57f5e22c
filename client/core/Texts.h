#pragma once

#include <QColor>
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
/// A text with a number in it: "%1 buildings". For the number 1 the term with "One" at its end is used: "%1 building".
QString TranslateCounted(const QString& term, int number);
bool HasText(const QString& term);
/// All terms of a category in alphabetical order.
QStringList TermsOf(const QString& category);

/// The opening tag that colours the text after it, until `</font>`.
QString ColorTag(const QColor& color);

/// The language of all texts. QML reads a text with `Texts.of("Generic/Ok")`, which follows a change of language.
class SpokenLanguage : public QObject {
    Q_OBJECT
    Q_PROPERTY(QString name READ Name NOTIFY changed)

public:
    static SpokenLanguage& Instance();

    /// All languages: the folders of assets/texts. English comes first; it supplies terms that another language lacks.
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
