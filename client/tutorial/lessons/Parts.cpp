/*
 * Builds the names of screen parts that come in numbered series, so that lessons can address whole
 * groups.
 */
#include "client/tutorial/lessons/Parts.h"

#include "rules/model/Vocabulary.h"

namespace ulvar {

namespace {

// Kind 1 with 4 places gives "Buildings1/Place0/building" up to "Buildings1/Place3/building".
QStringList BuildingsOf(int kind, int places) {
    QStringList buildings;
    for (int place = 0; place < places; ++place)
        buildings << QString("Buildings%1/Place%2/building").arg(kind).arg(place);
    return buildings;
}

}  // namespace

QStringList parts::Mines() { return BuildingsOf(0, 8); }
QStringList parts::TradingStations() { return BuildingsOf(1, 4); }

QStringList parts::StepsOf(int track, std::initializer_list<int> levels) {
    QStringList steps;
    // Track first, then level: track 0 and level 5 give "Step05".
    for (int level : levels) steps << QString("Step%1%2").arg(track).arg(level);
    return steps;
}

QStringList parts::Track(int track) {
    // The next step that the player can take has the name "Track" and the track's number.
    return StepsOf(track, {1, 2, 3, 4, 5}) << QString("Track%1").arg(track);
}

QStringList parts::Steps(int level) {
    QStringList steps;
    // Tracks count from 0, and COUNT itself is not a track.
    for (int track = 0; track < +ResearchArea::COUNT; ++track) steps << StepsOf(track, {level});
    return steps;
}

}  // namespace ulvar
