/*
 * Ties the managers of the player pages together and hands them to QML. The constructor makes five
 * of them part of the profile and connects the replays to its signals. Parts() then wraps the
 * managers as scene parts, passing pointers to the members.
 */
#include "client/menu/profile/PeopleScreen.h"

namespace ulvar {

PeopleScreen::PeopleScreen() {
    for (Manager* part : std::initializer_list<Manager*>{&Friends, &Statistics, &Ranking, &Achievements, &Replays}) {
        part->BePartOf(Profile);
    }
    const auto load = [this] {
        // Open() keeps the tab, so loading the user's own profile with the replays open asks for
        // them again. OpenPerson() returns to the first tab before `shown`, so replays wait until
        // their tab is opened.
        if (Profile.CurrentTab() == static_cast<int>(ProfileManager::Tab::Replays))
            Replays.Load(Profile.Profile().HalvexId);
    };
    QObject::connect(&Profile, &ProfileManager::shown, &Replays, load);
    QObject::connect(&Profile, &ProfileManager::tabOpened, &Replays, load);
}

std::vector<ScenePart> PeopleScreen::Parts() {
    using enum SceneLayer;
    const auto part = [](SceneLayer layer, const char* element, auto& manager) {
        return ScenePart{layer, "Ulvar.Menu", element, {{"manager", QVariant::fromValue(&manager)}}};
    };
    ScenePart profile = part(Screens, "ProfilePage", Profile);
    profile.Properties.insert({{"friends", QVariant::fromValue(&Friends)},
                               {"statistics", QVariant::fromValue(&Statistics)},
                               {"ranking", QVariant::fromValue(&Ranking)},
                               {"achievements", QVariant::fromValue(&Achievements)},
                               {"replays", QVariant::fromValue(&Replays)},
                               {"avatarEditor", QVariant::fromValue(&AvatarEditor)}});
    // The avatar editor lies below the dialogs, because they explain its locked parts.
    return {profile, part(Screens, "MessagesPage", Messages), part(Panels, "AvatarEditor", AvatarEditor),
            part(Dialogs, "SmallProfile", Card)};
}

}  // namespace ulvar
