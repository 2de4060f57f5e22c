#pragma once

#include "client/core/ClassName.h"
#include "rules/protocol/ConsoleLogEntry.h"

#include <QString>
#include <exception>
#include <vector>

namespace ulvar {

/// The log of the client. Any thread may write to it. Never log a token, a password or a stored value.
///
///     Db::LogWarning("No such sound: " + name);
///     Db::LogError("No answer", this);  // "Object: SoundManager: No answer"
namespace Db {

struct Line : QString {
    Line(const char* text) : QString(QString::fromUtf8(text)) {}
    Line(const std::string& text) : QString(QString::fromStdString(text)) {}
    Line(const QString& text) : QString(text) {}
};

/// For developers: written only while ParameterHolder::DebugBuild is set.
void Log(const Line& text);
void LogWarning(const Line& text);
void LogError(const Line& text);
void LogException(const Line& text, const std::exception_ptr& exception) noexcept;

template <typename Caller>
Line From(const Caller* caller, const Line& text) {
    return "Object: " + QString::fromStdString(ClassName(*caller)) + ": " + text;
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
