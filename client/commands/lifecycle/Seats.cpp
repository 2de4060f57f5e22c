#include "client/commands/lifecycle/Seats.h"

#include "client/core/ParameterHolder.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/elements/AvatarKeys.h"
#include "client/elements/PlayerNames.h"
#include "client/foundation/GameParameters.h"
#include "rules/base/Collections.h"

#include <QRandomGenerator>
#include <algorithm>

namespace ulvar {

namespace {

constexpr int GuestPictures = 9;

/// Whether the name is a computer player's, such as "Juno (Hard)". In games of earlier versions only the names tell
/// which seats are the computer's.
bool HasComputersName(const Player& player) {
    return player.Name.find('(') != std::string::npos && LevelOfComputer(player) >= 0;
}

/// Whether the player is a guest. The name may be in another language than today's, but then the guest has a picture.
bool IsGuest(const Player& player) {
    const QString name = QString::fromStdString(player.Name);
    if (name == Translate("Game/Guest") || name == "Guest") return true;
    // The account may have had one of the guests' pictures, too.
    return name != Prefs().GetString(pref::ProfileName) &&
           AvatarKeys::AreOfGuest(AvatarKeys::OfLocalPlayer(player.AvatarElements));
}

void Give(Player& player, const QString& picture, int rank = 0) {
    player.ImageUrl = picture.toStdString();
    player.AvatarElements = {"avatars/" + *player.ImageUrl};
    player.AvatarRank = rank;
}

void GiveAccountsPicture(Player& player) {
    Give(player, Prefs().GetString(pref::ProfileImage, ParameterHolder::GetStandardAvatarName()),
         Prefs().GetInt(pref::AvatarRank, 0));
    player.AvatarElements.emplace();
    for (const QString& key : AvatarKeys::own()) player.AvatarElements->push_back(key.toStdString());
    if (player.AvatarElements->empty()) {
        player.AvatarElements = {"avatars/" + ParameterHolder::GetStandardAvatarName().toStdString()};
    }
}

void GiveComputersPicture(Player& player) {
    const int level = LevelOfComputer(player);
    if (level < 0) return Give(player, ParameterHolder::GetStandardAvatarName());
    Give(player, "AI_" + QString::number(level), RankOfComputer(level));
}

}  // namespace

void Seats::TakeAgain(GameData& game) {
    const auto& players = game.Data->Players;
    const bool isMarked = std::ranges::any_of(players, [](const auto& entry) { return entry.second.IsAI; });
    game.LocalPlayers.clear();
    game.AiPlayers.clear();
    for (const auto& [id, player] : players) {
        const bool isComputer = isMarked ? player.IsAI : HasComputersName(player);
        (isComputer ? game.AiPlayers : game.LocalPlayers).push_back(id);
    }
}

void Seats::GivePictures(GameData& game) {
    for (auto& [id, player] : game.Data->Players) {
        if (Contains(game.AiPlayers, id)) {
            GiveComputersPicture(player);
        } else if (!IsGuest(player)) {
            GiveAccountsPicture(player);
        } else if (!player.ImageUrl) {
            Give(player,
                 ParameterHolder::Prefix + '_' + QString::number(QRandomGenerator::global()->bounded(GuestPictures)));
        }
    }
}

}  // namespace ulvar
