/*
 * Damages one message at a time, packs it twice into a batch and reads the batch back. A message
 * that can't be read is skipped, but one that can must give the same text when it is written, read
 * and written again. In one case of three a byte of the packed batch is overwritten too, and then
 * the whole batch may be refused.
 */
#include "rules/protocol/GameMessages.h"
#include "rules/protocol/LobbyMessages.h"
#include "rules/protocol/Messages.h"
#include "rules/protocol/Secrets.h"
#include "rules/protocol/ServiceMessages.h"
#include "rules/protocol/SocialMessages.h"
#include "tests/fuzz/Damage.h"
#include "tests/support/FilledRecord.h"

namespace ulvar::fuzz {
namespace {

template <class... Messages>
void AddAll(Tree& batch, TypeList<Messages...>) {
    // Takes each message by value, so that the filler has an object of its own to fill.
    const auto add = [&](auto message) {
        Filler(1).Fill(message);
        batch.push_back(Tree::parse(MessageToJson(message)));
    };
    (add(Messages()), ...);
}

Tree OneOfEachKind() {
    Tree batch;
    AddAll(batch, AnswerMessages());
    AddAll(batch, GameMessages());
    AddAll(batch, SocialMessages());
    AddAll(batch, ServiceMessages());
    AddAll(batch, LobbyMessages());
    return batch;
}

/// What a client does with a batch: each message is logged and read. What was read can be sent on.
void Receive(const Bytes& batch) {
    for (const std::string& text : UnpackMessages(batch)) {
        // Stands outside the try: if this throws, it doesn't pass for a message that was refused.
        WithoutSecrets(text);
        std::shared_ptr<HalvexMessageBase> message;
        try {
            message = MessageFromJson(text);
        } catch (const std::bad_alloc&) {
            // Has to come before the general handler, which would otherwise take a lack of memory
            // for a refusal.
            throw;
        } catch (const std::exception&) {
            continue;
        }
        // Reading can also give no message without throwing, and then there is nothing to send on.
        if (!message) continue;
        const std::string sentOn = MessageToJson(*message);
        // Compares with the first text written, not with the damaged input, as reading may drop or
        // replace some of that. An exception from this second reading isn't caught here either.
        if (MessageToJson(*MessageFromJson(sentOn)) != sentOn) throw Finding("changes when it is sent on: " + sentOn);
    }
}

}  // namespace

void TryPackedMessages(Random& random) {
    // Made once, at the first call. The damage is undone at the end of each call, so the next one
    // starts from whole messages.
    static Tree kinds = OneOfEachKind();
    Tree& message = OneOf(kinds, random);
    const Damage damage(message, random);
    Bytes batch = ZipHelper::ZipText(Tree::array({message, message}).dump());
    const bool damageBytes = UpTo(2, random) == 0;
    if (damageBytes) OneOf(batch, random) = static_cast<std::uint8_t>(random());
    // A Finding is a runtime_error as well and has to be told apart from a refusal. Exceptions of
    // other types pass through even when bytes were damaged.
    try {
        Receive(batch);
    } catch (const std::runtime_error& error) {
        // Bytes that are no batch are refused as a whole.
        if (!damageBytes || dynamic_cast<const Finding*>(&error)) throw;
    }
}

}  // namespace ulvar::fuzz
