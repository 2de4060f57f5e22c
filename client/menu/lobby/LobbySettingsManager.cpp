/*
 * Offers the open lobby's game settings as rows, and handles a change of one. For the host, change
 * puts an altered copy into wish_ and Send passes it to the platform; for others, it becomes a
 * request in the chat. Current prefers the wish to the lobby's settings, so the rows show the
 * host's choice before the answer is here. Changes made during a call just replace the wish, and
 * Send runs again for the newest one.
 */
#include "client/menu/lobby/LobbySettingsManager.h"

#include "client/core/Preferences.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/foundation/Widgets.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"

#include <algorithm>

namespace ulvar {

namespace {

/// The rules' names in requests, in the order of OptionalRuleOptions.
constexpr const char* RuleNames[]{"First Game Setup", "Turn Order By Passing", "Delay Passive Power Charging",
                                  "Last Player Rotates Sectors", "Faction Auction"};

/// The request to change a setting, in English: the host may read another language than the user.
QString RequestFor(const SettingRow& row, int value) {
    // The rule's number is the index into RuleNames, so a new rule needs its name at the same
    // place there.
    if (const auto rule = FromName<OptionalRuleOptions>(row.Name.toStdString()))
        return QString("Please %1 <b>%2</b>.").arg(value ? "enable" : "disable", RuleNames[static_cast<int>(*rule)]);
    const char* const request = row.Name == pref::NumberOfSectors
                                    ? "Please set the <b>number of sectors</b> for a three player game to <b>%1</b>."
                                    : "Please set <b>%1</b> as the faction selection method.";
    return QString(request).arg(row.Options.value(value));
}

}  // namespace

LobbySettingsManager::LobbySettingsManager(LobbyRoomManager& room) : room_(room) {
    connect(&room, &LobbyRoomManager::changed, this, &LobbySettingsManager::changed);
}

std::shared_ptr<UlvarAdditionalData> LobbySettingsManager::Current() const {
    const std::optional<Lobby>& lobby = room_.Current();
    if (!lobby) return {};
    // The user may have entered another lobby while a call is running, and the wish must not show
    // up there.
    if (wish_ && wish_->Lobby == lobby->Id) return wish_->Settings;
    return std::dynamic_pointer_cast<UlvarAdditionalData>(lobby->GameSettings);
}

QList<SettingRow> LobbySettingsManager::Rows() const {
    const auto settings = Current();
    if (!settings) return {};
    return LobbyGameSettings::RowsOf(*settings, static_cast<int>(LobbySeats::Of(*room_.Current()).size()));
}

void LobbySettingsManager::change(const QString& name, int value) {
    const QList<SettingRow> rows = Rows();
    const auto row = std::ranges::find(rows, name, &SettingRow::Name);
    // Passing this check also proves that a lobby with settings of this game is open, since there
    // are no rows without one. The code below relies on it.
    if (row == rows.end() || row->Value == value) return;
    const Lobby& lobby = room_.Current().value();
    if (lobby.Host != OwnId()) return Request(*row, value);
    Prefs().SetInt(name, value);
    // The change goes into a new object, because the current one may be the lobby's own or on its
    // way to the platform. Send also recognises a newer wish by its different pointer.
    const auto settings = std::make_shared<UlvarAdditionalData>(*Current());
    settings->GameType = lobby.GameType;
    LobbyGameSettings::Change(*settings, name, value);
    wish_ = {lobby.Id, settings};
    Q_EMIT changed();
    if (!isSending_) Send();
}

void LobbySettingsManager::Send() {
    isSending_ = true;
    ports::Platform::Instance()
        .Call(LobbyCalls::SetLobbyGameSettings, {wish_->Lobby, wish_->Settings})
        .Done(this,
              [this, sent = *wish_] {
                  NotifyLobbyGameSettingsUpdatedMessage accepted;
                  accepted.LobbyId = sent.Lobby;
                  accepted.GameSettings = sent.Settings;
                  // The room takes over the accepted settings, so the rows keep the new value once
                  // the wish is gone.
                  room_.LobbyGameSettingsUpdated(accepted);
              })
        .Fail(this, [] { ShowNotice(Translate("LobbyRoom/SettingsNotChanged")); })
        .Always(this, [this, sent = wish_->Settings] {
            isSending_ = false;
            // A newer wish is sent even if this call failed. If there is none, the wish is
            // dropped, and after a failure the rows return to the lobby's settings.
            if (wish_->Settings != sent) return Send();
            wish_.reset();
            Q_EMIT changed();
        });
}

void LobbySettingsManager::Request(const SettingRow& row, int value) {
    room_.Chat()->send(RequestFor(row, value));
    // On phones the settings cover the chat with the request, so a notification tells of it.
    if (ports::IsOnPhone()) ShowNotice(Translate("LobbyRoom/RequestInChat"));
}

void LobbySettingsManager::explain(const QString& name) {
    ports::LoadingBlockerManager::Instance().ShowBlock(
        {Translate("Settings/" + name + "Rules"), Translate("Generic/Ok")});
}

}  // namespace ulvar
