/*
 * Fills a platform server with invented people, lobbies and chat lines. People go straight into
 * its accounts and come first, because lobbies and lines are then asked for in their names through
 * the server's own calls. One generator with a fixed seed makes all choices, so an additional draw
 * shifts those after it. An odd crowd gets strange names and settings at fixed intervals.
 */
#include "tests/platform/Crowd.h"

#include "tests/platform/GameStarts.h"

namespace ulvar {

namespace {

constexpr const char* crowdNames[]{"Ada",  "Bela", "Coro",  "Dunja", "Emil", "Fenna", "Gus",   "Hilde", "Ivo",
                                   "Jori", "Kim",  "Lotte", "Milo",  "Nour", "Odile", "Pavel", "Rika",  "Sol"};
constexpr const char* crowdPictures[]{"std", "28", "30", "31", "33", "35", "36", "faction-zerura", "faction-zivav"};
constexpr const char* crowdLines[]{"Anybody for three seats?", "Good game!", "Who plays ranked tonight?", "Hello all",
                                   "My lobby has one seat left. Ten sectors, no auction."};

/// Mark-up, no end, line breaks, another direction, nothing.
std::string OddName(int number) {
    const std::string names[]{"<b>Bold</b> <img src=\"x\"> &amp; <i>",
                              std::string(10'000, 'W'),
                              "Two\nlines\r\n\tand more",
                              "\u202Eשלום עולם",
                              "",
                              " "};
    // Goes round after six, so 7 gives the same name as 1.
    return names[static_cast<std::size_t>(number) % std::size(names)];
}

std::shared_ptr<IAdditionalGameData> SomeSettings(unsigned luck) {
    UlvarAdditionalData settings = GameStarts::UsualSettings(3);
    // A rule is on when two neighbouring bits are zero, one case in four. With luck 8, rules 0 and
    // 1 are on, 2 and 3 off, and those from 4 on are on again. The shift allows for 32 rules at
    // most.
    for (std::size_t rule = 0; rule < settings.OptionalRules->size(); ++rule)
        settings.OptionalRules->at(rule) = (luck >> rule) % 4 == 0;
    settings.NumSectors = 8 + static_cast<int>(luck % 3);
    // Uses the same remainder as the sectors, so ranked games here always have 8. Luck 7 leaves 1:
    // nine sectors, casual.
    settings.GameType = luck % 3 == 0 ? GameType::Ranked : GameType::Casual;
    return std::make_shared<UlvarAdditionalData>(settings);
}

std::shared_ptr<IAdditionalGameData> OddSettings(int number) {
    // Takes turns between no settings at all, settings of no kind, and a list with a single rule.
    if (number % 3 == 0) return nullptr;
    if (number % 3 == 1) return std::make_shared<EmptyAdditionalGameData>();
    auto settings = std::make_shared<UlvarAdditionalData>();
    settings->OptionalRules = {true};
    return settings;
}

/// Settings of no kind become those of a game that nobody here knows.
QByteArray WithUnknownKinds(const QByteArray& result) {
    EmptySignal envelope = FromJson<EmptySignal>(result.toStdString());
    std::string text = ZipHelper::UnzipText(envelope.C.value_or(Bytes()));
    const std::string_view known = EmptyAdditionalGameData::RecordName;
    bool isChanged = false;
    // The last part of the loop head runs only after a replacement, so the flag stays false when
    // the name never occurs, and the result goes back byte for byte without being packed again.
    for (std::size_t at = 0; (at = text.find(known, at)) != std::string::npos; isChanged = true)
        text.replace(at, known.size(), "SomeOtherGameData");
    if (!isChanged) return result;
    envelope.C = ZipHelper::ZipText(text);
    return QByteArray::fromStdString(ToJson(envelope));
}

}  // namespace

void Gather(PlatformServer& platform, const Crowd& crowd) {
    std::mt19937 luck(5);
    std::vector<Guid> people;
    for (int i = 0; i < crowd.People; ++i) {
        // Drawn even where an odd name replaces it, so the draws for people are the same in both
        // sorts of crowd.
        const std::string name = crowdNames[luck() % std::size(crowdNames)] + (" " + std::to_string(i + 1));
        const QString email = "crowd" + QString::number(i + 1);
        // Register gives null for an e-mail that is taken, so a platform can be filled like this
        // only once.
        Account& account = *platform.People.Register(email + "@example.org", email,
                                                     crowd.IsOdd && i % 20 == 0 ? OddName(i / 20) : name);
        account.IsAlwaysOnline = true;
        account.IsLookingForGame = luck() % 8 == 0;
        account.Profile.ProfilePicUrl = std::string("ulvar_") + crowdPictures[luck() % std::size(crowdPictures)];
        account.Profile.AvatarElements = {"avatars/" + *account.Profile.ProfilePicUrl};
        people.push_back(account.Profile.HalvexId);
    }
    // Without people the remainders below would divide by zero.
    if (people.empty()) return;

    const auto anybody = [&] { return people[luck() % people.size()]; };
    for (int i = 0; i < crowd.Lobbies; ++i) {
        const bool isOdd = crowd.IsOdd && i % 5 == 0;
        // Hosts take turns: with 25 people, lobby 25 belongs to the first one again.
        const Guid& host = people[static_cast<std::size_t>(i) % people.size()];
        const auto settings = SomeSettings(luck());
        const int seats = 2 + static_cast<int>(luck() % 3);
        const std::string name = platform.People.Find(host)->Profile.DisplayName.value_or("") + "'s lobby";
        const LobbySetupSignal setup(isOdd ? OddName(i / 5) : name, settings->GameType, luck() % 5 == 0, true, seats, 0,
                                     0, false, isOdd ? OddSettings(i / 5) : settings);
        const Guid lobby = platform.Ask(host, LobbyCalls::CreateLobby, setup).Lobby->Id;
        std::set<Guid> seated{host};
        // At most one guest fewer than there are seats, since the host has one: three seats get 0
        // to 2 guests.
        for (auto guests = luck() % static_cast<unsigned>(seats); guests > 0; --guests) {
            const Guid guest = anybody();
            // Somebody drawn twice is not seated again. The draw still counts, so the loop ends
            // even when there are fewer people than seats.
            if (seated.insert(guest).second)
                platform.Ask(guest, LobbyCalls::SetLobbySlot, {lobby, -1, {}, guest, false});
        }
    }
    for (int i = 0; i < crowd.Lines; ++i) {
        ChatThreadMessage line;
        line.Message = crowd.IsOdd && i % 10 == 0 ? OddName(i / 10) : crowdLines[luck() % std::size(crowdLines)];
        platform.Ask(anybody(), LobbyCalls::SendGlobalChatMessage, {{}, line});
    }
    // Set last, so the calls above ran without it.
    if (crowd.IsOdd) platform.Spoil = WithUnknownKinds;
}

}  // namespace ulvar
