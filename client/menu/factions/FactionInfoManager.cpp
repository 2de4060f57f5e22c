#include "client/menu/factions/FactionInfoManager.h"

#include "rules/model/Vocabulary.h"

#include <QRandomGenerator>

namespace ulvar {

void FactionInfoManager::Open() {
    const int count = static_cast<int>(Faction::COUNT);
    selectFaction(faction_ < 0 ? QRandomGenerator::global()->bounded(count) : faction_);
}

void FactionInfoManager::selectFaction(int faction) {
    faction_ = faction;
    Q_EMIT changed();
    Q_EMIT planetChosen(faction / 2);
}

void FactionInfoManager::back() { ports::MenuScreenManager::Instance().TutorialClicked(); }

}  // namespace ulvar
