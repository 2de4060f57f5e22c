/*
 * Finds a lesson by number and calls only that lesson's function.
 */
#include "client/tutorial/lessons/Lesson.h"

#include <array>

namespace ulvar {

const Lesson* Lessons::Find(int number) {
    // The index is not the chapter: 6 gives the second half of the federations.
    constexpr std::array lessons{
        &FirstContact,           &PlanetaryPlanning,      &AllAboutTechnology, &VessaformingForYourGalaxy,
        &VictoryWheresThePoints, &FederationsOfTheFuture, &FormingFederations};
    if (number < 0 || number >= static_cast<int>(lessons.size())) return nullptr;
    return &lessons[static_cast<std::size_t>(number)]();
}

}  // namespace ulvar
