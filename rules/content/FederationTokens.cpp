/*
 * Builds the federation tokens from a local table, one shared object per row, in table order. A
 * new game sizes its supply from the length of this list or from STANDARD_COUNT, so an added row
 * changes the supply of the scenario that uses them all.
 */
#include "rules/content/ContentBuilder.h"
#include "rules/content/GameComponentController.h"

namespace ulvar::GameComponentController {

std::vector<std::shared_ptr<Federation>> CreateAllFederations() {
    using enum Resource;
    using enum SpecificFederation;
    struct TokenContent {
        SpecificFederation id;
        bool startsGreen;
        ResourceList bonus;
    };
    // The 12-point token alone does not start green.
    const TokenContent contents[] = {
        {Score12, false, {{Score, 12}}},
        {Score8QIC, true, {{Score, 8}, {QIC, 1}}},
        {Score8Tokens2, true, {{Score, 8}, {PowerToken, 2}}},
        {Score7Ore2, true, {{Score, 7}, {Ore, 2}}},
        {Score7Credits6, true, {{Score, 7}, {Credits, 6}}},
        {Score6Knowledge2, true, {{Score, 6}, {Knowledge, 2}}},
        {VevuvuOreKnowledgeCredits2, true, {{Ore, 1}, {Knowledge, 1}, {Credits, 2}}},
        {Score4QIC2EndResourceBonus, true, {{Score, 4}, {QIC, 2}}},
    };

    std::vector<std::shared_ptr<Federation>> tokens;
    // The whole bonus is one gain, tagged as coming from a federation.
    for (const auto& [id, startsGreen, bonus] : contents)
        tokens.push_back(
            std::make_shared<Federation>(Federation{+id, startsGreen, content::Gain(bonus).From(Source::Federation)}));
    return tokens;
}

}  // namespace ulvar::GameComponentController
