#include "client/menu/people/ChatManager.h"

#include "client/core/DeviceClock.h"
#include "client/core/Preferences.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/ServerTime.h"
#include "client/stage/FrameLoop.h"

#include <QDateTime>
#include <QLocale>
#include <algorithm>

namespace ulvar {

namespace {

Guid OwnId() { return ports::HalvexIdentityManager::Instance().HalvexId(); }

/// Letters of another direction don't turn what stands around them.
QString Isolated(const QString& html) { return QChar(0x2068) + html + QChar(0x2069); }

/// No name is longer on screen.
constexpr int MostLettersOfName = 30;

QString NameOf(const Text& author) {
    const QString name = QString::fromStdString(author.value_or("")).simplified();
    const bool isLong = name.size() > MostLettersOfName;
    return Isolated((isLong ? name.left(MostLettersOfName) + QChar(0x2026) : name).toHtmlEscaped());
}

QString WordsOf(const Text& text, ChatManager::Markup markup) {
    QString words = QString::fromStdString(text.value_or("")).toHtmlEscaped().replace('\n', "<br>");
    if (markup == ChatManager::Markup::Emphasis) {
        for (const char* tag : {"b", "/b", "i", "/i"}) {
            words.replace(QStringLiteral("&lt;%1&gt;").arg(tag), QStringLiteral("<%1>").arg(tag));
        }
    }
    return Isolated(words);
}

QDateTime LocalTimeOf(DateTime time) {
    return QDateTime::fromMSecsSinceEpoch((ToUtc(time) - UtcTimeOf(0)).Ticks / (TimeSpan::TicksPerSecond / 1000));
}

QString MomentOf(DateTime time) {
    if (time.Ticks == 0) return {};
    const QDateTime written = LocalTimeOf(time);
    const bool isThisYear = written.date().year() == LocalTimeOf(FrameLoop::UtcNow()).date().year();
    return QLocale(QLocale::English).toString(written, isThisYear ? "d MMMM, HH:mm" : "d MMMM yyyy, HH:mm");
}

QString TimeOf(DateTime time) {
    if (time.Ticks == 0) return {};
    const QDateTime written = LocalTimeOf(time);
    const bool isToday = written.date() == LocalTimeOf(FrameLoop::UtcNow()).date();
    return isToday ? QLocale().toString(written.time(), QLocale::ShortFormat)
                   : QLocale().toString(written.date(), QLocale::ShortFormat);
}

}  // namespace

WrittenLine ChatManager::Describe(const ChatThreadMessage& line) const {
    return {.Author = NameOf(line.Author),
            .Words = WordsOf(line.Message, markup_),
            .Time = TimeOf(line.TimeUTC),
            .Moment = MomentOf(line.TimeUTC),
            .IsOwn = line.Sender == OwnId(),
            .IsFriend = ports::ProfileRepo::Instance().IsFriend(line.Sender)};
}

void ChatManager::Show(const ChatThread& thread, Way way) {
    std::vector<WrittenLine> lines;
    for (const ChatThreadMessage& line : thread.ChatMessages) lines.push_back(Describe(line));

    const QString id = QString::fromStdString(thread.ChatThreadId.value_or(""));
    if (id == thread_) {
        const auto hasArrived = [&](const WrittenLine& lost) {
            return std::ranges::any_of(lines,
                                       [&](const WrittenLine& line) { return line.IsOwn && line.Words == lost.Words; });
        };
        std::vector<WrittenLine> lost;
        for (const WrittenLine& line : lines_.Records()) {
            if (line.IsNotSent && !hasArrived(line)) lost.push_back(line);
        }
        lines.insert(lines.end(), lost.rbegin(), lost.rend());
    }
    int number = 0;
    for (WrittenLine& line : lines) line.Number = ++number;
    std::ranges::reverse(lines);
    lines_.Set(std::move(lines));
    thread_ = id;
    way_ = std::move(way);
    showing_++;
    Q_EMIT changed();
}

void ChatManager::Append(const ChatThreadMessage& line) {
    std::vector<WrittenLine> lines{Describe(line)};
    const std::vector<WrittenLine>& before = lines_.Records();
    lines.front().Number = static_cast<int>(before.size()) + 1;
    lines.insert(lines.end(), before.begin(), before.end());
    lines_.Set(std::move(lines));
}

void ChatManager::Add(const ChatThreadMessage& line) {
    if (!thread_.isEmpty() && line.Sender != OwnId()) Append(line);
}

bool ChatManager::send(const QString& text) {
    if (text.isEmpty() || thread_.isEmpty()) return false;
    ChatThreadMessage line;
    line.ChatThreadId = thread_.toStdString();
    line.Message = text.toStdString();
    line.Author = Prefs().GetString("ProfileName").toStdString();
    line.TimeUTC = FrameLoop::UtcNow() + ports::ServerTimeHolder::Instance().Ahead();
    line.Sender = OwnId();
    Append(line);
    way_(line).Fail(this, [this, showing = showing_, number = lines_.Records().front().Number] {
        if (showing == showing_) MarkAsNotSent(number);
    });
    return true;
}

void ChatManager::MarkAsNotSent(int number) {
    std::vector<WrittenLine> lines = lines_.Records();
    for (WrittenLine& line : lines) line.IsNotSent |= line.Number == number;
    lines_.Set(std::move(lines));
}

}  // namespace ulvar
