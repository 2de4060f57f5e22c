#pragma once

#include "rules/content/ContentBuilder.h"
#include "tests/support/ResourceGame.h"
#include "tests/support/RunningGame.h"

namespace ulvar {

/// A running game of two with its tiles on the table, in which the first player has a faction. Single answers are tried
/// without what follows.
struct SettledGame : RunningGame {
    ResourceReports reports;

    explicit SettledGame(Faction faction);

    /// A building that has always stood there.
    void Build(int seat, int hex, Structure structure = Structure::Mine);

    /// Answers a decision of the first player. Tells what is queued then, such as "StepPlanet, pay 3 Ore", or why the
    /// answer is refused; a refused answer must change nothing.
    std::string Complete(const ActionPtr& action, int answer);
    std::string Complete(const ActionPtr& action, std::vector<int> answer);

private:
    std::string CompletePending();
};

}  // namespace ulvar
