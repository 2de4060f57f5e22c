/*
 * Checks a counter that holds a whole number within bounds and signals real changes.
 */
#include "client/foundation/widgets/Counter.h"

#include <gtest/gtest.h>

#include <QSignalSpy>

namespace ulvar {
namespace {

TEST(Counter, KeepsWithinItsBoundsAndTellsOnlyOfChanges) {
    Counter counter;
    counter.MaxValue = 5;
    counter.SetValueWithoutNotify(3);
    const QSignalSpy changes(&counter, &Counter::valueChanged);

    // The steps share one counter, so each builds on the value and signal count before it. "2.5"
    // is no whole number and counts as 0. A new bound waits for the next update: with a maximum of
    // 3 the value stays 4 until UpdateValue. When the minimum 9 exceeds the maximum 3, the maximum
    // wins.
    const struct {
        std::function<void()> action;
        int value;
        int changes;
    } steps[] = {
        {[&] { counter.SetValue(10); }, 5, 1},   {[&] { counter.plus(); }, 5, 1},
        {[&] { counter.minus(); }, 4, 2},        {[&] { counter.setText("2"); }, 2, 3},
        {[&] { counter.setText("2.5"); }, 0, 4}, {[&] { counter.minus(); }, 0, 4},
        {[&] { counter.setText(""); }, 0, 4},    {[&] { counter.SetValueWithoutNotify(4); }, 4, 4},
        {[&] { counter.MaxValue = 3; }, 4, 4},   {[&] { counter.UpdateValue(); }, 3, 5},
        {[&] { counter.MinValue = 9; }, 3, 5},   {[&] { counter.SetValue(1); }, 3, 5},
    };
    for (const auto& step : steps) {
        SCOPED_TRACE(&step - steps);
        step.action();
        EXPECT_EQ(counter.Value(), step.value);
        EXPECT_EQ(changes.count(), step.changes);
    }
}

TEST(Counter, AsksWhetherAValueIsValid) {
    Counter counter;
    // The rule corrects a value instead of refusing it: 5 - 5 % 2 = 4. A new rule reaches the
    // present value through validate: 4 - 4 % 3 = 3.
    counter.ValidateValue = [](int value) { return value - value % 2; };
    counter.SetValue(5);
    EXPECT_EQ(counter.Value(), 4);
    counter.ValidateValue = [](int value) { return value - value % 3; };
    counter.validate();
    EXPECT_EQ(counter.Value(), 3);
}

}  // namespace
}  // namespace ulvar
