/*
 * Maps a scenario's number to the name of its sign and to the path of its picture. The sign comes
 * from a fixed table, while the path is put together from the number and needs a content server to
 * be set.
 */
#include "client/elements/ScenarioSigns.h"

#include "client/core/ParameterHolder.h"
#include "client/ports/online/ContentServer.h"
#include "rules/model/Vocabulary.h"

namespace ulvar {

QString SignOfScenario(int challenge) {
    // The number may be one that the enumeration lacks; it then ends in the default case and gives
    // an empty name.
    switch (static_cast<ChallengeType>(challenge)) {
    case ChallengeType::TheSpiceMustFlow: return "rotate-right";
    case ChallengeType::Fahrenheit451: return "timer";
    case ChallengeType::FinalFrontier: return "range";
    case ChallengeType::PropertyTax: return "swap";
    case ChallengeType::PlanetKiller: return "destroy";
    case ChallengeType::TheHitchhikersGuideToTerraforming: return "terraform-step";
    case ChallengeType::RingWorld: return "sector";
    case ChallengeType::AllHailTheBugKing: return "satellite";
    case ChallengeType::SquidProQuo: return "exchange";
    case ChallengeType::CrimsonPlague: return "refresh";
    case ChallengeType::Reravadude: return "pass";
    case ChallengeType::MorePower: return "lobbies";
    case ChallengeType::TheDroidAwakens: return "computer";
    case ChallengeType::WaterWorld: return "planet-type";
    default: return {};
    }
}

QString PictureOfScenario(int challenge) {
    if (ports::ContentServer::Instance().BaseUrl().isEmpty()) return {};
    // The number isn't checked here, so a path doesn't mean that the scenario or its picture
    // exists.
    return QStringLiteral("products/%1/scenarios/background%2").arg(ParameterHolder::Prefix).arg(challenge);
}

}  // namespace ulvar
