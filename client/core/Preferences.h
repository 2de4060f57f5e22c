#pragma once

#include <QString>
#include <QVariantMap>

namespace ulvar {

/// Named values that are kept on the disk. Readers see a change at once; the next Save writes it to the file.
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

    /// Reads the values from this file and saves them there from then on. Only the user can read the file. A file that
    /// can't be understood is renamed and kept. Before this call, values are kept in memory only.
    ///
    /// False when the file can't be read, for example because another user owns it. Then the file stays as it is, and
    /// values are still kept in memory only.
    bool Open(const QString& path);
    /// Writes all changes to the file. False when that fails; the next call tries again.
    bool Save();

private:
    void Set(const QString& key, const QVariant& value);

    QString path_;
    QVariantMap values_;
    bool changed_ = false;
};

/// The names under which settings are stored. They are part of the users' files, so the words in quotes never change.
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

/// Two stores: the user's settings, and in another file the tokens and passwords, which never enter a log or a bug
/// report:
///
///     if (Prefs().GetInt(pref::PlayMusic, 1) == 1) ...
///     Secrets().SetString("Token", token);
PreferenceStore& Prefs();
PreferenceStore& Secrets();

}  // namespace ulvar
