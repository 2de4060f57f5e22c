#include "client/core/Db.h"

#include "client/core/DeviceClock.h"
#include "client/core/ParameterHolder.h"
#include "rules/base/LogRingBuffer.h"

#include <QCoreApplication>
#include <QDateTime>
#include <QLocale>
#include <QLoggingCategory>
#include <QThread>

namespace ulvar {

namespace {

/// Keeps the latest lines of Qt's log. Db writes its own lines through that log, so they are kept, too.
class Recorder {
public:
    static Recorder& Instance() {
        // The recorder is never deleted: Qt still logs lines while the program ends.
        static Recorder& recorder = *new Recorder;
        return recorder;
    }

    std::vector<ConsoleLogEntry> Entries() const {
        std::vector<ConsoleLogEntry> entries;
        for (const auto& entry : entries_.ToList()) entries.push_back(*entry);
        return entries;
    }

private:
    Recorder() { next_ = qInstallMessageHandler(Take); }

    static void Take(QtMsgType type, const QMessageLogContext& context, const QString& text) {
        const QCoreApplication* application = QCoreApplication::instance();
        if (!application || application->thread() == QThread::currentThread()) {
            const std::string trace = context.file ? context.file + (":" + std::to_string(context.line)) : "";
            Instance().Record(type, text.toStdString(), trace);
        }
        next_(type, context, text);
    }

    void Record(QtMsgType type, std::string text, std::string trace) {
        if (last_ && last_->Condition == text && last_->Trace == trace) return RecordRepeat();

        last_ = std::make_shared<ConsoleLogEntry>(DeviceUtcNow(), std::move(text), std::move(trace), KindOf(type));
        times_ = 1;
        entries_.Enqueue(last_);
    }

    void RecordRepeat() {
        if (times_ > 1) last_->Type.resize(last_->Type.rfind(Repeated()));
        times_++;
        const QString now = QLocale().toString(QDateTime::currentDateTime(), QLocale::ShortFormat);
        last_->Type += Repeated() + " until " + now.toStdString() + ")";
    }

    std::string Repeated() const { return " (repeated " + std::to_string(times_) + " times"; }

    static std::string KindOf(QtMsgType type) {
        if (type == QtCriticalMsg || type == QtFatalMsg) return "Error";
        return type == QtWarningMsg ? "Warning" : "Log";
    }

    static inline QtMessageHandler next_ = nullptr;
    LogRingBuffer<std::shared_ptr<ConsoleLogEntry>> entries_{250};
    std::shared_ptr<ConsoleLogEntry> last_;
    int times_ = 0;
};

const QLoggingCategory& Category() {
    static const QLoggingCategory category("ulvar");
    Recorder::Instance();
    return category;
}

void Write(QtMsgType type, const Db::Line& text) {
    if (!Category().isEnabled(type)) return;
    // The log names the source file without its folder, which is a folder of the developer's machine.
    const char* file = text.Where.file_name();
    if (const char* folder = std::strrchr(file, '/')) file = folder + 1;
    const QMessageLogger log(file, static_cast<int>(text.Where.line()), nullptr, Category().categoryName());
    QDebug line = type == QtInfoMsg ? log.info() : type == QtWarningMsg ? log.warning() : log.critical();
    line.noquote() << text;
}

}  // namespace

void Db::Log(const Line& text) {
    if (ParameterHolder::DebugBuild) LogInfo(text);
}

void Db::LogInfo(const Line& text) { Write(QtInfoMsg, text); }

void Db::LogWarning(const Line& text) { Write(QtWarningMsg, text); }

void Db::LogError(const Line& text) { Write(QtCriticalMsg, text); }

void Db::LogException(const Line& text, const std::exception_ptr& exception) noexcept {
    try {
        LogError({text + "\n" + QString::fromStdString(ErrorText(exception)), text.Where});
    } catch (...) {
        // An error while logging is dropped, so that it doesn't hide the first one.
    }
}

std::vector<ConsoleLogEntry> Db::RecentEntries() { return Recorder::Instance().Entries(); }

std::string ErrorText(const std::exception_ptr& exception) {
    if (!exception) return "Unknown error";
    try {
        std::rethrow_exception(exception);
    } catch (const std::exception& error) {
        return ClassName(error) + ": " + error.what();
    } catch (...) {
        return "Unknown error";
    }
}

}  // namespace ulvar
