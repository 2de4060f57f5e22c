#pragma once

#include "client/ports/Port.h"
#include "rules/model/PlatformRecords.h"

#include <QPointer>
#include <functional>
#include <typeindex>
#include <unordered_map>

namespace ulvar::ports {

/// Tells listeners that the lost connection to the platform is back, or that a platform in trouble answers again.
/// Messages of the meantime are missing, so listeners load again what they show. The client itself makes this message.
struct LineIsBack : HalvexMessageBase {};

/// Tells listeners that the account has signed out or another one has signed in, so that they clear what they show of
/// the old one. The client itself makes this message.
struct SignedOut : HalvexMessageBase {
    explicit SignedOut(bool wasGuest = false) : WasGuest(wasGuest) {}
    /// Whether nobody was signed in before. What the guest has written belongs to the account that has signed in.
    bool WasGuest;
};

/// Passes messages to their listeners: those that the platform pushes, and recorded ones that a reload or a replay
/// plays again:
///
///     LPManager::Instance().AddListener<NotifyEndTurnMessage>(
///         [this](const NotifyEndTurnMessage& message, bool priority) { ... });
class LPManager : public Port<LPManager> {
public:
    /// Adds a listener for one type of message. `priority` is true for recorded messages: the commands that they cause
    /// come before those that are queued already.
    template <typename Message>
    void AddListener(std::function<void(const Message& message, bool priority)> listener) {
        listeners_[typeid(Message)].push_back(
            [listener = std::move(listener)](const HalvexMessageBase& message, bool priority) {
                listener(static_cast<const Message&>(message), priority);
            });
    }
    /// Adds a listener that is dropped when its owner is deleted.
    template <typename Message>
    void AddListener(const QObject* owner, std::function<void(const Message& message)> listener) {
        AddListener<Message>([alive = QPointer(owner), listener = std::move(listener)](const Message& message, bool) {
            if (alive) listener(message);
        });
    }
    /// Calls the listeners of exactly this type of message, in the order in which they were added. An exception in a
    /// listener reaches the caller. Messages of the platform are handled in FrameStage::Messages, before anything
    /// moves.
    void HandleMessage(const HalvexMessageBase& message, bool priority);

    /// Whether the current game is a local one. The game holder sets it.
    bool CurrentGameIsLocal = true;

private:
    using Listener = std::function<void(const HalvexMessageBase&, bool)>;
    std::unordered_map<std::type_index, std::vector<Listener>> listeners_;
};

}  // namespace ulvar::ports
