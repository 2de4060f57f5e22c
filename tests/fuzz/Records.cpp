#include "tests/fuzz/Damage.h"
#include "tests/support/EveryRecord.h"

namespace ulvar::fuzz {
namespace {

struct Record {
    RecordKind Kind;
    Tree Sent;
};

std::vector<Record> FilledRecords() {
    std::vector<Record> records;
    for (const RecordKind& kind : EveryRecord()) records.push_back({kind, Tree::parse(kind.Filled)});
    return records;
}

}  // namespace

void TryRecord(Random& random) {
    static std::vector<Record> records = FilledRecords();
    auto& [kind, sent] = OneOf(records, random);
    const Damage damage(sent, random);
    std::string text = sent.dump();
    if (UpTo(4, random) == 0) OneOf(text, random) = static_cast<char>(random());
    std::string kept;
    try {
        kept = kind.Relay(text);
    } catch (const std::bad_alloc&) {
        throw;
    } catch (const std::exception&) {
        return;
    }
    if (kind.Relay(kept) != kept) throw Finding(std::string(kind.Name) + " changes when it is kept: " + kept);
}

}  // namespace ulvar::fuzz
