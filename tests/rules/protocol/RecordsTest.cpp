/*
 * Builds protocol records, turns them into JSON or back, and compares the text, the fields or the
 * result of a small method. Most cases need nothing but the record itself; the first one walks
 * through the kinds that EveryRecord lists. The lobby cases go further: they show that a full and
 * a compact lobby hold the same list of seats, and that unreadable settings are dropped while the
 * rest of the lobby survives.
 */
#include "rules/protocol/CompetitionRecords.h"
#include "rules/protocol/LeagueRecords.h"
#include "rules/protocol/LobbyRecords.h"
#include "rules/protocol/OnlineGames.h"
#include "rules/protocol/ServiceSignals.h"
#include "rules/protocol/WebReplies.h"
#include "tests/support/EveryRecord.h"
#include "tests/support/NewGames.h"

#include <gmock/gmock.h>
#include <cstring>

namespace ulvar {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(ProtocolRecordsTest, OfEveryKindSurviveJson) {
    // A kind brings the text of a new record and of a filled one. Comparing whole strings also
    // catches fields that change their order, which a comparison of values would miss.
    for (const RecordKind& kind : EveryRecord())
        for (const std::string& json : {kind.New, kind.Filled}) EXPECT_EQ(kind.Relay(json), json) << kind.Name;
    EXPECT_EQ(ToJson(UserLeagueState()),
              R"({"WantsToParticipateNextSeason":false,"TotalScore":0,"QualifiedForDivisionNumber":-1})");
    EXPECT_FALSE(DivisionRanking().OtherPlayers);
}

TEST(ProtocolRecordsTest, OfTheWebServiceSayWhereTheyGo) {
    EXPECT_EQ(ToJson(RegisterAccountCommand()),
              R"({"Account":null,"AlwaysNewUser":false,"DisplayName":null,"GamePrefix":null,"HttpVerb":1,)"
              R"("Command":"/api/Account"})");
    RegisterOrLoginUserWithVorleskAndSteamCommand command;
    // The inner command is absent until it is created here; nested in the outer one, it still
    // writes its own path.
    command.SteamBaseCommand.emplace();
    EXPECT_THAT(ToJson(command),
                HasSubstr(R"("SteamBaseCommand":{"GameId":"00000000-0000-0000-0000-000000000000","Ticket":null,)"
                          R"("GamePrefix":null,"Language":"Undefined","SteamName":null,)"
                          R"("Command":"services/HalvexAccount/RegisterOrLoginUserWithSteam"})"));
}

TEST(ProtocolRecordsTest, OfTheWebServiceTellRefusals) {
    const std::runtime_error error("No such name");
    EXPECT_EQ(EmptyApiReply().Refusal(), "");
    EXPECT_EQ(GuidApiReply(error).Refusal(), "No such name");
    EXPECT_EQ(RegisterNewUserWithMailReply("user", "password", "name").Refusal(), "");

    // A refusal leaves Error unset in this reply, so callers have to ask Refusal(), which is empty
    // on success.
    const RegisterNewUserWithMailReply refused(error);
    EXPECT_FALSE(refused.Error);
    EXPECT_EQ(refused.Refusal(), "No such name");
}

TEST(ProtocolRecordsTest, KnowWhereAnAccountWasLastOnline) {
    HalvexAccountInfo account;
    EXPECT_TRUE(account.GetAllAvailableGamePrefixes().empty());
    // The repeated prefix must update its entry instead of adding a second, and the order of first
    // appearance is kept.
    for (const char* prefix : {"ulvar", "other", "ulvar"})
        account.GamesInfo.SetLastOnline(prefix, [] { return DateTime{5, DateTimeKind::Utc}; });

    EXPECT_THAT(account.GetAllAvailableGamePrefixes(), ElementsAre("ulvar", "other"));
    EXPECT_THAT(
        account.GetAllAvailableGamePrefixesWithLastOnline([](DateTime time) { return std::to_string(time.Ticks); }),
        ElementsAre("ulvar|5", "other|5"));
    EXPECT_TRUE(account.GamesInfo.IsUsingGame("ulvar"));
    // Prefixes are compared with regard to upper and lower case.
    EXPECT_FALSE(account.GamesInfo.IsUsingGame("Ulvar"));
    EXPECT_THAT(ToJson(account), HasSubstr(R"("Games":["ulvar","other"])"));
}

TEST(ProtocolRecordsTest, OfLobbiesShareTheirSeats) {
    const DateTime now{7};
    Lobby lobby(SeatId(0), "name", GameType::Casual, false, true, 3, 0, 100, false, nullptr, now);
    // Of three seats the creator takes the first, and empty ids mark the two that are free.
    EXPECT_THAT(*lobby.Slots, ElementsAre(SeatId(0), Guid::Empty, Guid::Empty));
    EXPECT_THAT(*lobby.Reservation, ElementsAre(false, false, false));
    EXPECT_TRUE(lobby.Invites && !lobby.InvitesPerPlayer && !lobby.Id.IsEmpty());
    EXPECT_EQ(lobby.Created, now);

    const CompactLobby compact(lobby);
    // The compact lobby was made before this change and still shows it, because both point to one
    // list.
    lobby.Slots->at(2) = SeatId(1);
    EXPECT_EQ(compact.Slots->at(2), SeatId(1));
    // With no seats, not even the creator gets one.
    EXPECT_TRUE(Lobby(SeatId(0), "", GameType::Casual, false, true, 0, 0, 0, false, nullptr, now).Slots->empty());
}

TEST(ProtocolRecordsTest, OfLobbiesDoWithoutSettingsThatCannotBeRead) {
    CompactLobby lobby;
    lobby.GameSettings = std::make_shared<UlvarAdditionalData>();
    lobby.Created = DateTime{7};
    const std::string text = ToJson(lobby);
    // First an unknown type of settings, then a word where a number belongs.
    const std::pair<const char*, const char*> changes[] = {{"UlvarAdditionalData", "SomeOtherGameData"},
                                                           {"\"NumSectors\":0", "\"NumSectors\":\"many\""}};
    // The unchanged text does give settings, so their absence below comes from the changes.
    EXPECT_TRUE(FromJson<CompactLobby>(text).GameSettings);
    for (const auto& [before, after] : changes) {
        std::string changed = text;
        changed.replace(changed.find(before), std::strlen(before), after);
        const auto read = FromJson<CompactLobby>(changed);
        EXPECT_FALSE(read.GameSettings) << after;
        EXPECT_EQ(read.Created, lobby.Created);
    }
}

TEST(ProtocolRecordsTest, OfChatsCountTheirMessages) {
    ChatThread thread;
    // The number 99 is overwritten with the message's place in the thread, counted from 0.
    for (int i = 0; i < 3; ++i) thread.AddChatMessage({.MessageNumber = 99});
    EXPECT_EQ(thread.ChatMessages[0].MessageNumber, 0);
    EXPECT_EQ(thread.ChatMessages[2].MessageNumber, 2);
}

}  // namespace
}  // namespace ulvar
