#pragma once

#include "rules/actions/IUlvarMessageManager.h"
#include "rules/engine/TypeSwitch.h"
#include "rules/model/Game.h"

namespace ulvar {

/// Plays a game again by the messages that were recorded when it was played first. Reports and questions go nowhere;
/// the next message is the answer.
class ReloadMessageManager final : public IUlvarMessageManager {
public:
    explicit ReloadMessageManager(Game& game);

    /// Answers, ends of turns, take-overs and surrenders make up a recorded game; anything else fails.
    void HandleMessage(const HalvexMessageBase& message) { handlers_.Switch(message); }

    Guid GameId() const override { return game_.Id; }
    bool WantsReports() const override { return false; }

    /// Answers go into the port's own game, whatever id they carry.
    void RequestCompleteBoolean(const Guid& playerId, bool boolean, const Guid& gameId) override;
    void RequestCompleteInteger(const Guid& playerId, int integer, const Guid& gameId) override;
    void RequestCompleteIntegerList(const Guid& playerId, const std::vector<int>& list, const Guid& gameId) override;
    void RequestCompleteEnumList(const Guid& playerId, const std::vector<Enumerated>& enumeratedActions,
                                 const Guid& gameId) override;
    void RequestEndTurn(const Guid& playerId, const Guid& gameId) override;
    void RequestSavedBoolean(const Guid& playerId, bool boolean) override;
    void RequestSavedInteger(const Guid& playerId, int integer) override;
    void RequestSavedIntegerList(const Guid& playerId, const std::vector<int>& list) override;
    void RequestSavedEnumList(const Guid& playerId, const std::vector<Enumerated>& actions) override;
    void RequestProcessNextOfflineAction(const Guid& playerId) override;
    void RequestClearOfflineActions(const Guid& playerId) override;

private:
    Game& game_;
    TypeSwitch<HalvexMessageBase> handlers_;
};

}  // namespace ulvar
