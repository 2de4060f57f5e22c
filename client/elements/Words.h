#pragma once

#include "client/elements/EffectLine.h"
#include "rules/model/Game.h"

namespace ulvar {

/// The text of a term in which %1, %2 and so on are replaced by the numbers of an effect, in the order of its signs.
/// For a `reader` who gains something else than the signs say, the text tells that, too.
QString TextWithNumbers(const QString& term, const QList<EffectLine>& effect, const Player* reader = nullptr);

/// The parts as a text with signs: "<ore> 2 <credits> 1". SignText draws it.
QString SignsInText(const QList<EffectPart>& parts);
/// The parts in words, "2 ore, 1 credits", for places that can't show signs.
QString AmountsInWords(const QList<EffectPart>& parts);
QString WordsForSigns(const QString& text);

/// Names and descriptions of the game's pieces, by their numbers in the rules. The numbers within the texts come from
/// the rules, too. `reader` is the player whom a description tells what "you" gain.
namespace Words {

/// The name of a tech tile: what it gives in this game, in a few words.
QString TechTile(const Game& game, bool advanced, int id);
/// The description of a tech tile: what it does in this game, in a whole sentence.
QString AboutTechTile(const Game& game, bool advanced, int id, const Player* reader = nullptr);
QString Booster(int id);
QString AboutBooster(int id, const Player* reader = nullptr);
QString FederationToken(int id);
QString AboutFederationToken(int id, const Player* reader = nullptr);
/// The description of a round's scoring. `effect` is what it gives in this game.
QString AboutRoundScoring(int id, const QList<EffectLine>& effect);
QString FinalScoring(int id);
QString AboutFinalScoring(int id);
QString ResearchTrack(int track);
/// What a player gets for reaching a research level. With `topTaken`, the last level's gift is already gone.
QString AboutResearchLevel(int track, int level, bool topTaken = false, const Player* reader = nullptr);

}  // namespace Words

}  // namespace ulvar
