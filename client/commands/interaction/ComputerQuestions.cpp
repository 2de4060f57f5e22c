#include "client/commands/core/EngineCommands.h"

/// Questions that only the computer is asked. A person answers them before the rules ask: a click on a hex says what to
/// do there, and a planned federation says where it lies.
namespace ulvar {

Promise<> InteractionUpgradeToTradingStationCommand::Ask() { return AskComputer(); }
Promise<> InteractionUpgradeToResearchLabCommand::Ask() { return AskComputer(); }
Promise<> InteractionUpgradeToPlanetaryInstituteCommand::Ask() { return AskComputer(); }
Promise<> InteractionUpgradeToAcademyCommand::Ask() { return AskComputer(); }
Promise<> InteractionFormFederationCommand::Ask() { return AskComputer(); }

}  // namespace ulvar
