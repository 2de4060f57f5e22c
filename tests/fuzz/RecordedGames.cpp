#include "rules/engine/RecordedGame.h"
#include "rules/model/Json.h"
#include "tests/fuzz/Damage.h"
#include "tests/support/platform/OnlineTable.h"

namespace ulvar::fuzz {
namespace {

/// Online games as the platform keeps them, after some turns.
std::vector<Tree> SomeRecords() {
    std::vector<Tree> records;
    for (int seed = 1; seed <= 12; ++seed) {
        Table table(1, 1 + seed % 3, seed);
        for (int turn = 0; turn < 5 * seed && table.PlayTurn(); ++turn) table.Deliver();
        records.push_back(Tree::parse(ToJson(table.host.Stored())));
    }
    return records;
}

}  // namespace

void TryRecordedGame(Random& random) {
    static std::vector<Tree> records = SomeRecords();
    Tree& record = OneOf(records, random);
    // The settings and the seats come first, and what is wrong there shows in all that follows.
    const Damage damage(UpTo(1, random) == 0 ? record : record["AdditionalGameData"], random);
    try {
        RebuildGame(FromJson<TurnStepAdditionalDataTuple>(record.dump()), PlatformTime);
    } catch (const std::bad_alloc&) {
        throw;
    } catch (const std::exception&) {
        // Refused, at once or when it showed.
    }
}

}  // namespace ulvar::fuzz
