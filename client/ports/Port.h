#pragma once

#include <vector>

/// A port is what one room of the client offers to the others, such as the action bar or the connection to the
/// platform. Its operations do nothing, and its promises have already ended, until the room's own class overrides them.
/// So a caller can be built and tested without that room. Texts that the user reads are QString; ids and names are
/// those of the rules.
///
///     ports::CallToActionManager::Instance().SetCallToAction(Translate("CallToAction/EndTurn"), false);
///
///     class CallToActionManager : public Manager, public ports::CallToActionManager {
///         void SetCallToAction(const QString& text, bool wait) override;  // that is all it takes to be called
///
/// A test that watches a port derives a small class in the same way and keeps one on its stack.
namespace ulvar::ports {

/// The living objects of one port, oldest first. It doesn't depend on the port's type, so it is compiled only once.
class PortList {
public:
    void Add(void* port);
    void Remove(void* port);
    /// The object that was made last; null when there is none.
    void* Youngest() const { return ports_.empty() ? nullptr : ports_.back(); }

private:
    std::vector<void*> ports_;
};

template <typename T>
class Port {
public:
    /// The living object that was made last. Without one, an object that does nothing, which is logged once.
    static T& Instance();

    /// Whether a class overrides this port and an object of it lives. Some programs leave out whole rooms.
    static bool IsThere() { return living_.Youngest() != nullptr; }

protected:
    Port() { living_.Add(this); }
    virtual ~Port() { living_.Remove(this); }
    Port(const Port&) = delete;
    Port& operator=(const Port&) = delete;

private:
    static inline PortList living_;
};

}  // namespace ulvar::ports
