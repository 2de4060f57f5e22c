/*
 * Turns preferences and a search text into the rows on the screen, the platform's search and the
 * setup of a new lobby. Each filter has a value and a separate switch, stored under two names, so
 * a value outlives its filter being switched off. The rows and the search read the preferences
 * anew at each call. A change by the user is stored first and then announced by Searched, which
 * makes the screen read the rows again and the list load.
 */
#include "client/menu/lobby/LobbyFiltersManager.h"

#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/foundation/GameParameters.h"
#include "client/ports/online/PushedMessages.h"

#include <algorithm>

namespace ulvar {

namespace {

constexpr auto Friends = "LobbiesWithFriends";
constexpr auto Seats = "Slots";
constexpr auto Kind = "GameType";
constexpr auto Fast = "FastMode";

// The value of FastMode is stored under "FastMode", and whether it filters under "FastModeFilter".
QString FilterOf(const QString& name) { return name + "Filter"; }
bool IsOn(const QString& name) { return Prefs().GetInt(name, 0) == 1; }
bool IsFiltered(const QString& name) { return IsOn(FilterOf(name)); }

struct SeatRange {
    // A lobby has at least two seats here, even if the game can be played by fewer.
    int Min = std::max(2, GameParameters::Current().MinPlayerCount);
    int Max = GameParameters::Current().MaxPlayerCount;
    bool operator==(const SeatRange&) const = default;
};

// The order matters, because a range's index is the value of its row. From 2 to 4 players the
// ranges are 2-2, 2-3, 2-4, 3-3, 3-4 and 4-4, so value 3 means exactly three seats.
std::vector<SeatRange> SeatRanges() {
    const SeatRange all;
    std::vector<SeatRange> ranges;
    for (int min = all.Min; min <= all.Max; min++) {
        for (int max = min; max <= all.Max; max++) ranges.push_back({min, max});
    }
    return ranges;
}

SeatRange ChosenSeats() {
    const SeatRange all;
    const SeatRange chosen{Prefs().GetInt(pref::MinSlots, all.Min), Prefs().GetInt(pref::MaxSlots, all.Max)};
    // Stored limits can be reversed or outside the game's range. Then the full range counts, so
    // that SeatsRow finds the choice among its options.
    return Contains(SeatRanges(), chosen) ? chosen : all;
}

FilterRow Row(const QString& name, int value = 0, const QStringList& options = {}) {
    return {{.Name = name, .Text = Translate("LobbyFilters/" + name), .Options = options, .Value = value}};
}

FilterRow SeatsRow() {
    const std::vector<SeatRange> ranges = SeatRanges();
    FilterRow row = Row(Seats, static_cast<int>(std::ranges::find(ranges, ChosenSeats()) - ranges.begin()));
    for (const auto& [min, max] : ranges) {
        row.Options += min == max ? QString::number(min) : Translate("LobbyFilters/Range").arg(min).arg(max);
    }
    return row;
}

}  // namespace

LobbyFiltersManager::LobbyFiltersManager() {
    ports::LPManager::Instance().AddListener<ports::SignedOut>(this, [this](const auto&) {
        // Only changed is emitted, because searched would make the list load again after the
        // sign-out.
        text_.clear();
        Q_EMIT changed();
    });
}

QList<FilterRow> LobbyFiltersManager::Rows() const {
    const QStringList offOrOn{Translate("Settings/Off"), Translate("Settings/On")};
    const UlvarAdditionalData settings = LobbyGameSettings::LastChosen();
    QList<FilterRow> rows{Row(Friends)};
    // With a single possible range there is nothing to choose.
    if (SeatRanges().size() > 1) rows += SeatsRow();
    rows += Row(Kind, static_cast<int>(settings.GameType), {Translate("Games/Ranked"), Translate("Games/Casual")});
    rows += Row(Fast, IsOn(Fast), offOrOn);
    for (const SettingRow& setting : LobbyGameSettings::RowsOf(settings)) {
        rows += FilterRow{setting};
        // A setting without options of its own is a switch, with the values 0 and 1 as indexes of
        // off and on.
        if (setting.Options.isEmpty()) rows.back().Options = offOrOn;
    }
    for (FilterRow& row : rows) row.IsOn = IsFiltered(row.Name);
    return rows;
}

bool LobbyFiltersManager::AnyFilters() const {
    // A text of blanks is no filter; Search trims it in the same way.
    return !text_.trimmed().isEmpty() || std::ranges::any_of(Rows(), &FilterRow::IsOn);
}

std::shared_ptr<UlvarAdditionalData> LobbyFiltersManager::Settings() const {
    return std::make_shared<UlvarAdditionalData>(LobbyGameSettings::LastChosen());
}

LobbyFilterSignal LobbyFiltersManager::Search() const {
    // Without the filter the full range is sent, even if the user has chosen a narrower one
    // before.
    const SeatRange seats = IsFiltered(Seats) ? ChosenSeats() : SeatRange();
    const auto filter = std::make_shared<UlvarAdditionalDataFilter>();
    filter->GameType = IsFiltered(Kind);
    filter->FactionSelectionMethod = IsFiltered("FactionSelectionMethod");
    filter->NumSectors = IsFiltered("NumberOfSectors");
    filter->OptionalRules.emplace();
    // One entry is added for each rule in the order of the enumeration, so that a rule's number is
    // its index.
    for (int rule = 0; rule < static_cast<int>(OptionalRuleOptions::COUNT); rule++) {
        const std::string name = NameOf(static_cast<OptionalRuleOptions>(rule));
        filter->OptionalRules->push_back(IsFiltered(QString::fromStdString(name)));
    }
    LobbyFilterSignal search;
    search.Name = text_.trimmed().toStdString();
    search.MinSlots = seats.Min;
    search.MaxSlots = seats.Max;
    search.LobbiesWithFriends = IsFiltered(Friends);
    search.FilterType = IsFiltered(Kind);
    search.FilterFastMode = IsFiltered(Fast);
    // The value is sent even when its filter is off; FilterFastMode tells the two cases apart.
    search.FastMode = IsOn(Fast);
    search.GameSettings = Settings();
    search.Type = search.GameSettings->GameType;
    search.GameSettingsFilter = filter;
    return search;
}

LobbySetupSignal LobbyFiltersManager::Wanted() const {
    LobbySetupSignal setup;
    setup.GameSettings = Settings();
    setup.Type = setup.GameSettings->GameType;
    setup.FastMode = IsOn(Fast);
    // The values count here whether or not their filters are on. A chosen range of 3 to 5 opens a
    // lobby with five seats.
    setup.SlotCount = ChosenSeats().Max;
    return setup;
}

void LobbyFiltersManager::search(const QString& text) {
    if (text == text_) return;
    text_ = text;
    Searched();
}

void LobbyFiltersManager::toggle(const QString& name) {
    Prefs().SetInt(FilterOf(name), !IsFiltered(name));
    Searched();
}

void LobbyFiltersManager::change(const QString& name, int value) {
    if (name == Seats) {
        // The value is an index into the ranges; at throws if it is outside them.
        const SeatRange seats = SeatRanges().at(static_cast<std::size_t>(value));
        Prefs().SetInt(pref::MinSlots, seats.Min);
        Prefs().SetInt(pref::MaxSlots, seats.Max);
    } else {
        Prefs().SetInt(name, value);
    }
    Prefs().SetInt(FilterOf(name), 1);
    Searched();
}

void LobbyFiltersManager::clear() {
    text_.clear();
    // Only the switches are reset. The values stay, since new lobbies use them as well.
    for (const FilterRow& row : Rows()) Prefs().SetInt(FilterOf(row.Name), 0);
    Searched();
}

void LobbyFiltersManager::Searched() {
    Q_EMIT changed();
    Q_EMIT searched();
}

}  // namespace ulvar
