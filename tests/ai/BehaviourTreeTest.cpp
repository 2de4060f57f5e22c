/*
 * Checks in which order selectors and sequences run their steps and when they stop. Each step
 * appends its letter to a string that serves as its context, so the string shows which steps ran,
 * and the response shows how the whole node ended.
 */
#include "ai/BehaviourTree.h"

#include <gtest/gtest.h>

namespace ulvar {
namespace {

using Log = std::string;

/// Notes its letter in its context; small letters fail.
std::shared_ptr<IAIComponent<Log>> Letter(char letter, Log* context = nullptr) {
    const auto note = [](const char& noted, Log* log) {
        *log += noted;
        return noted >= 'a' ? AIResponse::Failure : AIResponse::Success;
    };
    return std::make_shared<AIAction<Log, char>>(note, letter, context);
}

TEST(BehaviourTree, RunsStepsUpToTheOneThatDecides) {
    Log log, own;
    const auto last = Letter('C');
    EXPECT_EQ(AISelector<Log>({Letter('a'), Letter('x', &own), Letter('B'), last}, &log).Execute(),
              AIResponse::Success);
    EXPECT_EQ(log, "aB");
    EXPECT_EQ(own, "x");
    // The selector ended with B, so this step was never reached and has no context yet.
    EXPECT_EQ(last->Context, nullptr);

    const auto inner = std::make_shared<AISequence<Log>>(AISequence<Log>::Steps{Letter('D'), Letter('e'), last});
    EXPECT_EQ(AISelector<Log>({inner, Letter('f')}, &log).Execute(), AIResponse::Failure);
    // The sequence has no log of its own, yet D and e reach the selector's. The failing e ends it
    // before C, and f is the selector's last try.
    EXPECT_EQ(log, "aBDef");

    EXPECT_EQ(AISelector<Log>({}).Execute(), AIResponse::Failure);
    EXPECT_EQ(AISequence<Log>({}).Execute(), AIResponse::Success);
}

}  // namespace
}  // namespace ulvar
