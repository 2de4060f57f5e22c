/*
 * Copies, casts and updates the platform's records. MetaGameInfos has one member-by-member copy,
 * CopyFrom, on which both its copy constructor and ValueCopy rest; ValueCopy then puts right what
 * CopyFrom resets or strips. The other functions stand on their own.
 */
#include "rules/model/PlatformRecords.h"

namespace ulvar {

HalvexMessageBase::HalvexMessageBase() = default;
HalvexMessageBase::HalvexMessageBase(const HalvexMessageBase&) = default;
HalvexMessageBase& HalvexMessageBase::operator=(const HalvexMessageBase&) = default;
HalvexMessageBase::~HalvexMessageBase() = default;
// Copies as the base type, so a derived message has to override this or lose its own members.
std::shared_ptr<HalvexMessageBase> HalvexMessageBase::Copy() const {
    return std::make_shared<HalvexMessageBase>(*this);
}

void HalvexMessageBase::SetType(std::string_view nameSpace, std::string_view name) {
    MessageType = std::string(nameSpace).append(".").append(name);
}

UlvarAdditionalData& OwnSettings(const std::shared_ptr<IAdditionalGameData>& settings) {
    // The cast of a null pointer gives null, so one check covers both missing and foreign
    // settings. The result refers into the shared object and lives no longer than that.
    auto* own = dynamic_cast<UlvarAdditionalData*>(settings.get());
    if (!own) throw std::bad_cast();
    return *own;
}

// Names each member by hand: one added to the record must be added here too, or copies will lack
// it.
void MetaGameInfos::CopyFrom(const MetaGameInfos& metaGameInfos) {
    InitialBaseLogicVersion = metaGameInfos.InitialBaseLogicVersion;
    InitialGameLogicVersion = metaGameInfos.InitialGameLogicVersion;
    ActiveBaseLogicVersion = metaGameInfos.ActiveBaseLogicVersion;
    ActiveGameLogicVersion = metaGameInfos.ActiveGameLogicVersion;
    CurrentMessageSequence = 0;
    NextTurnDueTime = {};
    TimeForTurn = metaGameInfos.TimeForTurn;
    RankedGameTimeMode = metaGameInfos.RankedGameTimeMode;
    AdditionalTimePerTurn = metaGameInfos.AdditionalTimePerTurn;
    PlayerTurnTimeQuotas = metaGameInfos.PlayerTurnTimeQuotas;
    PlayerDueTimes = metaGameInfos.PlayerDueTimes;
    GameType = metaGameInfos.GameType;
    GameEnded = metaGameInfos.GameEnded;
    GameStartDate = {metaGameInfos.GameStartDate.Ticks};
    GameEndDate = {metaGameInfos.GameEndDate.Ticks};
    WinnerId = metaGameInfos.WinnerId;
    Expansions = metaGameInfos.Expansions;
    PlayerIdRankDictionary = metaGameInfos.PlayerIdRankDictionary;
}

// CopyFrom resets the target's sequence and due time, so both are saved first: a target at message
// 12 stays at 12, even if this record is at 40.
void MetaGameInfos::ValueCopy(MetaGameInfos& gameMetaGameInfos) const {
    const int sequence = gameMetaGameInfos.CurrentMessageSequence;
    const DateTime dueTime = gameMetaGameInfos.NextTurnDueTime;
    gameMetaGameInfos.CopyFrom(*this);
    gameMetaGameInfos.CurrentMessageSequence = sequence;
    gameMetaGameInfos.NextTurnDueTime = dueTime;
    gameMetaGameInfos.GameStartDate = GameStartDate;
    gameMetaGameInfos.GameEndDate = GameEndDate;
}

void MetaGameInfos::SetNextTurnDueTimeNew(const Guid& player, DateTime dueTime) {
    NextTurnDueTime = dueTime;
    PlayerDueTimes.Set(player, dueTime);
}

// A new record starts with empty lists, not absent ones, hence the resets. The settings themselves
// are shared with the other record, not copied.
NetworkGameInfos NetworkGameInfos::WithSettingsOf(const NetworkGameInfos& copy) {
    ulvar::NetworkGameInfos infos;
    infos.DontSendPushNotifications.reset();
    infos.PlayerIds.reset();
    infos.PureAIPlayers.reset();
    infos.AiPlayersLevelMap.reset();
    infos.Ready.reset();
    infos.Canceled.reset();
    infos.ClientReceivedSignalsDict.reset();
    infos.AdditionalGameData = copy.AdditionalGameData;
    return infos;
}

bool NetworkGameInfos::SignalAlreadyExecuted(const Guid& playerId, const Guid& signalid) {
    if (!ClientReceivedSignalsDict) return true;
    std::vector<Guid>* signals = ClientReceivedSignalsDict->Find(playerId);
    // Points into the table, so that the signal added below is remembered for the next call.
    if (!signals) signals = &ClientReceivedSignalsDict->Set(playerId, {});
    if (Contains(*signals, signalid)) return true;
    signals->push_back(signalid);
    return false;
}

}  // namespace ulvar
