#pragma once

#include "client/foundation/core/TypeName.h"

#include <exception>
#include <string>

namespace ulvar {

/// The log of the client. Any thread may write to it. Never log a token, a password or a stored value.
///
///     Db::LogWarning("No such sound: " + name);
///     Db::LogError("No answer", this);  // "Object: SoundManager: No answer"
namespace Db {

/// Only while `DebugLines` are wanted.
void Log(const std::string& text);
void LogWarning(const std::string& text);
void LogError(const std::string& text);
void LogException(const std::string& text, const std::exception_ptr& exception) noexcept;

template <typename Caller>
std::string From(const Caller* caller, const std::string& text) {
    return "Object: " + TypeNameOf(*caller) + ": " + text;
}
template <typename Caller>
void Log(const std::string& text, const Caller* caller) {
    Log(From(caller, text));
}
template <typename Caller>
void LogWarning(const std::string& text, const Caller* caller) {
    LogWarning(From(caller, text));
}
template <typename Caller>
void LogError(const std::string& text, const Caller* caller) {
    LogError(From(caller, text));
}

}  // namespace Db

/// What an exception says; "Unknown error" for one that says nothing.
std::string MessageOf(const std::exception_ptr& exception);

}  // namespace ulvar
