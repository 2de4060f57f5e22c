/*
 * Searches the platform for players by name, lists them, and sends friend requests once the user
 * has confirmed. search() empties the list, calls the platform, asks for the friends and only then
 * fills found_. Update() turns found_ into the rows for QML. It can run again alone after a change
 * of friendships, since it looks each account up in ProfileRepo anew.
 */
#include "client/menu/profile/PlayerSearchManager.h"

#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/foundation/dialogs/Message.h"
#include "client/menu/people/Friendships.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"
#include "client/ports/tutorial/Tutorial.h"

#include <algorithm>

namespace ulvar {

namespace {

constexpr int FewestLetters = 3;
/// The term for the address of a video. Not every edition has one.
const QString HelpVideo = "Tutorial/" + QStringLiteral("Controls_Video_URL_0");

// Someone whom ProfileRepo knows but who isn't a friend yet is no stranger either.
bool IsStranger(const Guid& id) { return id != OwnId() && !ports::ProfileRepo::Instance().Find(id); }

}  // namespace

void PlayerSearchManager::clear() {
    BeginVisit();
    isSearching_ = false;
    line_.clear();
    found_.clear();
    Update();
    Q_EMIT changed();
}

void PlayerSearchManager::search(const QString& name) {
    // Clearing comes before the length check, so a name that is too short also removes the old
    // results.
    clear();
    const QString wanted = name.trimmed();
    if (wanted.size() < FewestLetters) return ShowMessage(Translate("Profile/SearchTooShort"));
    isSearching_ = true;
    Q_EMIT changed();
    const auto finish = [this](const QString& line, std::vector<HalvexAccountInfo> found) {
        isSearching_ = false;
        line_ = line;
        Show(std::move(found));
        Q_EMIT changed();
    };
    ports::Platform::Instance()
        .Call(SocialCalls::SearchForUsersWithDisplayName, StringSignal(wanted.toStdString()))
        .Fail(this, [=] { finish(Translate("Profile/SearchFailed"), {}); })
        .Done(this, [=, this](const SearchForUsersWithDisplayNameAnswerSignal& reply) {
            const auto found = reply.Users.value_or(std::vector<HalvexAccountInfo>());
            // IsStranger() and the lines in the rows depend on the friends. Always() lets the
            // results appear even if the friends can't be loaded.
            ports::ProfileRepo::Instance().MyFriends().Always(
                this, [=] { finish(found.empty() ? Translate("Profile/NobodyFound") : QString(), found); });
        });
}

void PlayerSearchManager::Show(std::vector<HalvexAccountInfo> found) {
    // Players whom the user can ask come first, in the reverse order of the platform's answer.
    const auto known = std::ranges::stable_partition(
        found, [](const HalvexAccountInfo& account) { return IsStranger(account.HalvexId); });
    std::reverse(found.begin(), known.begin());
    found_ = std::move(found);
    Update();
}

// Keeps the order of found_, so a player who has just been asked stays in place until the next
// search.
void PlayerSearchManager::Update() {
    std::vector<Person> rows;
    for (const HalvexAccountInfo& account : found_) {
        Person person = Person::From(account);
        person.IsStranger = IsStranger(account.HalvexId);
        // The line only says what a friendship still waits for.
        const auto known = ports::ProfileRepo::Instance().Find(account.HalvexId);
        person.Line = known && !known->IsFriend() ? Person::From(*known).Line : QString();
        person.IsOnline = false;
        rows.push_back(std::move(person));
    }
    rows_.Set(std::move(rows));
}

void PlayerSearchManager::add(const QString& id) {
    const auto account =
        std::ranges::find(found_, Guid::Parse(id.toStdString()).value_or(Guid::Empty), &HalvexAccountInfo::HalvexId);
    if (account == found_.end()) return;
    // The question gets its own copy, because another search may replace found_ before the user
    // answers.
    const FriendInfo person = Friendships::PersonOf(*account);
    ports::YesNoActionPanelManager::Instance()
        .Show({Translate("Profile/ConfirmAddFriend").arg(NameInSentence(person.DisplayName))})
        .Done(Anywhere(), [=, this](bool yes) {
            if (!yes) return;
            const Promise<> answer = Friendships::Ask(person);
            // Emitted once when the request has been made and once when it ends, whether or not it
            // succeeded.
            Q_EMIT asked();
            answer.Always(Anywhere(), [this] { Q_EMIT asked(); });
        });
}

bool PlayerSearchManager::HasHelp() const { return HasText(HelpVideo); }

void PlayerSearchManager::showHelp() { ports::VideoPlayerManager::Instance().Show(Translate(HelpVideo), false); }

}  // namespace ulvar
