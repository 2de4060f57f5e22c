#pragma once

#include "client/core/Preferences.h"
#include "client/program/Program.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/client/support/SignedIn.h"
#include "tests/client/support/WholePlatform.h"

namespace ulvar {

/// Somebody sits at the whole program, and a platform knows them.
class VisitorTest : public ScreenTest {
protected:
    explicit VisitorTest(const char* name) {
        Prefs().SetInt("FirstTime", 0);
        Prefs().SetInt("Speed", 4);
        Prefs().SetInt("WatchReplay", 0);
        program = std::make_unique<Program>();
        platform = std::make_unique<WholePlatform>();
        identity = std::make_unique<SignedIn>();
        identity->Id = me = Register(name);
        program->Menu.Intro.SkipAll();
        loop.RunFor(2);
    }

    Guid Register(const char* name) {
        Account& account = *platform->Server.People.Register(name, "secret", name);
        account.IsAlwaysOnline = true;
        account.Profile.GamesInfo.SetLastOnline("ulvar", FrameLoop::UtcNow);
        return account.Profile.HalvexId;
    }

    std::unique_ptr<Program> program;
    /// They come after the program's own, so that everybody finds these.
    std::unique_ptr<WholePlatform> platform;
    std::unique_ptr<SignedIn> identity;
    Guid me;
};

}  // namespace ulvar
