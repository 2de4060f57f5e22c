#include "client/commands/core/EngineCommands.h"

/// Decisions that people make before the rules ask: with the hex that they click they say what to do there, and with a
/// planned federation where it lies. Only the computer is asked.
namespace ulvar {

Promise<> InteractionUpgradeToTradingStationCommand::Ask() { return AskComputer(); }
Promise<> InteractionUpgradeToResearchLabCommand::Ask() { return AskComputer(); }
Promise<> InteractionUpgradeToPlanetaryInstituteCommand::Ask() { return AskComputer(); }
Promise<> InteractionUpgradeToAcademyCommand::Ask() { return AskComputer(); }
Promise<> InteractionFormFederationCommand::Ask() { return AskComputer(); }

}  // namespace ulvar
