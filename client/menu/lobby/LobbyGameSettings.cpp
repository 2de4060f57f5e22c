/*
 * Translates between game settings and the rows of a list in which each value is an index or a
 * switch. RowsOf and Change are each other's counterparts: what one shows as a value, the other
 * takes back by the row's name. LastChosen uses both, with defaults from RowsOf and stored
 * preferences applied by Change.
 */
#include "client/menu/lobby/LobbyGameSettings.h"

#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "rules/content/NewGame.h"

#include <algorithm>

namespace ulvar::LobbyGameSettings {

namespace {

using GameLogicController::FewestSectors;
using GameLogicController::MostSectors;
constexpr auto RuleCount = static_cast<std::size_t>(OptionalRuleOptions::COUNT);

SettingRow RowFor(const QString& name, int value, const QStringList& options = {}) {
    // A row without options keeps its value. With two options, 0 and 1 are kept and 2 becomes -1,
    // which selects none.
    const bool isOffered = options.isEmpty() || (value >= 0 && value < options.size());
    return {.Name = name, .Text = Translate("Settings/" + name), .Options = options, .Value = isOffered ? value : -1};
}

}  // namespace

QList<SettingRow> RowsOf(const UlvarAdditionalData& settings, int seats) {
    QList<SettingRow> rows;
    std::vector<bool> rules = settings.OptionalRules.value_or(std::vector<bool>());
    // Settings may have no rules or a shorter list; the missing ones count as off.
    rules.resize(RuleCount);
    for (std::size_t i = 0; i < RuleCount; i++) {
        rows += RowFor(QString::fromStdString(NameOf(static_cast<OptionalRuleOptions>(i))), rules[i]);
    }
    rows += RowFor(pref::FactionSelectionMethod, static_cast<int>(settings.FactionSelectionMethod),
                   {Translate("Settings/PlayerChoice"), Translate("Settings/Random")});
    if (seats == 2) {
        // The only option has index 0, whatever number the settings hold.
        rows += RowFor(pref::NumberOfSectors, 0, {QString::number(GameSettings::SectorsFor(seats))});
        rows.back().Locked = true;
        return rows;
    }
    QStringList sectors;
    for (int number = FewestSectors; number <= MostSectors; number++) sectors += QString::number(number);
    // The index counts from FewestSectors. A number below it gives a negative index, which RowFor
    // turns into -1.
    rows += RowFor(pref::NumberOfSectors, settings.NumSectors - FewestSectors, sectors);
    return rows;
}

void Change(UlvarAdditionalData& settings, const QString& name, int value) {
    if (name == pref::FactionSelectionMethod) {
        settings.FactionSelectionMethod =
            value == 1 ? FactionSelectionMethod::Random : FactionSelectionMethod::PlayerChoice;
    } else if (name == pref::NumberOfSectors) {
        // This reverses the index of RowsOf. The clamp catches values without an option: -1
        // becomes FewestSectors.
        settings.NumSectors = std::clamp(value + FewestSectors, FewestSectors, MostSectors);
    } else if (const auto rule = FromName<OptionalRuleOptions>(name.toStdString())) {
        // The list may be absent or too short for the rule's index, so it is filled up before the
        // write.
        if (!settings.OptionalRules) settings.OptionalRules.emplace();
        settings.OptionalRules->resize(RuleCount);
        settings.OptionalRules->at(static_cast<std::size_t>(*rule)) = value == 1;
    }
}

UlvarAdditionalData LastChosen() {
    UlvarAdditionalData settings;
    settings.GameType = Prefs().GetInt(pref::GameType, 1) == 0 ? GameType::Ranked : GameType::Casual;
    settings.NumSectors = MostSectors;
    // The rows are made from the defaults before the first change, so a setting that was never
    // stored keeps its default. No seats are given, so the number of sectors isn't fixed.
    for (const SettingRow& row : RowsOf(settings)) Change(settings, row.Name, Prefs().GetInt(row.Name, row.Value));
    return settings;
}

}  // namespace ulvar::LobbyGameSettings
