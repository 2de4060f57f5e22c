/*
 * Connects the lobby calls that clients make to the methods of one Lobbies object. AddLobbyCalls
 * registers a handler for each call; the handler unpacks the signal, asks or changes the lobbies
 * in the name of the calling account and wraps the result in a reply. Lists are built in two
 * steps, by selecting lobbies with a condition and then turning them into compact entries for the
 * account that asks. Small helpers register those calls that differ in nothing but the method they
 * perform.
 */
#include "client/core/ToQString.h"
#include "tests/platform/GameStarts.h"
#include "tests/platform/Lobbies.h"

#include <QString>

namespace ulvar {

namespace {

/// Whether the searcher's text stands in the name, whatever the letters' case.
bool Holds(const Text& name, const Text& wanted) {
    // The search text loses its outer blanks first, so " moon " finds "Blue Moon". An empty text
    // stands in every name and thus filters nothing.
    return ToQString(name).contains(ToQString(wanted).trimmed(), Qt::CaseInsensitive);
}

bool AsksForSettings(const UlvarAdditionalDataFilter& filter) {
    return filter.GameType || filter.NumSectors || filter.Challenge || filter.ChallengeStars ||
           filter.FactionSelectionMethod || filter.Factions ||
           Contains(filter.OptionalRules.value_or(std::vector<bool>()), true);
}

bool HasWantedSettings(const Lobby& lobby, const LobbyFilterSignal& wanted) {
    const UlvarAdditionalDataFilter* filter = wanted.GameSettingsFilter.get();
    // Without a real wish the settings aren't compared at all, and every lobby passes.
    if (!filter || !AsksForSettings(*filter)) return true;
    return BackendGameLogicController::CompareAdditionalGameData(
        filter, dynamic_cast<const UlvarAdditionalData*>(wanted.GameSettings.get()),
        dynamic_cast<const UlvarAdditionalData*>(lobby.GameSettings.get()));
}

// Reserved seats hold an id and so don't count as free. A lobby whose last open seat is reserved
// is therefore full for the filter.
auto FreeSeats(const Lobby& lobby) { return std::ranges::count(*lobby.Slots, Guid::Empty); }

void Sort(std::vector<const Lobby*>& lobbies, LobbySortingMode mode, bool ascending) {
    // Ids are random, and so is their order.
    if (mode == LobbySortingMode::Random) return;
    // Lobbies arrive in the order of their ids, and the stable sort keeps that order among those
    // with equally many free seats.
    std::ranges::stable_sort(lobbies, [&](const Lobby* one, const Lobby* other) {
        // Swapping the two sides turns the order round without reversing ties. Unswapped, the
        // newest lobby or the one with the fewest free seats comes first.
        if (ascending) std::swap(one, other);
        return mode == LobbySortingMode::Newest ? one->Created.Ticks > other->Created.Ticks
                                                : FreeSeats(*one) < FreeSeats(*other);
    });
}

}  // namespace

void PlatformServer::AddLobbyCalls() {
    // The handlers capture this pointer by value, and their copies keep the lobbies alive after
    // this method has returned.
    const auto lobbies = std::make_shared<Lobbies>(*this);

    // Who is there

    const auto online = [=, this] {
        std::vector<LobbyPlayer> people;
        for (const auto& [id, account] : People.All())
            if (IsOnline(id)) people.push_back(lobbies->Describe(id));
        return people;
    };
    On(LobbyCalls::OnlinePlayers, [=](const Guid&, const EmptySignal&) {
        PlayerListReplySignal reply;
        reply.Players = online();
        return reply;
    });
    On(LobbyCalls::SetLookingForGame, [this](const Guid& account, const BoolSignal& isLooking) {
        People.Find(account)->IsLookingForGame = isLooking.Value;
        return EmptySignal();
    });

    // Lists

    const auto select = [=](const auto& isWanted) {
        // The pointers lead into the stored lobbies and are valid only until one of these is
        // closed, so they are used up within the same call and not kept.
        std::vector<const Lobby*> selected = lobbies->All();
        std::erase_if(selected, [&](const Lobby* lobby) { return !isWanted(*lobby); });
        return selected;
    };
    const auto list = [](const Guid& account, const std::vector<const Lobby*>& selected) {
        CompactLobbyListReplySignal reply;
        // Creates the list even if no lobby is selected, so the reply then holds an empty list
        // rather than none.
        reply.Lobbys.emplace();
        for (const Lobby* lobby : selected)
            reply.Lobbys->emplace_back(*lobby).Invited = Lobbies::IsInvited(account, *lobby);
        return reply;
    };
    const auto isPublic = [](const Lobby& lobby) { return lobby.OpenForPublic; };
    const auto isOf = [](const Guid& account) {
        // The account is copied into the condition because the returned lambda outlives the
        // parameter.
        return [account](const Lobby& lobby) {
            return Contains(*lobby.Slots, account) || Lobbies::IsInvited(account, lobby);
        };
    };
    On(LobbyCalls::PublicLobbys,
       [=](const Guid& account, const EmptySignal&) { return list(account, select(isPublic)); });
    On(LobbyCalls::MyLobbys,
       [=](const Guid& account, const EmptySignal&) { return list(account, select(isOf(account))); });
    On(LobbyCalls::FilterPublicLobbys, [=, this](const Guid& account, const LobbyFilterSignal& filter) {
        std::vector<const Lobby*> found = select([&](const Lobby& lobby) {
            const int seats = static_cast<int>(lobby.Slots->size());
            const auto isFriend = [&](const Guid& seat) { return Known.AreFriends(account, seat); };
            // Conditions the client leaves unset let every lobby through. A MaxSlots of 0 means no
            // upper bound: with MinSlots 3 and MaxSlots 0, lobbies of three and four seats are
            // found. Private lobbies stay out even for those invited to them.
            return lobby.OpenForPublic && Holds(lobby.Name, filter.Name) && seats >= filter.MinSlots &&
                   (filter.MaxSlots == 0 || seats <= filter.MaxSlots) &&
                   (!filter.LobbiesWithFriends || std::ranges::any_of(*lobby.Slots, isFriend)) &&
                   (!filter.FilterType || lobby.GameType == filter.Type) &&
                   (!filter.FilterFastMode || lobby.FastMode == filter.FastMode) && HasWantedSettings(lobby, filter) &&
                   (!filter.HideFull || FreeSeats(lobby) > 0);
        });
        Sort(found, filter.SortingMode, filter.Ascending);
        return list(account, found);
    });
    On(LobbyCalls::LobbysInfo, [=](const Guid& account, const EmptySignal&) {
        // Counts with the same conditions that the lists use, so numbers and lists agree. The
        // counts overlap: an invitation is part of MyLobbysCount as well as of MyInvitesCount.
        const auto count = [&](const auto& isWanted) { return static_cast<int>(select(isWanted).size()); };
        LobbysInfoReplySignal reply;
        reply.OnlinePlayersCount = static_cast<int>(online().size());
        reply.PublicLobbysCount = count(isPublic);
        reply.HostedLobbysCount = count([&](const Lobby& lobby) { return lobby.Host == account; });
        reply.MyLobbysCount = count(isOf(account));
        reply.MyInvitesCount = count([&](const Lobby& lobby) { return Lobbies::IsInvited(account, lobby); });
        return reply;
    });

    // One lobby

    const auto show = [=](const Lobby& lobby) {
        LobbyReplySignal reply;
        // The reply holds a copy of the lobby, so later changes don't reach it; clients learn of
        // those through the news.
        reply.Lobby = lobby;
        reply.Players = lobbies->PeopleOf(lobby);
        return reply;
    };
    // The signal's type is left open, so one helper serves methods that take different signals.
    // What the method throws passes on to the caller of the handler.
    const auto change = [=, this](const auto& call, auto perform) {
        On(call, [=](const Guid& account, const auto& signal) {
            ((*lobbies).*perform)(account, signal);
            return EmptySignal();
        });
    };
    // Does the same for methods that want just the lobby's id, which is unpacked from its signal
    // here.
    const auto end = [=, this](const auto& call, void (Lobbies::*perform)(const Guid& account, const Guid& lobby)) {
        On(call, [=](const Guid& account, const GuidSignal& lobby) {
            ((*lobbies).*perform)(account, lobby.Guid);
            return EmptySignal();
        });
    };
    On(LobbyCalls::CreateLobby,
       [=](const Guid& account, const LobbySetupSignal& setup) { return show(lobbies->Create(account, setup)); });
    // Asking for a lobby also makes the account a watcher, so it keeps receiving news until it
    // quits.
    On(LobbyCalls::Lobby,
       [=](const Guid& account, const GuidSignal& lobby) { return show(lobbies->Watch(account, lobby.Guid)); });
    // Quitting merely ends the watching. A seat or an invitation remains, and giving up a seat
    // takes SetLobbySlot.
    end(LobbyCalls::QuitLobby, &Lobbies::StopWatching);
    end(LobbyCalls::CloseLobby, &Lobbies::Close);
    On(LobbyCalls::SetLobbySlot, [=](const Guid& account, const LobbySlotSignal& signal) {
        // Clients that sent -1 learn from this number which seat they got.
        return IntegerSignal(lobbies->SetSeat(account, signal));
    });
    change(LobbyCalls::LobbyInvite, &Lobbies::Invite);
    change(LobbyCalls::SetLobbyGameSettings, &Lobbies::SetGameSettings);
    On(LobbyCalls::CreateCasualGame, [=](const Guid& account, const GuidSignal& lobby) {
        // The kind is passed along so that Start can refuse a lobby made for the other one.
        return GuidSignal(lobbies->Start(account, lobby.Guid, GameType::Casual));
    });
    On(LobbyCalls::CreateRankedGame, [=](const Guid& account, const GuidSignal& lobby) {
        return GuidSignal(lobbies->Start(account, lobby.Guid, GameType::Ranked));
    });

    // Chats

    On(LobbyCalls::GlobalChat, [=](const Guid&, const EmptySignal&) {
        ChatThreadSignal reply;
        reply.ChatThread = lobbies->GlobalChat();
        return reply;
    });
    change(LobbyCalls::SendGlobalChatMessage, &Lobbies::SayToAll);
    change(LobbyCalls::SendLobbyChatMessage, &Lobbies::Say);
}

}  // namespace ulvar
