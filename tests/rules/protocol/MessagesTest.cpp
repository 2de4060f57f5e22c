/*
 * Sends messages of all listed kinds through JSON and back and checks that type and content arrive
 * unchanged. Further tests cover batches of messages, messages recorded as actions of a turn,
 * input that must be refused or ignored, and constructors that look up their values in lists of
 * players. Types are found by the name in MessageType, or in $type within a turn.
 */
#include "rules/protocol/Messages.h"

#include "rules/model/Json.h"
#include "rules/protocol/GameMessages.h"
#include "rules/protocol/LobbyMessages.h"
#include "rules/protocol/ServiceMessages.h"
#include "rules/protocol/SocialMessages.h"
#include "tests/support/FilledRecord.h"

#include <gmock/gmock.h>

#include <set>

namespace ulvar {
namespace {

using testing::HasSubstr;
using testing::Not;

// The type list is passed only so that its types can be deduced. Each one is made and checked in
// turn, and its name goes into types, which the caller shares among several lists.
template <class... Messages>
void ExpectToArrive(TypeList<Messages...>, std::set<std::string>& types) {
    const auto expectSame = [](const auto& message) {
        const std::string json = MessageToJson(message);
        // Comes back as a pointer to a base class, so typeid of the pointed-to object tells which
        // type was really made.
        const auto received = MessageFromJson(json);
        ASSERT_TRUE(received) << json;
        EXPECT_EQ(typeid(*received), typeid(message)) << json;
        EXPECT_EQ(MessageToJson(*received), json);
    };
    // Takes the message by value, since Fill overwrites it. It is checked twice, empty and filled,
    // so both unset and set members make the journey.
    const auto expectEach = [&](auto message) {
        types.insert(message.MessageType.value());
        expectSame(message);
        Filler().Fill(message);
        expectSame(message);
    };
    (expectEach(Messages()), ...);
}

TEST(MessagesTest, OfEveryKindArriveAsTheyWereSent) {
    std::set<std::string> types;
    ExpectToArrive(AnswerMessages(), types);
    ExpectToArrive(GameMessages(), types);
    ExpectToArrive(SocialMessages(), types);
    ExpectToArrive(ServiceMessages(), types);
    ExpectToArrive(LobbyMessages(), types);
    // A set keeps equal names once, so two kinds sharing a name would lower the count. A new kind
    // of message has to raise this number.
    EXPECT_EQ(types.size(), 52u);
    // The names are part of the format and follow no single pattern of namespaces, so some of each
    // sort are written out here.
    EXPECT_THAT(types,
                testing::IsSupersetOf({"Halvex.Logic.Ulvar.Messages.Messages.RequestSavedIntegerMessage",
                                       "Halvex.Logic.Base.HalvexMessaging.NotifyEndTurnMessage",
                                       "Halvex.Logic.Base.HalvexMessaging.ParticipantCompetitionInteractionMessage",
                                       "Halvex.BaseLogic.HalvexMessaging.NotifyCustomTwoPlayerGameCreated",
                                       "Halvex.BaseLogic.HalvexMessaging.DiagnosticsNotification",
                                       "Halvex.BaseLogic.HalvexMessaging.Messages.NotifySurrenderActionStreamMessage",
                                       "Halvex.BaseLogic.HalvexMessaging.Messages_v2.NotifySerializedMessages",
                                       "Halvex.BaseLogic.HalvexMessaging.MatchMaking.StartGameStreamMessage"}));
}

TEST(MessagesTest, CarryOneKeyForAMemberThatHidesAnother) {
    NotifyEndOfGameRanking ranking;
    ranking.GamePrefix = "own";
    // The cast reaches the member of the base class, which the derived one hides. Writing both
    // would put the same key into the object twice.
    static_cast<HalvexMessageBase&>(ranking).GamePrefix = "hidden";
    const std::string json = MessageToJson(ranking);
    EXPECT_THAT(json, HasSubstr(R"("GamePrefix":"own")"));
    EXPECT_THAT(json, Not(HasSubstr("hidden")));
}

TEST(MessagesTest, ArriveTogetherAndAreReadOneByOne) {
    RequestCompleteIntegerListMessage numbered(SeatId(1), std::vector{5, 3});
    numbered.GameMessageNumber = 7;
    const Bytes batch = PackMessages({MessageToJson(numbered), MessageToJson(NotifyHeartbeatMessage())});

    const std::vector<std::string> texts = UnpackMessages(batch);
    ASSERT_EQ(texts.size(), 2u);
    EXPECT_THAT(texts[0], HasSubstr(R"("GameMessageNumber":7)"));
    // A number that was never set is left out, not written as null.
    EXPECT_THAT(texts[1], Not(HasSubstr("GameMessageNumber")));
    const auto answer = std::dynamic_pointer_cast<RequestCompleteIntegerListMessage>(MessageFromJson(texts[0]));
    ASSERT_TRUE(answer);
    EXPECT_EQ(answer->PlayerId, SeatId(1));
    EXPECT_EQ(answer->List, (std::vector{5, 3}));

    const std::string heartbeat = "Halvex.Logic.Base.HalvexMessaging.NotifyHeartbeatMessage";
    // An unknown type yields an empty pointer and no exception, so a receiver can pass over
    // messages it does not know.
    EXPECT_FALSE(MessageFromJson(R"({"MessageType":"Halvex.Nothing"})"));
    // One letter too many must not be taken for the known name, so the whole name has to match.
    EXPECT_FALSE(MessageFromJson(R"({"MessageType":")" + heartbeat + R"(s"})"));
    // A null is read as not set, the same as a missing key.
    EXPECT_FALSE(
        MessageFromJson(R"({"MessageType":")" + heartbeat + R"(","GameMessageNumber":null})")->GameMessageNumber);
    // Here the type is known but the id cannot be read, and that does throw.
    EXPECT_THROW(MessageFromJson(R"({"MessageType":")" + heartbeat + R"(","GameId":"nobody"})"), JsonError);
}

TEST(MessagesTest, OfARecordedTurnNameTheirTypes) {
    TurnStep turn;
    // Actions are held by pointers to different types, so the JSON has to name the type of each
    // one, with the assembly after a comma.
    turn.Actions = {std::make_shared<NotifyEndTurnMessage>(SeatId(0)), std::make_shared<RequestEndTurnMessage>()};
    const std::string json = ToJson(turn);
    EXPECT_THAT(json,
                HasSubstr(R"({"$type":"Halvex.Logic.Base.HalvexMessaging.NotifyEndTurnMessage, Halvex.BaseLogic",)"));
    EXPECT_THAT(json, HasSubstr(R"("Halvex.Logic.Ulvar.Messages.Messages.RequestEndTurnMessage, Halvex.Logic.Ulvar")"));
    EXPECT_EQ(ToJson(FromJson<TurnStep>(json)), json);
    EXPECT_THROW(FromJson<TurnStep>(R"({"Actions":[null]})"), JsonError);
    // The name is well formed but is not accepted as an action of a turn, so it must throw and not
    // leave a gap in the list.
    EXPECT_THROW(
        FromJson<TurnStep>(R"({"Actions":[{"$type":"Halvex.Logic.Ulvar.Model.PassAction, Halvex.Logic.Ulvar"}]})"),
        JsonError);
}

TEST(MessagesTest, TellWhatTheyWereMadeFrom) {
    const std::vector<HalvexAccountInfo> accounts = [] {
        std::vector<HalvexAccountInfo> list(3);
        for (int i = 0; i < 3; ++i) list[i].HalvexId = SeatId(i);
        return list;
    }();
    const std::vector<HalvexAccountInfo> players{accounts[0], accounts[1]};
    // Each case gives the own account, the expected index and the expected other account. Account
    // 2 is not among the players, so its index is -1 and the first player counts as the other.
    const std::vector<std::tuple<int, int, int>> cases{{0, 0, 1}, {1, 1, 0}, {2, -1, 0}};
    for (const auto& [own, index, other] : cases) {
        const MatchMakedGameCreatedStreamMessage created(SeatId(5), accounts[own], players, 60, "ulvar", nullptr, true);
        EXPECT_EQ(created.OwnPlayerIndex, index);
        EXPECT_EQ(created.OtherPlayerInfo, accounts[other]);
        EXPECT_TRUE(created.NewMatchMakingSystem);
    }

    // The creator stands second, so the names come out right only if the seats are searched by id
    // and not taken by place.
    const std::vector<PlayerIdNamePic> seats{{.Id = SeatId(0), .Name = "Invitee"},
                                             {.Id = SeatId(1), .Name = "Creator", .ImageUrl = "picture"}};
    const NotifyCustomTwoPlayerGameCreated created("ulvar", SeatId(5), SeatId(1), seats, nullptr);
    EXPECT_EQ(created.CreatorName, "Creator");
    EXPECT_EQ(created.CreatorPicture, "picture");
    EXPECT_EQ(created.InviteeName, "Invitee");
    EXPECT_EQ(created.GamePrefix, "ulvar");
    // SeatId(2) has no seat in the list, so there is no creator to name.
    EXPECT_THROW(NotifyCustomTwoPlayerGameCreated("ulvar", SeatId(5), SeatId(2), seats, nullptr), std::out_of_range);

    Dictionary<Guid, DateTime> dueTimes;
    dueTimes.Set(SeatId(0), {1});
    dueTimes.Set(SeatId(1), {2});
    // Must be the time of the given player, 2, and not the earliest of all, which would be 1.
    EXPECT_EQ(NotifyGameTurnTimeInfo({}, dueTimes, SeatId(1)).NextTurntimeInTicks, 2);
    EXPECT_THROW(NotifyGameTurnTimeInfo({}, dueTimes, SeatId(2)), std::out_of_range);
}

}  // namespace
}  // namespace ulvar
