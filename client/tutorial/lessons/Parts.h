#pragma once

#include <QStringList>

/// What lessons speak of and point at, by the names that the screen gives its parts. "Strip0/Power" lies inside
/// "Strip0".
namespace ulvar::parts {

// What can be done with a hex, in the bar
inline constexpr const char* ToMine = "HexAction0";
inline constexpr const char* ToFarMine = "HexAction2";
inline constexpr const char* ToTradingStation = "HexAction3";
inline constexpr const char* ToResearchLab = "HexAction4";
inline constexpr const char* ToInstitute = "HexAction5";
inline constexpr const char* ToVessaProject = "HexAction8";

// The learner's strip
inline const QStringList PowerBowls{"Strip0/power"};
inline const QStringList Credits{"Strip0/credits"};
inline const QStringList Ore{"Strip0/ore"};
inline const QStringList Knowledge{"Strip0/knowledge"};
inline const QStringList Qic{"Strip0/qic"};

// The faction board
inline const QStringList BuildingPrices{"Buildings0/price", "Buildings1/price", "Buildings2/price", "Buildings3/price",
                                        "Buildings4/price"};
inline const QStringList Mines{"Buildings0"};
inline const QStringList TradingStations{"Buildings1"};
inline const QStringList Institute{"Buildings3"};
inline const QStringList Academies{"Buildings4"};
inline const QStringList OwnTilesAndBooster{"OwnTile0", "OwnTile1", "OwnTile2", "OwnTile3", "OwnBooster"};

// The research board
inline const QStringList StepPrice{"StepPrice"};
QStringList Track(int track);
/// The step of every track.
QStringList Steps(int level);
QStringList StepsOf(int track, std::initializer_list<int> levels);
inline const QStringList TrackTiles{"Tile0", "Tile1", "Tile2", "Tile3", "Tile4", "Tile5"};
inline const QStringList FreeTiles{"FreeTile0", "FreeTile1", "FreeTile2"};
inline const QStringList AdvancedTiles{"AdvancedTile0", "AdvancedTile1", "AdvancedTile2",
                                       "AdvancedTile3", "AdvancedTile4", "AdvancedTile5"};

// Rounds and actions
inline const QStringList RoundScorings{"Round1", "Round2", "Round3", "Round4", "Round5", "Round6"};
inline const QStringList EndScorings{"FinalScoring1", "FinalScoring2"};
/// Those that give points; the others in the lesson's game don't.
inline const QStringList Boosters{"Booster7"};
inline const QStringList Actions{"Act7pw3k",    "Act5pw2step", "Act4pw2o",  "Act4pw7c",        "Act4pw2k",
                                 "Act3pw1step", "Act3pw2t",    "Act4qTech", "Act3qRescoreFed", "Act2qVP_types"};

// The frame of the screen
inline const QStringList OpeningParts{"RoundBar", "ResearchPart", "SharedActions"};
inline const QStringList LabelsButton{"Labels"};
inline const QStringList RoundButtons{"Menu", "History", "Labels"};

// Federations
inline const QStringList FederationPower{"FederationPower"};
inline const QStringList PlanInBar{"question"};
inline const QStringList FederationAnswers{"Clear", "Confirm"};
inline const QStringList FederationRules{"FederationRules"};

}  // namespace ulvar::parts
