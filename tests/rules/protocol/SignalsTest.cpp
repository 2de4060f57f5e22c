/*
 * Sends signals through JSON and through envelopes and checks what arrives, what is refused and
 * what is kept out of logs. Signals that hold other objects name their type in the text, and
 * reading accepts just the types that fit the place. Pack and Unpack belong together: the first
 * turns a payload into an envelope of the same class, the second restores it.
 */
#include "rules/protocol/AccountSignals.h"
#include "rules/protocol/ChatSignals.h"
#include "rules/protocol/CompetitionSignals.h"
#include "rules/protocol/GameSignals.h"
#include "rules/protocol/GeneralSignals.h"
#include "rules/protocol/LobbySignals.h"
#include "rules/protocol/ServiceSignals.h"
#include "tests/support/NewGames.h"

#include <gmock/gmock.h>

namespace ulvar {
namespace {

using testing::HasSubstr;
using testing::ThrowsMessage;

TEST(SignalsTest, OfAnEndedTurnHoldAnswersOnly) {
    const EndTurnSignal turn({std::make_shared<RequestCompleteIntegerSignal>(SeatId(0), 4)});
    const std::string json = ToJson(turn);
    const std::string type = "Halvex.Logic.Ulvar.Messages.Signals.RequestCompleteIntegerSignal, Halvex.Logic.Ulvar";
    EXPECT_THAT(json, HasSubstr(R"("Signals":[{"$type":")" + type + R"(","GamePrefix":null,"C":null,)"));
    // The list is declared with a general type, so the cast shows that reading created the signal
    // named in the text.
    const auto received = FromJson<EndTurnSignal>(json).Signals.value();
    EXPECT_EQ(dynamic_cast<RequestCompleteIntegerSignal&>(*received.at(0)).Integer, 4);

    // A known signal that isn't an answer is refused just like null and an object without a type.
    const std::string other = "Halvex.Logic.Ulvar.Messages.Signals.EndTurnSignal, Halvex.Logic.Ulvar";
    for (const std::string& refused : {std::string("null"), std::string("{}"), R"({"$type":")" + other + R"("})"})
        EXPECT_THROW(FromJson<EndTurnSignal>(R"({"Signals":[)" + refused + "]}"), JsonError) << refused;
}

// A profile also shows how its account does in the platform's other games.
TEST(SignalsTest, HoldStatisticsOfAnyGame) {
    // Puts the given type name into a reply and reads the wins back, so the cases below differ in
    // that name alone.
    const auto winsOf = [](const std::string& type) {
        return FromJson<StatisticsReplySignal>(R"({"GameStatistics":{"$type":")" + type + R"(","WonMatches":3}})")
            .GameStatistics->WonMatches;
    };
    EXPECT_EQ(winsOf("Halvex.Logic.Ulvar.Model.Statistics, Halvex.Logic.Ulvar"), 3);
    EXPECT_EQ(winsOf("Halvex.Logic.Base.DummyStatistics, Halvex.BaseLogic"), 3);
    EXPECT_THROW(winsOf("Halvex.Logic.Base.OtherStatistics, Halvex.BaseLogic"), JsonError);
}

TEST(SignalsTest, RefuseGamesThatCannotBePlayed) {
    EXPECT_THAT([] { FromJson<GameReplySignal>(R"({"Game":{}})"); },
                ThrowsMessage<JsonError>(HasSubstr("cannot be played")));
}

TEST(SignalsTest, TravelInEnvelopes) {
    RemoveReplayFromAccountSignal payload("ulvar", SeatId(1));
    // Packing changes its argument as well: these bytes are gone from the payload afterwards.
    payload.C = Bytes{1};
    payload.GameId = SeatId(2);
    const RemoveReplayFromAccountSignal envelope = Pack(payload);
    EXPECT_FALSE(payload.C);
    // The outside of the envelope shows neither prefix nor game; both return with Unpack.
    EXPECT_FALSE(envelope.GamePrefix);
    EXPECT_TRUE(envelope.GameId.IsEmpty());

    const auto received = Unpack(FromJson<RemoveReplayFromAccountSignal>(ToJson(envelope)));
    EXPECT_EQ(ToJson(received), ToJson(payload));
    EXPECT_EQ(received.GamePrefix, "ulvar");
    // A signal that was not packed has nothing to unpack, which is an error and not an empty
    // result.
    EXPECT_THROW(Unpack(EmptySignal()), std::runtime_error);
}

TEST(SignalsTest, KeepSecretsFromLogsAndBugReports) {
    MergeInfosSignal payload({.Key = "the key", .AccountName = "someone"});
    std::string logged;
    // The optional second argument receives the log entry: the signal's name, a line break and its
    // JSON with the key masked.
    Pack(payload, [&](const std::string& line) { logged = line; });
    EXPECT_THAT(logged, HasSubstr("MergeInfosSignal\n{"));
    EXPECT_THAT(logged, HasSubstr(R"("AccountMergeKeySet":{"Key":"***","AccountName":"someone"})"));

    Dictionary<std::string, std::string> preferences;
    // Three of the names contain "token" in differing case and are left out; Language stays.
    for (const char* name : {"token", "0123_token", "RefreshToken", "Language"}) preferences.Set(name, "value");
    ReportBugSignal report;
    report.SetPreferences(preferences);
    ASSERT_EQ(report.Pravendict->size(), 1u);
    EXPECT_TRUE(report.Pravendict->Contains("Language"));
}

}  // namespace
}  // namespace ulvar
