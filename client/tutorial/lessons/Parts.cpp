#include "client/tutorial/lessons/Parts.h"

#include "rules/model/Vocabulary.h"

namespace ulvar {

QStringList parts::Track(int track) { return {QString("ResearchRow%1").arg(track)}; }

QStringList parts::StepsOf(int track, std::initializer_list<int> levels) {
    QStringList steps;
    for (int level : levels) steps << QString("Step%1%2").arg(track).arg(level);
    return steps;
}

QStringList parts::Steps(int level) {
    QStringList steps;
    for (int track = 0; track < +ResearchArea::COUNT; ++track) steps << StepsOf(track, {level});
    return steps;
}

}  // namespace ulvar
