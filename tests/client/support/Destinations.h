/*
 * Sets up a program beside a platform of its own, and lists the places in it that a test can
 * visit. Destinations gives named functions that bring a program to a page or dialog; Device owns
 * the program, the platform and the accounts, and its Go runs one of those functions and lets the
 * screen settle. SignIn waits until the chosen account is known, and RunOut forgets it again. Time
 * moves with the loop that is handed in, which has to outlive the Device.
 */
#pragma once

#include "client/core/Preferences.h"
#include "client/program/Program.h"
#include "client/stage/Modal.h"
#include "tests/client/support/WholePlatform.h"
#include "tests/platform/MadeUpPeople.h"

#include <QCoreApplication>
#include <QTemporaryDir>
#include <QTest>
#include <functional>
#include <string>
#include <vector>

namespace ulvar {

inline bool AsksForName(Program& program) { return program.Identity.Credentials.Panel()->Current() == "Enter"; }

/// Every page of the menu, and every dialog that shows something of an account. The way to each works from anywhere.
struct Destination {
    std::string Name;
    std::function<void(Program& program)> Go;
};

inline std::vector<Destination> Destinations() {
    const auto onTab = [](MenuTab page, int number) {
        // Copies page and number, as the function is called after onTab has returned.
        return [=](Program& program) {
            program.Menu.Screen.GoToTab(page);
            // While the sign-in panel is up, no tab within the page is chosen, and the visit ends
            // at that panel.
            if (AsksForName(program)) return;
            if (page == MenuTab::Tutorial) program.Tutorial.Learn.choose(number);
            if (page == MenuTab::Profile) program.Menu.People.Profile.chooseTab(number);
            if (page == MenuTab::Lobbys) program.Menu.Lobbies.Page.chooseTab(number);
            if (page == MenuTab::RunningGames) program.Menu.Running.chooseTab(number);
        };
    };
    std::vector<Destination> places{{"friends' seats",
                                     [](Program& program) {
                                         program.Menu.Seats.InitCustomGame();
                                         program.Menu.Screen.GoToTab(MenuTab::NewGame3);
                                     }},
                                    {"seats at this device",
                                     [](Program& program) {
                                         program.Menu.Screen.GoToTab(MenuTab::NewGame3);
                                         program.Menu.Seats.InitLocalGame();
                                     }},
                                    {"controls", onTab(MenuTab::Tutorial, 1)},
                                    {"questions", onTab(MenuTab::Tutorial, 2)},
                                    {"ranked games", onTab(MenuTab::RunningGames, 0)},
                                    {"casual games", onTab(MenuTab::RunningGames, 1)},
                                    {"tournaments", onTab(MenuTab::RunningGames, 3)},
                                    {"profile", onTab(MenuTab::Profile, 0)},
                                    {"friends", onTab(MenuTab::Profile, 1)},
                                    {"ranking", onTab(MenuTab::Profile, 2)},
                                    {"replays", onTab(MenuTab::Profile, 3)},
                                    {"everybody's chat", onTab(MenuTab::Lobbys, 0)},
                                    {"lobbies", onTab(MenuTab::Lobbys, 1)},
                                    {"new lobby", onTab(MenuTab::Lobbys, 2)},
                                    {"own lobbies", onTab(MenuTab::Lobbys, 3)},
                                    {"new tournament", [](Program& program) { program.Menu.Tournament.Init({}); }},
                                    {"waiting for games",
                                     [](Program& program) {
                                         program.Menu.Screen.GoToTab(MenuTab::NewGame1);
                                         program.Menu.Lobbies.Ranked.Init(false);
                                     }},
                                    {"merging accounts", [](Program& program) { program.Identity.Merger.Show(); }}};
    // Takes in the tabs without an entry above as well, and one added before Count comes along by
    // itself. Some places appear twice: Profile with number 0 is both "profile" and a numbered
    // page.
    for (int page = 0; page < static_cast<int>(MenuTab::Count); page++) {
        places.push_back({"page " + std::to_string(page), onTab(static_cast<MenuTab>(page), 0)});
    }
    return places;
}

/// A program in which somebody is about to sign in, on a platform full of people.
struct Device {
    explicit Device(FrameLoop& clock, bool isPhone = false) : loop(clock) {
        // Qt on Linux looks for its data folder under XDG_DATA_HOME, so this has to be set before
        // the program is made.
        qputenv("XDG_DATA_HOME", folder.path().toUtf8());
        // Both live outside the Device, so what an earlier test left there is cleared before the
        // new program can read it.
        Prefs() = {};
        Secrets() = {};
        Prefs().SetInt(pref::DesktopView, !isPhone);
        Prefs().SetInt("FirstTime", 0);
        Prefs().SetInt("HideScenarioUpdate", 1);
        program = std::make_unique<Program>();
        platform = std::make_unique<WholePlatform>();
        // The ids are stored in the order of names, so that one index finds both the name and the
        // id in SignIn.
        for (const char* name : names) {
            people.push_back(platform->Server.People.Register(name, "secret", name)->Profile.HalvexId);
        }
        MakeUpPeople(platform->Server, people[0]);
        // The second person gets a friend as well, accepted from both sides. That account isn't
        // added to people, so SignIn can't choose it.
        const Guid friendOfSecond = platform->Server.People.Register("Ravenna", "secret", "Ravenna")->Profile.HalvexId;
        platform->Server.Known.Accept(people[1], friendOfSecond);
        platform->Server.Known.Accept(friendOfSecond, people[1]);
        Options<LoginOptions>().DisableSteam = true;
        ConnectionOptions& connection = Options<ConnectionOptions>();
        // This has to wait until the platform exists, as the address comes from its server.
        connection.IdentitySettings.TokenEndpoint = platform->Server.Url() + "/connect/token";
        connection.IdentitySettings.ClientId = "ulvar";
        program->Menu.Intro.SkipAll();
        loop.RunFor(2);
    }

    /// As people do, on any page that needs to know who they are.
    void SignIn(int person) {
        if (!AsksForName(*program)) program->Menu.Screen.GoToTab(MenuTab::Profile);
        program->Identity.Credentials.login(names[person], "secret");
        // The loop stands still unless it is turned, so each check runs a frame before it looks.
        // qWaitFor handles Qt's events in between, for up to 60 seconds of real time.
        const auto isKnown = [&] {
            loop.RunFrame();
            return program->Identity.Identity.HalvexId() == people[person];
        };
        constexpr int mostMilliseconds = 60'000;
        EXPECT_TRUE(QTest::qWaitFor(isKnown, mostMilliseconds));
        loop.RunFor(1);
    }
    /// The platform no longer takes the sign-in, and the next call asks for another one.
    void RunOut() {
        program->Identity.Identity.ForgetSignIn();
        program->Identity.Identity.RegisterOrLogin();
        EXPECT_TRUE(AsksForName(*program));
    }
    void Go(const Destination& place) {
        Modal::LeaveScreen();
        place.Go(*program);
        // QML's own movements begin with the next event.
        QCoreApplication::processEvents();
        loop.RunFor(1);
    }

    static constexpr const char* names[]{"Miravale", "Tomasin"};

    FrameLoop& loop;
    // Declared before program and platform, so it is destroyed after them and the folder is still
    // there while they shut down.
    QTemporaryDir folder;
    std::unique_ptr<Program> program;
    /// It comes last, so that everybody finds this one.
    std::unique_ptr<WholePlatform> platform;
    std::vector<Guid> people;
};

}  // namespace ulvar
