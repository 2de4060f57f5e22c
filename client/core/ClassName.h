#pragma once

#include <cxxabi.h>
#include <cstdlib>
#include <memory>
#include <string>
#include <typeinfo>

namespace ulvar {

/// A class's name as the code writes it, without `ulvar::`.
inline std::string ClassName(const std::type_info& type) {
    const std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                           &std::free);
    const std::string text = name ? name.get() : type.name();
    return text.starts_with("ulvar::") ? text.substr(7) : text;
}

/// The name of an object's own class, even when it is held as one of its bases.
template <typename T>
std::string ClassName(const T& object) {
    return ClassName(typeid(object));
}

}  // namespace ulvar
