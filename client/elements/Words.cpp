/*
 * Turns the numbers by which the rules know tiles, boosters, tokens, scorings and research levels
 * into translated texts. The enumeration's own name for a piece, set between a prefix and a
 * suffix, is the key of its text. Where a text has places for numbers, TextWithNumbers fills them
 * from the effect that the rules give. The functions for signs work on the same effect parts, and
 * render them either as tags or as words.
 */
#include "client/elements/Words.h"

#include "client/core/Texts.h"
#include "client/elements/Effect.h"

#include <QRegularExpression>

namespace ulvar {

namespace {

// The cast checks nothing, so `id` has to be a value of the enumeration. The text files depend on
// the names in the rules: renaming an enumerator changes the key that is looked up.
template <class Enumeration>
QString Named(const QString& before, int id, const QString& after = {}) {
    return before + QString::fromStdString(NameOf(static_cast<Enumeration>(id))) + after;
}

// The same id stands for different tiles in the two enumerations, so it means nothing without
// `advanced`.
QString TechTileTerm(bool advanced, int id, const QString& after) {
    return advanced ? Named<SpecificAdvancedTechTile>("TechTiles/Advanced", id, after)
                    : Named<SpecificStandardTechTile>("TechTiles/Standard", id, after);
}

// Matches lower-case words joined by single hyphens. Closing tags and tags with attributes don't
// match, but plain mark-up such as a bold tag does, so the caller still has to check the word.
const QRegularExpression& SignTag() {
    static const QRegularExpression tag("<([a-z]+(?:-[a-z]+)*)>");
    return tag;
}

}  // namespace

QString TextWithNumbers(const QString& term, const QList<EffectLine>& effect, const Player* reader) {
    QString text = Translate(term);
    // Counts on through all lines, each with its price before its gain. A line with one price and
    // two gains takes %1, %2 and %3, and the next line starts at %4.
    int place = 1;
    const auto fill = [&](const QList<EffectPart>& parts) {
        for (const EffectPart& part : parts) {
            static const QRegularExpression notDigit("[^0-9]");
            const QString number = part.Number.isEmpty() ? QStringLiteral("1") : part.Number;
            // A loss of "−3" is written as 3, so the sentence itself must say that it is a loss.
            // The place moves on even if the text doesn't use it.
            text.replace('%' + QString::number(place++), QString(number).remove(notDigit));
        }
    };
    for (const EffectLine& line : effect) {
        fill(line.Price);
        fill(line.Gain);
    }
    const auto givesQic = [](const EffectLine& line) {
        return std::ranges::any_of(line.Gain, [](const EffectPart& part) { return part.Sign == "qic"; });
    };
    // Looks only at gains: an effect that merely costs a QIC needs no extra sentence.
    if (reader && reader->UnableToGainQIC && std::ranges::any_of(effect, givesQic))
        return TranslateJoined("Generic/Sentences", {text, Translate("Factions/VevuvuOreForQIC")});
    return text;
}

QString SignsInText(const QList<EffectPart>& parts) {
    QStringList words;
    for (const EffectPart& part : parts) {
        words.push_back('<' + part.Sign + '>' + (part.Number.isEmpty() ? "" : "&nbsp;" + part.Number));
    }
    // The number is tied to its sign by a space that can't break. The ordinary space here lets a
    // long row wrap between two parts.
    return words.join("&nbsp; ");
}

QString AmountsInWords(const QList<EffectPart>& parts) {
    QStringList words;
    for (const EffectPart& part : parts) {
        const int amount = QString(part.Number).remove(u'−').toInt();  // The sentence says that it is a loss.
        words.push_back(TranslateCounted("Amounts/" + part.Sign, amount));
    }
    return TranslateJoined("Generic/List", words);
}

QString WordsForSigns(const QString& text) {
    QString words;
    // The end of the last tag that was replaced. An unknown tag leaves it where it is, so that tag
    // is copied unchanged along with the text around it, either before the next known sign or at
    // the end.
    qsizetype end = 0;
    for (const QRegularExpressionMatch& tag : SignTag().globalMatch(text)) {
        const QString term = "HistoryIconTexts/" + tag.captured(1);
        if (!HasText(term)) continue;  // Other tags are mark-up.
        words += text.mid(end, tag.capturedStart() - end) + Translate(term);
        end = tag.capturedEnd();
    }
    return words + text.mid(end);
}

// Names are filled without a reader, so the sentence about ore instead of QIC can follow only a
// description.
QString Words::TechTile(const Game& game, bool advanced, int id) {
    return TextWithNumbers(TechTileTerm(advanced, id, "Name"), EffectOfTechTile(game, advanced, id));
}
QString Words::AboutTechTile(const Game& game, bool advanced, int id, const Player* reader) {
    return TextWithNumbers(TechTileTerm(advanced, id, "Description"), EffectOfTechTile(game, advanced, id), reader);
}
QString Words::Booster(int id) {
    return TextWithNumbers(Named<SpecificRoundBooster>("RoundBoosters/", id, "Name"), Effects::booster(id));
}
QString Words::AboutBooster(int id, const Player* reader) {
    return TextWithNumbers(Named<SpecificRoundBooster>("RoundBoosters/", id, "Description"), Effects::booster(id),
                           reader);
}
QString Words::FederationToken(int id) {
    return TextWithNumbers(Named<SpecificFederation>("FederationTokens/", id, "Name"), Effects::federationToken(id));
}
QString Words::AboutFederationToken(int id, const Player* reader) {
    return TextWithNumbers(Named<SpecificFederation>("FederationTokens/", id, "Description"),
                           Effects::federationToken(id), reader);
}
QString Words::AboutRoundScoring(int id, const QList<EffectLine>& effect) {
    // value(0) gives an empty line when the effect has none, where at(0) would fail. Only the
    // first line's gain is told.
    return Translate(Named<SpecificRoundScoring>("Scoring/Round", id, "Description"))
        .arg(AmountsInWords(effect.value(0).Gain));
}
QString Words::FinalScoring(int id) { return Translate(Named<SpecificEndScoring>("Scoring/Final", id)); }
QString Words::AboutFinalScoring(int id) {
    return Translate(Named<SpecificEndScoring>("Scoring/Final", id, "Description"));
}
QString Words::ResearchTrack(int track) { return Translate(Named<ResearchArea>("Research/", track)); }

QString Words::AboutResearchLevel(int track, int level, bool topTaken, const Player* reader) {
    const Effect effect = Effects::research(track, level, topTaken);
    if (effect.isEmpty()) return {};
    // The most special text wins. For level 5 with the gift taken, the key ending in "Level5Taken"
    // is tried first, then "Level5", and at last "Level", which serves all levels of the track
    // without a text of their own.
    const QString onEachLevel = Named<ResearchArea>("Research/", track, "Level");
    const QString onThisLevel = onEachLevel + QString::number(level);
    const QString withoutGift = onThisLevel + "Taken";
    if (topTaken && HasText(withoutGift)) return TextWithNumbers(withoutGift, effect);
    return TextWithNumbers(HasText(onThisLevel) ? onThisLevel : onEachLevel, effect, reader);
}

}  // namespace ulvar
