/*
 * Sends the client's log lines to Qt under a single category, and turns exceptions into text for
 * them.
 */
#include "client/foundation/core/Db.h"

#include <QLoggingCategory>

namespace ulvar {

namespace {

// Created at the first use, so code that logs while static objects are still being built finds it
// ready.
const QLoggingCategory& Category() {
    static const QLoggingCategory category("ulvar");
    return category;
}

}  // namespace

// Without noquote, Qt would put the text in quotation marks and escape its line breaks.
void Db::Log(const std::string& text) { qCInfo(Category).noquote() << QString::fromStdString(text); }

void Db::LogWarning(const std::string& text) { qCWarning(Category).noquote() << QString::fromStdString(text); }

void Db::LogError(const std::string& text) { qCCritical(Category).noquote() << QString::fromStdString(text); }

void Db::LogException(const std::string& text, const std::exception_ptr& exception) noexcept {
    try {
        LogError(text + "\n" + MessageOf(exception));
    } catch (...) {
        // A log that fails must not become a second fault.
    }
}

std::string MessageOf(const std::exception_ptr& exception) {
    // Rethrowing a null pointer is undefined, so it is caught here.
    if (!exception) return "Unknown error";
    try {
        std::rethrow_exception(exception);
    } catch (const std::exception& error) {
        return TypeNameOf(error) + ": " + error.what();
    } catch (...) {
        return "Unknown error";
    }
}

}  // namespace ulvar
