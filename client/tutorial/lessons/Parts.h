#pragma once

#include <QStringList>

/// Names of screen parts that lessons speak of and point at. "Strip0/Power" is the part "Power" inside "Strip0".
namespace ulvar::parts {

/// In the guide's picture of terraforming
inline const QStringList PlanetKinds{"Terra",    "Oxide", "Volcanic", "Desert", "Swamp",
                                     "Titanium", "Ice",   "Vessa",    "Lost",   "Transdim"};

// The bar's buttons for the chosen hex
inline constexpr const char* ToMine = "HexAction0";
inline constexpr const char* ToFarMine = "HexAction2";
inline constexpr const char* ToTradingStation = "HexAction3";
inline constexpr const char* ToResearchLab = "HexAction4";
inline constexpr const char* ToInstitute = "HexAction5";
inline constexpr const char* ToVessaProject = "HexAction8";

// The learner's strip
inline const QStringList PowerBowls{"Strip0/power"};
inline const QStringList VessaArea{"Strip0/vessaformers"};
inline const QStringList Credits{"Strip0/credits/sign"};
inline const QStringList Ore{"Strip0/ore/sign"};
inline const QStringList Knowledge{"Strip0/knowledge/sign"};
inline const QStringList Qic{"Strip0/qic/sign"};

// The faction board
inline const QStringList BuildingPrices{"Buildings0/price", "Buildings1/price", "Buildings2/price", "Buildings3/price",
                                        "Buildings4/price"};
/// Every mine and every trading station on the faction board.
QStringList Mines();
QStringList TradingStations();
inline const QStringList Institute{"Buildings3/Place0"};
inline const QStringList KnowledgeAcademy{"Buildings4/Place0"};
inline const QStringList QicAcademy{"Buildings4/Place1"};
inline const QStringList OwnTilesAndBooster{"OwnTile0", "OwnTile1", "OwnTile2", "OwnTile3", "OwnBooster"};

// The research board
inline const QStringList StepPrice{"StepPrice"};
inline const QStringList VessaProjectMarker{"ResearchRow3/Ball0"};
inline const QStringList TerraformingToken{"Step05/token"};
inline const QStringList PowerOfLevel3{"PowerOfLevel3"};
inline const QStringList TokenForLevel5{"TokenForLevel5"};
inline const QStringList LostPlanet{"Step15/effect"};
QStringList StepsOf(int track, std::initializer_list<int> levels);
/// All steps of one track, and the step of one level on all tracks.
QStringList Track(int track);
QStringList Steps(int level);
inline const QStringList TrackTiles{"Tile0", "Tile1", "Tile2", "Tile3", "Tile4", "Tile5"};
inline const QStringList FreeTiles{"FreeTile0", "FreeTile1", "FreeTile2"};
inline const QStringList AdvancedTiles{"AdvancedTile0", "AdvancedTile1", "AdvancedTile2",
                                       "AdvancedTile3", "AdvancedTile4", "AdvancedTile5"};

// Rounds and actions
inline const QStringList RoundScorings{"Round1", "Round2", "Round3", "Round4", "Round5", "Round6"};
inline const QStringList EndScorings{"FinalScoring1", "FinalScoring2"};
inline const QStringList Boosters{"Booster0", "Booster1", "Booster2", "Booster3", "Booster4",
                                  "Booster5", "Booster6", "Booster7", "Booster8", "Booster9"};
inline const QStringList Actions{"Act7pw3k",    "Act5pw2step", "Act4pw2o",  "Act4pw7c",        "Act4pw2k",
                                 "Act3pw1step", "Act3pw2t",    "Act4qTech", "Act3qRescoreFed", "Act2qVP_types"};

// The frame of the screen
/// The headings of the screen's parts that open the rounds, the research board and the shared actions.
inline const QStringList Headings{"RoundBar/round", "ResearchHeading", "SharedActionsHeading"};
inline const QStringList RoundButtons{"Menu", "History", "Labels"};
/// The players' faces, which open their faction boards.
inline const QStringList Faces{"Face0", "Face1"};

// Federations
inline const QStringList FederationPower{"FederationPower"};
inline const QStringList PlanInBar{"question"};
inline const QStringList FederationAnswers{"Clear", "Confirm"};
inline const QStringList FederationRules{"FederationRules"};

}  // namespace ulvar::parts
