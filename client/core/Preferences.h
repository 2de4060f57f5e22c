#pragma once

#include <QString>
#include <QVariantMap>

namespace ulvar {

/// Named values that outlive the program. A change is seen at once and reaches the disk with the next Save.
class PreferenceStore {
public:
    int GetInt(const QString& key, int defaultValue) const;
    double GetFloat(const QString& key, double defaultValue) const;
    QString GetString(const QString& key, const QString& defaultValue = {}) const;
    void SetInt(const QString& key, int value) { Set(key, value); }
    void SetFloat(const QString& key, double value) { Set(key, value); }
    void SetString(const QString& key, const QString& value) { Set(key, value); }
    bool HasKey(const QString& key) const { return values_.contains(key); }
    void DeleteKey(const QString& key);

    const QVariantMap& Values() const { return values_; }

    /// From now on the values live in this file, which only the user can read. One that cannot be understood is set
    /// aside under another name. Without a file the values are forgotten at the end.
    void Open(const QString& path);
    /// Writes what has changed. False when the disk refuses; the values are kept and tried again next time.
    bool Save();

private:
    void Set(const QString& key, const QVariant& value);

    QString path_;
    QVariantMap values_;
    bool changed_ = false;
};

/// The names under which settings are kept. They stand in people's files, so the words in quotes never change.
namespace pref {
inline constexpr auto AutoConfirm = "AutoConfirm";
inline constexpr auto AvatarElements = "AvatarElements";
inline constexpr auto AvatarRank = "AvatarRank";
inline constexpr auto DesktopView = "DesktopViewEnabled";
inline constexpr auto DeviceId = "halvexanalyticsdeviceid";
inline constexpr auto Domain = "DomainOnStartup";
inline constexpr auto FactionSelectionMethod = "FactionSelectionMethod";
inline constexpr auto FastPanels = "QualitySetting";
inline constexpr auto FirstTime = "FirstTime";
inline constexpr auto FullScreen = "FullScreen";
inline constexpr auto GameType = "GameType";
inline constexpr auto HideHelp = "HideHelp";
inline constexpr auto HideScenarioUpdate = "HideScenarioUpdate";
inline constexpr auto HighQuality = "HDAnimations";
inline constexpr auto Language = "Language";
inline constexpr auto LobbyHideFull = "LobbyHideFull";
inline constexpr auto LobbySorting = "LobbySorting";
inline constexpr auto MaxSlots = "MaxSlots";
inline constexpr auto MinSlots = "MinSlots";
inline constexpr auto NumberOfSectors = "NumberOfSectors";
inline constexpr auto ParentalPermission = "ParentalPermission";
inline constexpr auto PlayMusic = "PlayMusic";
inline constexpr auto PlaySoundFX = "PlaySoundFX";
inline constexpr auto PrivacySigned = "PrivacySigned";
inline constexpr auto ProfileImage = "ProfileImage";
inline constexpr auto ProfileName = "ProfileName";
inline constexpr auto PublishersUser = "VorlUser";
inline constexpr auto RetroLook = "RetroLook";
inline constexpr auto RunningGamesFilter = "RunningGamesFilter";
inline constexpr auto Scenario = "Scenario";
inline constexpr auto ScenarioStars = "ScenarioStars";
inline constexpr auto Seed = "Seed";
inline constexpr auto SeenGames = "NewGamesVersion";
inline constexpr auto Shuffle = "Shuffle";
inline constexpr auto Speed = "Speed";
inline constexpr auto TiltedBoard = "3DMap";
inline constexpr auto Volume = "Volume";
inline constexpr auto WatchReplay = "WatchReplay";
inline constexpr auto WindowHeight = "WindowHeight";
inline constexpr auto WindowWidth = "WindowWidth";
}  // namespace pref

/// The user's settings, and in a file of their own the sign-in tokens and passwords, which never enter a log or a bug
/// report:
///
///     if (Prefs().GetInt(pref::PlayMusic, 1) == 1) ...
///     Secrets().SetString("Token", token);
PreferenceStore& Prefs();
PreferenceStore& Secrets();

}  // namespace ulvar
