/*
 * The JSON text of records is fixed down to the character, since it is compared literally. Sample
 * gathers the kinds of members that the writer knows; its text must survive being read and written
 * again, also by way of the pretty form. Reading is more tolerant than writing: it accepts several
 * spellings of one value, but refuses what doesn't fit with a JsonError that tells the problem and
 * often the path to it. The last test covers the limits of time spans and dates.
 */
#include "rules/model/JsonForm.h"
#include "rules/model/MoveJson.h"
#include "tests/support/FilledRecord.h"

#include <gmock/gmock.h>

namespace ulvar {
namespace {

using testing::HasSubstr;
using testing::ThrowsMessage;

/// One member of every form.
struct Sample {
    // Written as 0.1, the shortest text for a float; going through double would bring out further
    // digits. The whole number in Double still gets its ".0".
    float Single = 0.1f;
    double Double = 1;
    // Unsigned 64-bit numbers are written as strings and signed ones as bare numbers. The value of
    // Long is -(2^53 + 1), which a double can't hold, so a detour through double would change it.
    std::uint64_t Word = ~std::uint64_t{0};
    std::int64_t Long = -9007199254740993;
    ActionType Type = ActionType::BuildMine;
    std::string Text = "\"\\\n\x01é";
    std::optional<std::string> Absent;
    std::vector<bool> Flags{true, false};
    EnumArray<Structure, int, 2> Fixed;
    InlineList<int, 2> Short{7};
    Dictionary<ActionType, int> ByName;
    Dictionary<Guid, TimeSpan> ById;
    // A tick is 100 nanoseconds, so the 1'500'000 added here become the ".15" of the seconds.
    DateTime Utc{630'822'816'000'000'000 + 1'500'000, DateTimeKind::Utc};
    DateTime Unmarked;
    // Hex 0 is the lowest bit of the first 64-bit part and hex 64 that of the second, hence
    // "1","1" and three zeros.
    Bitboard Hexes{0, 64};
    ActionPtr Action;
    std::shared_ptr<BuildMineAction> Mine;
    std::shared_ptr<IAdditionalGameData> Settings;
    std::vector<AIActionHolder> Moves;
    ULVAR_RECORD(Sample, Single, Double, Word, Long, Type, Text, Absent, Flags, Fixed, Short, ByName, ById, Utc,
                 Unmarked, Hexes, Action, Mine, Settings, Moves)
};

std::string Repeated(std::string_view part, int times) {
    std::string text;
    for (int i = 0; i < times; ++i) text += part;
    return text;
}

TEST(JsonTest, HasTheFormOfThePlatform) {
    Sample sample;
    // Entered before BuildMine and expected before it in the text: a dictionary is written in the
    // order of entry, not by number or name.
    sample.ByName.Set(ActionType::Pass, 2);
    sample.ByName.Set(ActionType::BuildMine, 1);
    // 26 hours and 5 ticks below zero, written as a day, two hours and seven decimals:
    // "-1.02:00:00.0000005".
    sample.ById.Set({0x0123456789abcdef, 1}, {-TimeSpan::FromMinutes(26 * 60).Ticks - 5});
    const auto remove = std::make_shared<RemoveTriggerAction>();
    remove->FromTechTileId = 4;
    sample.Action = remove;
    // Arguments are held as integers, and the kind of move decides their form: 1 becomes true for
    // a Boolean, while a list is wrapped in an object with its type name.
    sample.Moves = {{MoveKind::RequestCompleteBoolean, 0.5, {1}}, {MoveKind::RequestCompleteIntegerList, 0, {5, 3}}};

    const std::string json = ToJson(sample);
    EXPECT_EQ(json, R"({"Single":0.1,"Double":1.0,"Word":"18446744073709551615","Long":-9007199254740993,"Type":36,)"
                    R"("Text":"\"\\\u000a\u0001é","Absent":null,"Flags":[true,false],"Fixed":[0,0],"Short":[7],)"
                    R"("ByName":{"Pass":2,"BuildMine":1},)"
                    R"("ById":{"01234567-89ab-cdef-0000-000000000001":"-1.02:00:00.0000005"},)"
                    R"("Utc":"2000-01-01T00:00:00.15Z","Unmarked":"0001-01-01T00:00:00",)"
                    R"("Hexes":{"parts":["1","1","0","0","0"]},)"
                    R"("Action":{"$type":"Halvex.Logic.Ulvar.Model.RemoveTriggerAction, Halvex.Logic.Ulvar","Type":19,)"
                    R"("Preconditions":[],"FollowUpActions":[],"UndoPlayer":"00000000-0000-0000-0000-000000000000",)"
                    R"("Optional":false,"OptionalProcessed":false,"Exhaustable":false,"Exhausted":false,)"
                    R"("ExhaustedPlayer":"00000000-0000-0000-0000-000000000000","UsesMainAction":false,"Source":0,)"
                    R"("EnumeratedId":0,"SourceToRemove":0,"FromTechTileId":4},"Mine":null,"Settings":null,)"
                    R"("Moves":[{"ActionIdentifier":"RequestCompleteBoolean","Value":0.5,"Arguments":[true]},)"
                    R"({"ActionIdentifier":"RequestCompleteIntegerList","Value":0.0,"Arguments":[{"$type":)"
                    R"("System.Collections.Generic.List`1[[System.Int32, mscorlib]], mscorlib","$values":[5,3]}]}]})");
    EXPECT_EQ(ToJson(FromJson<Sample>(json)), json);
    EXPECT_EQ(ToJson(FromJson<Sample>(ToJsonPretty(sample))), json);
}

// In a plan to send, lists stand flat in Arguments without the wrapper that ToJson puts around
// them. Reading must accept both forms and arrive at the same integers.
TEST(JsonTest, EachValueOfAPlannedAnswerIsAnArgument) {
    const std::vector<AIActionHolder> plan{{MoveKind::RequestCompleteBoolean, 0, {1}},
                                           {MoveKind::RequestCompleteInteger, 0, {7}},
                                           {MoveKind::RequestCompleteIntegerList, 0, {5, 3}},
                                           {MoveKind::RequestCompleteEnumList, 0, {30, 31}}};
    const std::string sent = PlanToSend(plan);
    EXPECT_EQ(sent, R"([{"ActionIdentifier":"RequestCompleteBoolean","Value":0.0,"Arguments":[true]},)"
                    R"({"ActionIdentifier":"RequestCompleteInteger","Value":0.0,"Arguments":[7]},)"
                    R"({"ActionIdentifier":"RequestCompleteIntegerList","Value":0.0,"Arguments":[5,3]},)"
                    R"({"ActionIdentifier":"RequestCompleteEnumList","Value":0.0,"Arguments":[30,31]}])");
    EXPECT_EQ(ToJson(FromJson<std::vector<AIActionHolder>>(sent)), ToJson(plan));
}

TEST(JsonTest, ReadsOtherFormsOfTheSame) {
    // Unknown members are skipped, a number serves where a string is usual and the other way
    // round, and the key "54" stands for Pass. "2" in the first part of Hexes has bit 1 set and so
    // means hex 1.
    const auto sample = FromJson<Sample>(
        R"({"Unknown":{"a":[1]},"Word":42,"Hexes":["2","0","0","0","0"],"ByName":{"54":3},"Text":null,"Double":3,
            "Unmarked":"2000-01-01T01:30:00+01:30",
            "Moves":[{"ActionIdentifier":"RequestCompleteEnumList","Arguments":[30,"31"]}]})");
    EXPECT_EQ(sample.Word, 42u);
    EXPECT_EQ(sample.Hexes, Bitboard{1});
    EXPECT_EQ(sample.ByName[ActionType::Pass], 3);
    EXPECT_EQ(sample.Double, 3.0);
    EXPECT_EQ(sample.Unmarked.Kind, DateTimeKind::Local);
    // Compared by a round trip and not with a fixed text, since a time with an offset is read as
    // local time.
    EXPECT_EQ(DateTime::Parse(sample.Unmarked.ToString()), sample.Unmarked);
    EXPECT_EQ(sample.Moves[0].Arguments, (std::vector{30, 31}));
    EXPECT_EQ(sample.Single, 0.1f) << "what the text lacks keeps its default";
}

TEST(JsonTest, RefusesWhatDoesNotFit) {
    // The pieces are meant to be joined around a type name. The first opens an object that it
    // doesn't close and the second ends with the closing quote, so each case adds its own members
    // and braces.
    const std::string model = R"({"$type":"Halvex.Logic.Ulvar.Model.)";
    const std::string library = R"(, Halvex.Logic.Ulvar")";
    std::string nested = "{}";
    // Wraps the text in another OptionalAction 110 times. Each level is valid by itself, so depth
    // is the one thing wrong with it.
    for (int i = 0; i < 110; ++i) nested = model + "OptionalAction" + library + R"(,"Action":)" + nested + "}";

    // Each text comes with a part of the message it must cause. The last five are huge and end
    // unfinished or hold nothing but spaces, so the limit has to strike before the parser
    // complains about the syntax. Among them, 5001 members sit in one object, while the 21 objects
    // with 5000 each exceed the limit together, at 105,000.
    const std::vector<std::pair<std::string, std::string>> cases{
        {R"({"Single")", "parse error"},
        {R"([])", "expected an object"},
        {R"({"Long":"1"})", "Long: expected a whole number"},
        {R"({"Type":3000000000})", "Type: the number is too large"},
        {R"({"Fixed":[1]})", "Fixed: expected 2 entries"},
        {R"({"Short":[1,2,3]})", "Short: too many entries"},
        {R"({"ByName":{"Nothing":1}})", "ByName.Nothing: no such key"},
        {R"({"Utc":"2000-02-30T00:00:00Z"})", "Utc: expected a date and time"},
        {R"({"Hexes":["0","0","0","0","18446744073709551615"]})", "Hexes: a hex lies off the board"},
        {R"({"Action":{"Type":36}})", "Action: unknown type Halvex.Logic.Ulvar.Model.UlvarActionBase"},
        {R"({"Action":)" + model + "Nothing" + library + "}}", "Action: unknown type"},
        {R"({"Action":)" + model + "HasUpgradableMinePrecondition" + library + "}}", "Action: unknown type"},
        {R"({"Mine":)" + model + "PassAction" + library + "}}", "has no place here"},
        {R"({"Action":)" + model + "PassAction" + library + R"(,"Type":36}})", "contradict"},
        {R"({"Action":)" + model + "OptionalAction" + library + "}}", "Action: Action lacks a record"},
        {R"({"Action":)" + model + "PassAction" + library + R"(,"FollowUpActions":[null]}})", "lacks a record"},
        {R"({"Settings":{}})", "Settings: unknown type"},
        {R"({"Moves":[{"ActionIdentifier":"RequestNothing"}]})", "Don't recognize identifier: RequestNothing"},
        {R"({"Action":)" + nested + "}", "nested too deeply"},
        {Repeated("[", 100'000), "nested too deeply"},
        {"{" + Repeated(R"("\\":[{}],)", 5001), "too many members"},
        {"[" + Repeated("{" + Repeated(R"("":0,)", 5000) + "},", 21), "too many members"},
        {"[" + Repeated("0,", 10'000'000), "too many values"},
        {Repeated(" ", 70'000'000), "too long"},
    };
    for (const auto& [json, problem] : cases)
        EXPECT_THAT([&] { FromJson<Sample>(json); }, ThrowsMessage<JsonError>(HasSubstr(problem)))
            << json.substr(0, 1000);
}

TEST(JsonTest, ReadsAllLengthsOfTime) {
    // All but the last digit of the longest span. With a 7 it is the largest 64-bit number of
    // ticks, and with a minus and an 8 the smallest; one tick further on either side must be
    // refused, not wrapped around.
    const std::string longest = "10675199.02:48:05.477580";
    const std::vector<std::pair<std::string, std::optional<std::int64_t>>> cases{
        {"00:00:01", TimeSpan::TicksPerSecond},
        {longest + "7", INT64_MAX},
        {"-" + longest + "8", INT64_MIN},
        {longest + "8", {}},
        {"-" + longest + "9", {}},
        {"99999999.00:00:00", {}},
        {"99999999:00:00", {}},
    };
    for (const auto& [text, ticks] : cases) {
        const auto span = TimeSpan::Parse(text);
        // Stops the test on a mismatch, because ticks is dereferenced below once span has a value.
        ASSERT_EQ(span.has_value(), ticks.has_value()) << text;
        if (!span) continue;
        EXPECT_EQ(span->Ticks, *ticks);
        EXPECT_EQ(span->ToString(), text);
    }
    // Somebody else's first and last day.
    EXPECT_EQ(DateTime::Parse("0001-01-01T00:00:00+14:00")->ToString().substr(0, 4), "0001");
    // In UTC this moment falls into the year 10000, and the one above falls before the year 1.
    // Both must be kept within the years that can be written.
    EXPECT_EQ(DateTime::Parse("9999-12-31T23:59:59-12:00")->ToString().substr(0, 4), "9999");
}

}  // namespace
}  // namespace ulvar
