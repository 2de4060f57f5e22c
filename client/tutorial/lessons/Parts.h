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
inline const QStringList PowerBowls{"Strip0/Power"};
inline const QStringList VessaArea{"Strip0/Vessa"};
inline const QStringList Credits{"Strip0/Credits"};
inline const QStringList Ore{"Strip0/Ore"};
inline const QStringList Knowledge{"Strip0/Knowledge"};
inline const QStringList Qic{"Strip0/QIC"};
inline const QStringList Strips{"Strip0", "Strip1"};

// The faction board
inline const QStringList BuildingPrices{"MinePrice", "TradingStationPrice", "ResearchLabPrice", "InstitutePrice",
                                        "AcademyPrice"};
inline const QStringList Mines{"Mines"};
inline const QStringList TradingStations{"TradingStations"};
inline const QStringList Institute{"PlanetaryInstitute"};
inline const QStringList Academy1{"Academy1"};
inline const QStringList Academy2{"Academy2"};
inline const QStringList OwnTiles{"FactionTechTiles", "FactionBooster"};

// The research board
inline const QStringList ResearchPrice{"ResearchPrice"};
inline const QStringList LostPlanet{"LostPlanet"};
inline const QStringList TrackToken{"TrackToken"};
QStringList Track(int track);
/// The step of every track.
QStringList Steps(int level);
QStringList StepsOf(int track, std::initializer_list<int> levels);
inline const QStringList TrackTiles{"Tile0", "Tile1", "Tile2", "Tile3", "Tile4", "Tile5"};
inline const QStringList FreeTiles{"FreeTile0", "FreeTile1", "FreeTile2"};
inline const QStringList AdvancedTiles{"AdvancedTile0", "AdvancedTile1", "AdvancedTile2",
                                       "AdvancedTile3", "AdvancedTile4", "AdvancedTile5"};

// Rounds and actions
inline const QStringList RoundScorings{"Round0", "Round1", "Round2", "Round3", "Round4", "Round5"};
inline const QStringList EndScorings{"EndScoring0", "EndScoring1"};
inline const QStringList Boosters{"Booster0", "Booster1", "Booster2", "Booster3", "Booster4"};
inline const QStringList SharedActions{"PowerActions", "QicActions"};
inline const QStringList PanelTabs{"RoundBar", "ResearchPart", "ActionsPart", "Federation"};
inline const QStringList InfoTabs{"Menu", "History", "Information"};
inline const QStringList Bar{"Bar"};

// Federations
inline const QStringList FederationPower{"FederationPower"};
inline const QStringList FederationStatus{"explanation"};
inline const QStringList FederationAnswers{"Cancel", "Confirm"};
inline const QStringList FederationRules{"FederationRules"};

}  // namespace ulvar::parts
