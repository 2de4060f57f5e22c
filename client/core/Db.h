#pragma once

#include "client/core/ClassName.h"
#include "rules/protocol/ConsoleLogEntry.h"

#include <QString>
#include <exception>
#include <source_location>
#include <vector>

namespace ulvar {

/// The log of the client. Any thread may write to it. Never log a token, a password or a stored value.
///
///     Db::LogWarning("No such sound: " + name);
///     Db::LogError("No answer", this);  // "Object: SoundManager: No answer"
namespace Db {

/// Knows where it was written, so that reports tell it.
struct Line : QString {
    using Place = std::source_location;
    Line(const char* text, Place where = Place::current()) : QString(QString::fromUtf8(text)), Where(where) {}
    Line(const std::string& text, Place where = Place::current())
        : QString(QString::fromStdString(text)), Where(where) {}
    Line(const QString& text, Place where = Place::current()) : QString(text), Where(where) {}
    Place Where;
};

/// For developers: written only while ParameterHolder::DebugBuild is set.
void Log(const Line& text);
/// What reports need to tell how it came about. Always written, as are warnings and errors.
void LogInfo(const Line& text);
void LogWarning(const Line& text);
void LogError(const Line& text);
void LogException(const Line& text, const std::exception_ptr& exception) noexcept;

template <typename Caller>
Line From(const Caller* caller, const Line& text) {
    return {"Object: " + QString::fromStdString(ClassName(*caller)) + ": " + text, text.Where};
}
template <typename Caller>
void Log(const Line& text, const Caller* caller) {
    Log(From(caller, text));
}
template <typename Caller>
void LogWarning(const Line& text, const Caller* caller) {
    LogWarning(From(caller, text));
}
template <typename Caller>
void LogError(const Line& text, const Caller* caller) {
    LogError(From(caller, text));
}
template <typename Caller>
void LogException(const Line& text, const std::exception_ptr& exception, const Caller* caller) {
    LogException(From(caller, text), exception);
}

/// The last 250 lines of the main thread, Qt's own among them, oldest first. They are kept from the first call of
/// anything in here.
std::vector<ConsoleLogEntry> RecentEntries();

}  // namespace Db

/// What an exception says, after the name of its class.
std::string ErrorText(const std::exception_ptr& exception);

}  // namespace ulvar
