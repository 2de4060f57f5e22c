#pragma once

#include "rules/base/Record.h"

#include <functional>
#include <typeinfo>

namespace ulvar {

/// Picks the handler for a record by its exact type. Each type has one; TypeNameOf(const Base&) names those without.
template <class Base>
class TypeSwitch {
public:
    template <class T>
    TypeSwitch& Case(std::function<void(const T&)> handler) {
        for (const TypeCase& present : cases_)
            if (present.type == typeid(T)) throw std::logic_error("TypeSwitch has a handler for this type already");
        cases_.push_back({typeid(T), [handler = std::move(handler)](const Base& record) {
                              handler(static_cast<const T&>(record));
                          }});
        return *this;
    }

    void Switch(const Base& record) const {
        for (const auto& [type, handler] : cases_)
            if (type == typeid(record)) return handler(record);
        throw RulesError("TypeSwitch doesn't know how to handle type " + TypeNameOf(record));
    }

private:
    struct TypeCase {
        const std::type_info& type;
        std::function<void(const Base&)> handler;
    };
    std::vector<TypeCase> cases_;
};

}  // namespace ulvar
