#pragma once

#include <vector>

/// What the rooms of the client ask of each other, one header per neighbour. Every operation does nothing until the
/// neighbour's own class overrides it, and every promise has ended already; so whoever calls one can be built and
/// tested while the neighbour is missing. Text that people read is QString, ids and names of the rules are their own.
///
///     ports::CallToActionManager::Instance().SetCallToAction(Translate("CallToAction/EndTurn"), false);
///
///     class CallToActionManager : public Manager, public ports::CallToActionManager {
///         void SetCallToAction(const QString& text, bool wait) override;  // that is all it takes to be called
///
/// A test that watches a neighbour derives a small class in the same way and keeps one on its stack.
namespace ulvar::ports {

/// Whoever can be found at one port. Files include many ports, so what these have in common is compiled once.
class PortList {
public:
    void Add(void* port);
    void Remove(void* port);
    /// None when nobody lives.
    void* Youngest() const { return ports_.empty() ? nullptr : ports_.back(); }

private:
    std::vector<void*> ports_;
};

template <typename T>
class Port {
public:
    /// The one in use: the youngest that lives, or one that does nothing, of which developers hear once.
    static T& Instance();

    /// Whether somebody else can be found there, for rooms that the program may lack.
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
