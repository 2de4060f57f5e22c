#pragma once

#include "client/menu/options/AccountManagementManager.h"
#include "client/menu/options/MoreGamesManager.h"
#include "client/menu/options/OptionsManager.h"
#include "client/menu/options/ParentalGateManager.h"
#include "client/menu/options/PrivacySignerManager.h"
#include "client/menu/options/ReportBugManager.h"
#include "client/stage/Scene.h"

#include <optional>

namespace ulvar {

/// What people set, agree to and tell us.
struct OptionsRoom {
    OptionsRoom();

    ReportBugManager Reports;
    PrivacySignerManager Privacy;
    ParentalGateManager Gate;
    AccountManagementManager Account;
    /// Where there is a publisher, its games take their place.
    std::optional<MoreGamesManager> MoreGames;
    OptionsManager Options;

    /// A game has opened by itself. What people have written is kept, and what they have to agree to comes back.
    void CloseDialogs();

    std::vector<ScenePart> Parts();
};

}  // namespace ulvar
