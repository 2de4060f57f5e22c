/*
 * Owns the objects for signing in and for profiles, and wires them together by reference in their
 * initializers. Members are built from top to bottom and destroyed in reverse, so whatever takes a
 * reference must stand below what it refers to: Tokens below Store, Login below Coordinator and
 * Strategy. Parts hands the scene pointers to some members, so the room must outlive their use
 * there.
 */
#pragma once

#include "client/identity/people/AccountMerger.h"
#include "client/identity/people/ProfilePicsRepo.h"
#include "client/identity/people/ProfileRepo.h"
#include "client/identity/signin/DesktopLogin.h"
#include "client/identity/signin/HalvexIdentityManager.h"
#include "client/stage/Scene.h"

namespace ulvar {

/// Signing in, and the profiles of the user and of other players.
struct IdentityRoom {
    TokenStore Store;
    TokenDownloader Tokens{Store};
    ApiClient Accounts;

    InfoPanelManager Info;
    RegisterPanelManager Registration{Accounts, Info};
    CredentialsPanelManager Credentials{Registration};

    SteamOrEmailLoginStrategy Strategy{Credentials, Accounts, Tokens};
    AccessTokenCoordinator Coordinator{Store, Tokens, Strategy};
    LoginManager Login{Store, Coordinator, Strategy, Info};
    HalvexIdentityManager Identity{Store, Coordinator, Login, Credentials};

    ProfileRepo Profiles;
    ProfilePicsRepo Pictures;
    AccountMerger Merger;

    std::vector<ScenePart> Parts();
};

}  // namespace ulvar
