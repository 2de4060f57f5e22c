#include "client/menu/lobby/LobbyFiltersManager.h"

#include "rules/model/PlatformRecords.h"

namespace ulvar {

std::shared_ptr<IAdditionalGameData> LobbyFiltersManager::Settings() const {
    return std::make_shared<UlvarAdditionalData>();
}

}  // namespace ulvar
