/*
 * Fills the form for a new lobby, turns it into a request and enters the lobby that comes back.
 * Load sets the limits of the seat counter and asks for the profile and the rating, without which
 * open does nothing. Choices are written straight to the preferences, and Setup reads them from
 * there. If the outcome of a call is unclear, signals tell of it instead of the room being
 * entered.
 */
#include "client/menu/lobby/NewLobbyManager.h"

#include "client/core/ParameterHolder.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/foundation/GameParameters.h"
#include "client/foundation/dialogs/Cover.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"

#include <algorithm>

namespace ulvar {

namespace {

/// The form's choices, with their usual values. The preferences keep them under their names, with "LobbySetup" before
/// them.
constexpr struct {
    // The name is part of the preference's key and also the key in Choices, so a new name here
    // would lose the stored choice.
    const char* Name;
    int Default;
} SetupChoices[] = {{"GameType", static_cast<int>(GameType::Casual)},
                    {"FastMode", 0},
                    {"Autostart", 1},
                    {"OpenForPublic", 1},
                    {"RankingRange", 0}};

QString KeyOf(const QString& choice) { return "LobbySetup" + choice; }

// The preference holds steps, not points: 3 stands for 150 points, and the most is 10 steps or 500
// points.
constexpr int RankingStep = 50;
constexpr int MostRankingSteps = 10;

}  // namespace

NewLobbyManager::NewLobbyManager(LobbyCounts& counts, LobbyFiltersManager& filters, LobbyRoomManager& room)
    : counts_(counts), filters_(filters), room_(room) {
    connect(&counts, &LobbyCounts::changed, this, &NewLobbyManager::changed);
    connect(&seats_, &Counter::valueChanged, this, [](int seats) { Prefs().SetInt(KeyOf("Slots"), seats); });
    ports::LPManager::Instance().AddListener<ports::SignedOut>(this, [this](const auto&) {
        // With the name null and the stored one deleted, the next account doesn't start with a
        // name typed by this one.
        name_ = QString();
        Prefs().DeleteKey(KeyOf("Name"));
        Q_EMIT changed();
    });
}

void NewLobbyManager::Load() {
    const GameParameters& limits = GameParameters::Current();
    seats_.MinValue = std::max(2, limits.MinPlayerCount);
    seats_.MaxValue = limits.MaxPlayerCount;
    // Setting the stored number without a signal keeps it from being written straight back to the
    // preferences.
    seats_.SetValueWithoutNotify(Prefs().GetInt(KeyOf("Slots"), limits.MaxPlayerCount));

    const Guid account = OwnId();
    // The exchange notes the new account and returns the old one. For the same account the rating
    // stays while it is asked for again, so the form remains usable.
    if (account != std::exchange(ratingOf_, account)) rating_ = -1;
    hasFailed_ = false;
    Q_EMIT changed();
    StatisticsSignal whose;
    whose.UserId = account;
    whose.Game = ParameterHolder::Prefix.toStdString();
    question_.Begin();
    // After a sign-in, the name after which the lobby is called comes with the profile.
    ports::ProfileRepo::Instance().MyProfile().Done(question_, [this] { Q_EMIT changed(); });
    ports::Platform::Instance()
        .Call(GameCalls::Statistics, whose)
        .Always(question_, [this](const StatisticsReplySignal& reply) {
            // A reply without statistics counts as a failure, but a rating known from before
            // stays.
            hasFailed_ = !reply.GameStatistics;
            if (reply.GameStatistics) rating_ = reply.GameStatistics->CurrentELOScore;
            Q_EMIT changed();
        });
}

// After a change of account the old rating counts as unknown, even before Load runs again.
int NewLobbyManager::Rating() const { return ratingOf_ == OwnId() ? rating_ : -1; }

// The form

QString NewLobbyManager::Name() const {
    const QString own = Translate("NewLobby/LobbyOf").arg(Prefs().GetString(pref::ProfileName, "New Player"));
    return name_.isNull() ? Prefs().GetString(KeyOf("Name"), own) : name_;
}

QVariantMap NewLobbyManager::Choices() const {
    QVariantMap choices;
    for (const auto& [name, usual] : SetupChoices) choices[name] = Prefs().GetInt(KeyOf(name), usual);
    return choices;
}

// Setup reads 1 as casual, so casual must stay at index 1.
QStringList NewLobbyManager::Kinds() { return {Translate("Games/Ranked"), Translate("Games/Casual")}; }

QStringList NewLobbyManager::Ranges() {
    QStringList ranges{Translate("NewLobby/Everyone")};
    for (int steps = 1; steps <= MostRankingSteps; steps++) {
        ranges += Translate("NewLobby/Range").arg(steps * RankingStep);
    }
    return ranges;
}

QString NewLobbyManager::RatingLine() const {
    if (Rating() >= 0) return Translate("NewLobby/YourRating").arg(Rating());
    return hasFailed_ ? Translate("NewLobby/RatingNotLoaded") : " ";
}

QString NewLobbyManager::Note() const {
    // Nothing left to host means the limit only if there are counts at all.
    const bool isAtLimit = counts_.Last() && counts_.LeftToHost() == 0;
    return isAtLimit ? Translate("NewLobby/Limit").arg(LobbyCounts::HostingLimit) : Translate("NewLobby/SettingsLater");
}

void NewLobbyManager::rename(const QString& name) {
    name_ = name;
    if (Prefs().HasKey(pref::ProfileName)) Prefs().SetString(KeyOf("Name"), name);
}

void NewLobbyManager::choose(const QString& what, int value) {
    Prefs().SetInt(KeyOf(what), value);
    Q_EMIT changed();
}

// Opening the lobby

LobbySetupSignal NewLobbyManager::Setup() const {
    const QVariantMap choices = Choices();
    const auto isOn = [&](const char* choice) { return choices[choice].toInt() == 1; };
    const auto type = isOn("GameType") ? GameType::Casual : GameType::Ranked;
    const std::shared_ptr<UlvarAdditionalData> settings = filters_.Settings();
    // The request carries the type twice, on its own and in the game's settings, and the two must
    // agree.
    settings->GameType = type;
    // The stored number may be out of range: 12 is cut to 10 steps, which makes 500 points.
    const int range = std::clamp(choices["RankingRange"].toInt(), 0, MostRankingSteps) * RankingStep;
    // The values go by position, so their order must follow the fields of the signal. A rating of
    // 120 with 3 steps asks for players from 0 to 270, as the lower end stops at 0.
    return {Name().toStdString(),
            type,
            isOn("FastMode"),
            isOn("OpenForPublic"),
            seats_.Value(),
            std::max(0, Rating() - range),
            Rating() + range,
            isOn("Autostart"),
            settings};
}

void NewLobbyManager::open() {
    // Besides the limit, this ensures that Setup doesn't work with a rating of -1.
    if (!CanOpen()) return;
    const auto deed = ports::Platform::Instance().CallOnce(LobbyCalls::CreateLobby, Setup());
    // Even a failed call may have opened a lobby, so the counts are loaded again however it ends.
    deed.Always(Anywhere(), [this] { counts_.Load(); });
    // For a user who stops waiting the outcome is uncertain at first. If the call succeeds later,
    // a notice and openedLate tell of it.
    const auto leave = [this, deed] {
        Q_EMIT uncertain();
        deed.Done(Anywhere(), [this] {
            ShowNotice(Translate("NewLobby/Opened"));
            Q_EMIT openedLate();
        });
    };
    CoverDeed(deed, leave, Translate("NewLobby/Opening"))
        .Done(this,
              [this](const LobbyReplySignal& reply) {
                  // A missing list of players is passed on as an empty one.
                  if (reply.Lobby) room_.Enter(*reply.Lobby, reply.Players.value_or(std::vector<LobbyPlayer>()));
              })
        .Fail([] { ShowNotice(Translate("NewLobby/NotOpened")); })
        .Fail(this, [this](const LobbyReplySignal& reply) {
            // Only a refusal proves that there is no new lobby. After another failure, just the
            // answer may have been lost.
            if (!ports::Platform::Instance().HasRefused(reply)) Q_EMIT uncertain();
        });
}

}  // namespace ulvar
