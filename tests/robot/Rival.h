#pragma once

#include "client/game/chat/GameChatManager.h"
#include "rules/model/Game.h"
#include "tests/robot/Guest.h"

namespace ulvar {

/// A guest who plays online games against the others, and plans ahead meanwhile.
class Rival : public Guest {
public:
    /// Over a bad line turns get lost, and the program notes how it finds them again.
    Rival(Robot& robot, bool isLineBad, int seed);

private:
    QJsonValue Do(const QString& order, const QStringList& details) override;

    /// Until the platform has recorded so much of the game.
    void Play(const QString& game, int messages);
    QJsonValue SeeGame(const QString& game);
    void SayInGame(const QString& game, const QString& words);
    QJsonValue SeeGameChat(const QString& game);
    std::vector<ChatLine> Chat();
    /// Something that was written here is still on its way.
    bool IsSaying();

    /// Null unless this game is on the screen as a whole.
    const Game* Shown(const QString& game);
    void OpenGame(const QString& game);

    int seed_;
};

/// What all copies of a game have to agree on.
QJsonValue SummaryOf(const Game& game);

}  // namespace ulvar
