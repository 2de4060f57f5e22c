#pragma once

#include "client/core/Singleton.h"
#include "client/ports/Command.h"

#include <functional>
#include <typeindex>
#include <vector>

namespace ulvar {

/// Replies to questions that the rules haven't asked yet. One click on a hex or a research track can answer several
/// questions, so the screen prepares the reply to the later ones:
///
///     AutoReplyManager::Instance().Add<InteractionAdvanceResearchCommand>([=](const auto& question) {
///         MessageManager::Instance().RequestCompleteInteger(question.PlayerId, +track, gameId);
///     });
class AutoReplyManager : public Singleton<AutoReplyManager> {
public:
    /// Prepares a reply to the next question of exactly this type, or to all of them if the reply is persistent.
    template <typename Question>
    void Add(std::function<void(const Question&)> reply, bool persistent = false) {
        entries_.push_back(
            {typeid(Question),
             [reply = std::move(reply)](const ICommand& question) { reply(static_cast<const Question&>(question)); },
             persistent});
    }

    /// Gives all replies that were prepared for this question, in the order in which they were added.
    void Execute(const ICommand& question);
    bool Contains(const ICommand& question) const;

    /// Forgets replies whose question never came. Called at the start of a turn and when a game is put on screen.
    void DropUnused();

private:
    struct Entry {
        std::type_index question;
        std::function<void(const ICommand&)> reply;
        bool persistent;
    };
    std::vector<Entry> entries_;
};

}  // namespace ulvar
