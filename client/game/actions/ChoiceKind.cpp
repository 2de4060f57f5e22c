/*
 * Sorts a numbered choice of the rules into an exchange, a power, QIC or special action, or
 * something else, by looking it up in a table of ranges.
 */
#include "client/game/actions/ChoiceKind.h"

#include <algorithm>

namespace ulvar {

// The result rests on the numeric order of Enumerated: a value inserted between a First and its
// Last joins that kind without any change here.
ChoiceKind ChoiceKindOf(Enumerated choice) {
    // Each kind has ranges of numbers. The choices of scenarios have ranges of their own.
    static constexpr struct {
        // Both ends belong to the range, so a single choice is written with First equal to Last.
        Enumerated First, Last;
        ChoiceKind Kind;
    } kinds[] = {
        {Enumerated::Exch4pw1q, Enumerated::Exch4c1k, ChoiceKind::Exchange},
        {Enumerated::Act3pw2t, Enumerated::Act7pw3k, ChoiceKind::PowerAction},
        {Enumerated::ChallengeAct3p2range, Enumerated::ChallengeAct4p1c1o1k, ChoiceKind::PowerAction},
        {Enumerated::ChallengeAct3pTransdim, Enumerated::ChallengeAct3pTransdim, ChoiceKind::PowerAction},
        {Enumerated::Act2qVP_types, Enumerated::Act4qTech, ChoiceKind::QicAction},
        {Enumerated::ChallengeAct4qfed, Enumerated::ChallengeAct5q2adv, ChoiceKind::QicAction},
        {Enumerated::PlayerBooster, Enumerated::PlayerPlanetaryInstituteExhaustableAction, ChoiceKind::SpecialAction},
        {Enumerated::AdvancedTechKnowledge3, Enumerated::StandardTechPower4, ChoiceKind::SpecialAction},
        {Enumerated::ChallengeAdvTechDestroyPlanet, Enumerated::ChallengeAct4c8vp, ChoiceKind::SpecialAction},
    };
    // The first matching range wins.
    const auto* kind = std::ranges::find_if(
        kinds, [choice](const auto& range) { return choice >= range.First && choice <= range.Last; });
    return kind == std::end(kinds) ? ChoiceKind::Other : kind->Kind;
}

}  // namespace ulvar
