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

/// A text for the log. It remembers the line of code that wrote it, so that bug reports can name that line.
struct Line : QString {
    using Place = std::source_location;
    Line(const char* text, Place where = Place::current()) : QString(QString::fromUtf8(text)), Where(where) {}
    Line(const std::string& text, Place where = Place::current())
        : QString(QString::fromStdString(text)), Where(where) {}
    Line(const QString& text, Place where = Place::current()) : QString(text), Where(where) {}
    Place Where;
};

/// Writes a line for developers, but only while ParameterHolder::DebugBuild is set.
void Log(const Line& text);
/// Writes a line that helps to explain a bug report. Lines of this kind, warnings and errors are always written.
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

/// The last 250 lines that the main thread has logged, Qt's own among them, oldest first. Lines are kept from the first
/// call of any function of Db.
std::vector<ConsoleLogEntry> RecentEntries();

}  // namespace Db

/// The name of an exception's class and its message, such as "std::runtime_error: No answer".
std::string ErrorText(const std::exception_ptr& exception);

}  // namespace ulvar
