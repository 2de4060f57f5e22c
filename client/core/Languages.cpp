#include "client/core/Languages.h"

#include <QFont>

namespace ulvar {

namespace {

int OneOrMore(int number) { return number == 1 ? 0 : 1; }
int UpToOneOrMore(int number) { return number < 2 ? 0 : 1; }
int Always(int) { return 0; }

/// "1, 21, 31 …", "2 to 4, 22 to 24 …" and all others.
int ByLastDigit(int number) {
    const int digit = number % 10;
    const bool isTeen = number / 10 % 10 == 1;
    if (digit == 1 && !isTeen) return 0;
    return digit >= 2 && digit <= 4 && !isTeen ? 1 : 2;
}

}  // namespace

QString Language::Typeface() const {
    const QString own = QStringLiteral("Manrope");
    if (OtherLetters.isEmpty()) return own;
    // Qt only looks for letters in other typefaces if all of them stand in for one that doesn't exist.
    const QString all = own + " and " + OtherLetters.join(" and ");
    if (QFont::substitutes(all).isEmpty()) QFont::insertSubstitutions(all, QStringList(own) + OtherLetters);
    return all;
}

const std::vector<Language>& Languages() {
    static const std::vector<Language> languages{
        {"English", QLocale::English, OneOrMore},
        {"German", QLocale::German, OneOrMore},
        {"French", QLocale::French, UpToOneOrMore},
        {"Spanish", QLocale::Spanish, OneOrMore},
        {"Russian", QLocale::Russian, ByLastDigit},
        {"Japanese", QLocale::Japanese, Always, {"VL PGothic", "WenQuanYi Micro Hei"}},
        {"Chinese", QLocale::Chinese, Always, {"WenQuanYi Micro Hei"}},
        {"Korean", QLocale::Korean, Always, {"WenQuanYi Micro Hei"}},
    };
    return languages;
}

}  // namespace ulvar
