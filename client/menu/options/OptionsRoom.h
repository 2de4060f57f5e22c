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

/// The options, the legal texts, the account's panel and problem reports.
struct OptionsRoom {
    OptionsRoom();

    ReportBugManager Reports;
    PrivacySignerManager Privacy;
    ParentalGateManager Gate;
    AccountManagementManager Account;
    /// The page with other games. It is missing if there is a publisher, whose page takes its place.
    std::optional<MoreGamesManager> MoreGames;
    OptionsManager Options;

    std::vector<ScenePart> Parts();
};

}  // namespace ulvar
