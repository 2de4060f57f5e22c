/*
 * Keeps the number of the faction on show, and on each selection tells the pages about it and
 * turns the menu's planet to its home.
 */
#include "client/menu/factions/FactionInfoManager.h"

#include "rules/model/Vocabulary.h"

#include <QRandomGenerator>

namespace ulvar {

FactionInfoManager::FactionInfoManager() : faction_(QRandomGenerator::global()->bounded(+Faction::COUNT)) {}

void FactionInfoManager::selectFaction(int faction) {
    faction_ = faction;
    Q_EMIT changed();
    ports::MenuScreenManager::Instance().ShowPlanet(faction / 2);
}

void FactionInfoManager::back() { ports::MenuScreenManager::Instance().GoToTab(MenuTab::Tutorial); }

}  // namespace ulvar
