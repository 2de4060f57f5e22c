/*
 * Damages one filled record at a time and passes it through the Relay of its kind. A Relay that
 * throws has refused the record; one that returns a text must return the same text when it is
 * handed that.
 */
#include "tests/fuzz/Damage.h"
#include "tests/support/EveryRecord.h"

namespace ulvar::fuzz {
namespace {

struct Sample {
    RecordKind Kind;
    Tree Sent;
};

std::vector<Sample> Samples() {
    std::vector<Sample> samples;
    for (const RecordKind& kind : EveryRecord()) samples.push_back({kind, Tree::parse(kind.Filled)});
    return samples;
}

}  // namespace

void TryRecord(Random& random) {
    static std::vector<Sample> samples = Samples();
    // Bound by reference, so the damage is done to the stored sample and undone there.
    auto& [kind, sent] = OneOf(samples, random);
    const Damage damage(sent, random);
    std::string text = sent.dump();
    // In one case of five a character changes after the tree was written, so the text may no
    // longer be JSON.
    if (UpTo(4, random) == 0) OneOf(text, random) = static_cast<char>(random());
    std::string kept;
    try {
        kept = kind.Relay(text);
    } catch (const std::bad_alloc&) {
        throw;
    } catch (const std::exception&) {
        return;
    }
    // Outside the try, so a kind that refuses its own output fails too.
    if (kind.Relay(kept) != kept) throw Finding(std::string(kind.Name) + " changes when it is kept: " + kept);
}

}  // namespace ulvar::fuzz
