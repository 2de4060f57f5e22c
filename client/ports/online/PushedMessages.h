#pragma once

#include "client/ports/Port.h"
#include "rules/model/PlatformRecords.h"

#include <QPointer>
#include <functional>
#include <typeindex>
#include <unordered_map>

namespace ulvar::ports {

/// A lost line is back. Nobody was told what has happened on the platform in the meantime, so whoever shows it loads it
/// anew. It comes like everything that the platform pushes, but from this device.
struct LineIsBack : HalvexMessageBase {};

/// Nobody is here any more, or somebody else: what was shown or counted of the account goes. From this device, too.
struct SignedOut : HalvexMessageBase {};

/// Brings what the platform pushes, and what a reload or replay feeds again, to those who listen:
///
///     LPManager::Instance().AddListener<NotifyEndTurnMessage>(
///         [this](const NotifyEndTurnMessage& message, bool priority) { ... });
class LPManager : public Port<LPManager> {
public:
    /// `priority` is true for recorded messages: what they cause comes before what is queued already.
    template <typename Message>
    void AddListener(std::function<void(const Message& message, bool priority)> listener) {
        listeners_[typeid(Message)].push_back(
            [listener = std::move(listener)](const HalvexMessageBase& message, bool priority) {
                listener(static_cast<const Message&>(message), priority);
            });
    }
    /// For those who may go before the messages do.
    template <typename Message>
    void AddListener(const QObject* owner, std::function<void(const Message& message)> listener) {
        AddListener<Message>([alive = QPointer(owner), listener = std::move(listener)](const Message& message, bool) {
            if (alive) listener(message);
        });
    }
    /// Calls the listeners of exactly this kind of message in the order in which they came. An error of one of them
    /// reaches the caller. Live messages are handled in their own stage of the frame, before anything moves.
    void HandleMessage(const HalvexMessageBase& message, bool priority);

    /// Written by the game holder.
    bool CurrentGameIsLocal = true;

private:
    using Listener = std::function<void(const HalvexMessageBase&, bool)>;
    std::unordered_map<std::type_index, std::vector<Listener>> listeners_;
};

}  // namespace ulvar::ports
