#pragma once

#include <QLocale>
#include <QStringList>
#include <vector>

namespace ulvar {

/// A language that the program speaks. Its texts lie in assets/texts/NAME.
struct Language {
    QString Name;
    /// Decides how dates are written, and for which systems the program begins in this language.
    QLocale::Language Code;
    /// The place of the form that belongs to a number in a text with several forms, such as "%1 mine | %1 mines".
    int (*FormFor)(int number);
    /// The typefaces for letters that Manrope lacks, the best first; empty if it has them all. Languages with different
    /// typefaces have a different number of them: Qt's font cache tells such lists apart by their length alone.
    QStringList OtherLetters = {};

    QLocale Locale() const { return Code; }
    /// The name of the typeface for all texts in this language.
    QString Typeface() const;
};

/// All languages, in the order in which the options list them. The first one has a text for every term.
const std::vector<Language>& Languages();

}  // namespace ulvar
