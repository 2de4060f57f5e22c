/*
 * Owns the managers of the player pages as plain members, so that they live and end together.
 */
#pragma once

#include "client/menu/games/ReplaysManager.h"
#include "client/menu/messages/MessagesManager.h"
#include "client/menu/profile/AchievementsManager.h"
#include "client/menu/profile/AvatarEditorManager.h"
#include "client/menu/profile/FriendsManager.h"
#include "client/menu/profile/RankingManager.h"
#include "client/menu/profile/SmallProfileManager.h"
#include "client/menu/profile/StatisticsManager.h"
#include "client/stage/Scene.h"

namespace ulvar {

/// The pages about players: profiles with all their tabs, and messages.
struct PeopleScreen {
    PeopleScreen();

    // Profile stays first: members are built in this order and destroyed in reverse, and managers
    // below take references to it. AvatarEditor also needs Ranking before it.
    ProfileManager Profile;
    FriendsManager Friends{Profile};
    StatisticsManager Statistics{Profile};
    RankingManager Ranking{Profile};
    AchievementsManager Achievements{Profile};
    ReplaysManager Replays;
    AvatarEditorManager AvatarEditor{Profile, Ranking};
    SmallProfileManager Card;
    MessagesManager Messages;

    std::vector<ScenePart> Parts();
};

}  // namespace ulvar
