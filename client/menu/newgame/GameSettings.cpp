/*
 * Offers the choices for the next game as rows and turns them into the data with which a game
 * starts. The choices live in the preferences and are read anew whenever they are needed, so
 * changes made elsewhere count too. The user's choice goes through change, which stores it and
 * emits changed. The helpers at the top apply the setup for beginners on top of what is stored, so
 * rows and game data should be built from them and not from the raw preferences.
 */
#include "client/menu/newgame/GameSettings.h"

#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/online/Diagnostics.h"
#include "client/stage/FrameLoop.h"
#include "rules/content/NewGame.h"

#include <algorithm>
#include <climits>

namespace ulvar {

namespace {

using GameLogicController::FewestSectors;
using GameLogicController::MostSectors;

/// The preference that says whether a rule is chosen.
QString KeyOf(OptionalRuleOptions rule) { return QString::fromStdString(NameOf(rule)); }

bool IsChosen(OptionalRuleOptions rule) {
    // With nothing stored a rule is off, except for the setup for beginners, which is on until it
    // is switched off.
    const bool isUsual = rule == OptionalRuleOptions::FirstGameSetup;
    return Prefs().GetInt(KeyOf(rule), isUsual) == 1;
}

/// Whether the next game has the setup for beginners. It overrules the other settings, which lobbies change too.
bool IsFirstGame() { return IsChosen(OptionalRuleOptions::FirstGameSetup); }

bool IsRuleOn(OptionalRuleOptions rule) {
    using enum OptionalRuleOptions;
    // These two count as off during the setup for beginners, whatever is stored for them.
    const bool isDecided = IsFirstGame() && (rule == LastPlayerRotatesTiles || rule == FactionAuction);
    return IsChosen(rule) && !isDecided;
}

/// The chosen way to give out factions. A wrong value in the preferences counts as the nearest option.
int ChosenMethod() {
    return std::clamp(Prefs().GetInt(pref::FactionSelectionMethod, 0), 0,
                      static_cast<int>(FactionSelectionMethod::Assigned));
}
// The result is an index and not a number of sectors: 0 stands for FewestSectors, 1 for one more.
int ChosenSectors() {
    if (IsFirstGame()) return MostSectors - FewestSectors;
    return std::clamp(Prefs().GetInt(pref::NumberOfSectors, MostSectors - FewestSectors), 0,
                      MostSectors - FewestSectors);
}

// The name is the preference's key and also part of the text's key, so renaming one means renaming
// the other.
SettingRow Row(const QString& name, int value, bool locked = false) {
    return {.Name = name, .Text = Translate("Settings/" + name), .Value = value, .Locked = locked};
}

SettingRow RuleRow(OptionalRuleOptions rule, bool locked = false) { return Row(KeyOf(rule), IsRuleOn(rule), locked); }

SettingRow FactionsRow() {
    if (IsFirstGame()) {
        SettingRow given = Row(pref::FactionSelectionMethod, 0, true);
        given.Options = {Translate("Settings/Given")};
        return given;
    }
    SettingRow row = Row(pref::FactionSelectionMethod, ChosenMethod());
    // The order has to follow the values of FactionSelectionMethod, because the stored number is
    // the index into these options.
    for (const char* method : {"PlayerChoice", "Random", "Assigned"}) {
        row.Options += Translate(QStringLiteral("Settings/") + method);
    }
    return row;
}

SettingRow SectorsRow(int players) {
    if (players == 2 || players == 4) {
        // The value is an index into the single option below, so it is 0 whatever the user has
        // chosen.
        SettingRow fixed = Row(pref::NumberOfSectors, 0, true);
        fixed.Options = {QString::number(GameSettings::SectorsFor(players))};
        return fixed;
    }
    SettingRow row = Row(pref::NumberOfSectors, ChosenSectors(), IsFirstGame());
    for (int number = FewestSectors; number <= MostSectors; number++) row.Options += QString::number(number);
    return row;
}

/// The seed that a text stands for. The same text gives the same seed in every version of the game.
int HashOf(const QString& text) {
    std::uint32_t hash = 2166136261;
    // Without the cast, bytes above 127 would be negative where char is signed, and the same text
    // would give different seeds on different platforms. The unsigned product may wrap around.
    for (const char byte : text.toUtf8()) hash = (hash ^ static_cast<std::uint8_t>(byte)) * 16777619;
    const auto number = static_cast<std::int32_t>(hash);
    // The absolute value of INT_MIN doesn't fit an int, so it becomes 0. The seed is never
    // negative.
    return number == INT_MIN ? 0 : std::abs(number);
}

}  // namespace

QString SettingRow::Shown() const {
    if (IsInput) return Input;
    return Options.isEmpty() ? Translate(Value ? "Settings/On" : "Settings/Off") : Options.value(Value);
}

void GameSettings::SetLocal(bool isLocal) {
    isLocal_ = isLocal;
    Q_EMIT changed();
}

void GameSettings::SetPlayers(int players) {
    if (players != std::exchange(players_, players)) Q_EMIT changed();
}

QList<SettingRow> GameSettings::Rows() const {
    using enum OptionalRuleOptions;
    const bool locked = IsFirstGame();
    QList<SettingRow> rows{Row(pref::Shuffle, IsShuffled()),
                           RuleRow(FirstGameSetup),
                           RuleRow(PassingPlayerOrder),
                           RuleRow(DelayPowerAccept),
                           RuleRow(LastPlayerRotatesTiles, locked),
                           RuleRow(FactionAuction, locked),
                           FactionsRow(),
                           SectorsRow(players_)};
    // Index 1 is the row of FirstGameSetup, so the note depends on the order above.
    if (locked) rows[1].Note = Translate("Settings/LockedByFirstGame");
    if (isLocal_) {
        SettingRow seed = Row(pref::Seed, 0);
        seed.IsInput = true;
        seed.Input = Prefs().GetString(pref::Seed);
        rows += seed;
    }
    return rows;
}

QList<SettingRow> GameSettings::SummaryFor(int players) const {
    using enum OptionalRuleOptions;
    SettingRow sectors = Row(pref::NumberOfSectors, 0);
    sectors.Options = {QString::number(SectorsFor(players))};
    return {FactionsRow(), sectors, RuleRow(FirstGameSetup), RuleRow(FactionAuction)};
}

int GameSettings::SectorsFor(int players) {
    if (players == 2 || players == 4) return GameLogicController::UsualNumberOfSectors(players);
    return ChosenSectors() + FewestSectors;
}

void GameSettings::change(const QString& name, int value) {
    using enum OptionalRuleOptions;
    // The value is stored unchecked. The functions that read it clamp it or compare it with 1.
    Prefs().SetInt(name, value);
    // What the setup for beginners decides also stays when it is switched off. Lobbies may have changed it meanwhile.
    if (name == KeyOf(FirstGameSetup)) {
        Prefs().SetInt(KeyOf(LastPlayerRotatesTiles), 0);
        Prefs().SetInt(KeyOf(FactionAuction), 0);
        Prefs().SetInt(pref::NumberOfSectors, MostSectors - FewestSectors);
    }
    Q_EMIT changed();
}

void GameSettings::changeText(const QString& name, const QString& text) { Prefs().SetString(name, text); }

void GameSettings::explain(const QString& name) {
    // A row that can be explained needs a text whose key is the row's name followed by "Rules".
    QString text = Translate("Settings/" + name + "Rules");
    if (name == pref::FactionSelectionMethod) text += '\n' + Translate("Settings/AssignedRules");
    ShowMessage(text);
}

bool GameSettings::IsShuffled() { return Prefs().GetInt(pref::Shuffle, 0) == 1; }

bool GameSettings::AreFactionsAssigned() {
    // The stored method remains while the setup for beginners is on, so that has to be checked as
    // well.
    return !IsFirstGame() && ChosenMethod() == static_cast<int>(FactionSelectionMethod::Assigned);
}

UlvarAdditionalData GameSettings::Read(std::vector<Faction> factions) {
    constexpr std::int64_t ticksPerMillisecond = 10'000;
    constexpr std::int64_t millisecondsPerDay = 86'400'000;
    UlvarAdditionalData settings;
    // The remainder is taken before the cast, because the full number of milliseconds doesn't fit
    // an int. The seed is the time of day: 01:00 UTC gives 3,600,000.
    const int now = static_cast<int>(FrameLoop::UtcNow().Ticks / ticksPerMillisecond % millisecondsPerDay);
    settings.RandomSeed = ports::DebugViewManager::Instance().FixedSeed().value_or(now);
    settings.OptionalRules.emplace();
    for (int rule = 0; rule < static_cast<int>(OptionalRuleOptions::COUNT); rule++) {
        // Rules that are off are added too, because the position in the list says which rule is
        // meant.
        settings.OptionalRules->push_back(IsRuleOn(static_cast<OptionalRuleOptions>(rule)));
    }
    settings.NumSectors = ChosenSectors() + FewestSectors;
    settings.FactionSelectionMethod = static_cast<FactionSelectionMethod>(ChosenMethod());
    if (settings.FactionSelectionMethod == FactionSelectionMethod::Assigned) settings.Factions = std::move(factions);
    return settings;
}

std::optional<int> GameSettings::TakeSeed() {
    const QString text = Prefs().GetString(pref::Seed).trimmed();
    // Deleted before the checks below, so that a text serves for one game at most, even when it is
    // overruled.
    Prefs().DeleteKey(pref::Seed);
    // A developer's seed overrules the text.
    if (text.isEmpty() || ports::DebugViewManager::Instance().FixedSeed()) return {};
    return HashOf(text);
}

}  // namespace ulvar
