/*
 * Defines the default construction and destruction of the services; members are destroyed in
 * reverse order.
 */
#include "client/commands/GameServices.h"

namespace ulvar {

GameServices::GameServices() = default;
GameServices::~GameServices() = default;

}  // namespace ulvar
