/*
 * Keeps the lines of the open chat thread, newest first, and prepares their text for display.
 * `send` puts the user's line in front at once and hands it to the thread's way of sending;
 * `EndWay` then notes the outcome, and `Settle` swaps the line for the one that comes back. Lines
 * by others enter through `Add`. Changes are made on a copy of the list, which is then set as a
 * whole. `Show` switches threads and sets aside the lines of the one being left.
 */
#include "client/menu/people/ChatManager.h"

#include "client/core/DeviceClock.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/core/ToQString.h"
#include "client/foundation/PlatformTime.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/PushedMessages.h"

#include <algorithm>

namespace ulvar {

namespace {

/// The text within marks that keep its direction of writing from changing the text around it.
QString Isolated(const QString& html) { return QChar(0x2068) + html + QChar(0x2069); }

/// Longer names are cut off.
constexpr int MostLettersOfName = 30;

// `send` numbers its lines from 1, so 0 marks a line that was received.
bool IsOnItsWay(const WrittenLine& line) { return line.Sent != 0 && !line.IsAnswered; }

}  // namespace

// The text of a line

QString WrittenLine::Author() const {
    const QString name = ToQString(Line->Author).simplified();
    const bool isLong = name.size() > MostLettersOfName;
    // The name is cut before it is escaped, so the cut can't split an entity such as "&amp;". A
    // name of 35 letters keeps 30 and gets an ellipsis.
    return Isolated((isLong ? name.left(MostLettersOfName) + QChar(0x2026) : name).toHtmlEscaped());
}

QString WrittenLine::Words() const {
    // Escaping comes first, or else the added line breaks would be escaped too.
    QString words = ToQString(Line->Message).toHtmlEscaped().replace('\n', "<br>");
    if (Shows == Markup::Emphasis) {
        // Brings back just these four exact tags; a tag with attributes stays visible as text.
        for (const char* tag : {"b", "/b", "i", "/i"}) {
            words.replace(QStringLiteral("&lt;%1&gt;").arg(tag), QStringLiteral("<%1>").arg(tag));
        }
    }
    return Isolated(words);
}

QString WrittenLine::Time() const {
    if (Line->TimeUTC.Ticks == 0) return {};
    const QDateTime written = ToCalendar(Line->TimeUTC).toLocalTime();
    return TranslateTime("Dates/LongMoment", written);
}

bool WrittenLine::IsOwn() const { return Line->Sender == OwnId(); }

bool WrittenLine::IsOfFriend() const { return ports::ProfileRepo::Instance().IsFriend(Line->Sender); }

// The thread

ChatManager::ChatManager(Markup markup) : markup_(markup) {
    ports::LPManager::Instance().AddListener<ports::SignedOut>(this, [this](const auto&) {
        // `Clear` sets the open lines aside in `left_`, so `left_` has to be emptied after it.
        Clear();
        begun_.clear();
        left_.Clear();
    });
}

WrittenLine ChatManager::Take(const ChatThreadMessage& line) const {
    return {.Line = std::make_shared<ChatThreadMessage>(line), .Shows = markup_};
}

void ChatManager::Show(const ChatThread& thread, Way way) {
    std::vector<WrittenLine> lines;
    for (const ChatThreadMessage& line : thread.ChatMessages) lines.push_back(Take(line));

    const QString id = ToQString(thread.ChatThreadId);
    std::vector<WrittenLine> before = std::exchange(awaited_, {}).value_or(std::vector<WrittenLine>());
    // The list is newest first, but joining and numbering work from the oldest line.
    const std::vector<WrittenLine> open(lines_.Records().rbegin(), lines_.Records().rend());
    if (id == thread_) {
        // On a reload of the same thread the open lines replace the awaited ones.
        before = open;
    } else {
        left_.Leave(thread_, open);
        const std::vector<WrittenLine> left = left_.ComeBack(id);
        before.insert(before.begin(), left.begin(), left.end());
    }
    lines = JoinChat(std::move(lines), before, &WrittenLine::IsNotSent);
    int number = 0;
    // Numbered after joining, so the oldest line is 1.
    for (WrittenLine& line : lines) line.Number = ++number;
    std::ranges::reverse(lines);
    lines_.Set(std::move(lines));
    thread_ = id;
    way_ = std::move(way);
    Q_EMIT changed();
}

void ChatManager::Clear() {
    // Otherwise the awaited lines could turn up in the empty thread.
    awaited_.reset();
    Show({}, {});
}

/// Adds a line behind all others, except for later lines that arrived before it and lines that are still being sent.
void ChatManager::Insert(std::vector<WrittenLine> lines, WrittenLine line) {
    const ChatThreadMessage& added = *line.Line;
    const auto isLater = [&added](const WrittenLine& each) {
        // The first line of a thread has the number 0, like lines without a number.
        const bool hasPlace = added.MessageNumber > 0 || added.TimeUTC.Ticks < each.Line->TimeUTC.Ticks;
        // Without the check of `hasPlace`, a line with the number 0 would land behind all numbered
        // lines.
        return hasPlace && each.Line->MessageNumber > added.MessageNumber;
    };
    const auto newest = std::ranges::find_if_not(lines, IsOnItsWay);
    // Searches from the oldest line for the first later one and inserts just behind it: with 7, 5,
    // 4 in the list, 6 goes between 7 and 5. If none is later, the place is in front of all lines
    // except those at the top still being sent.
    const auto place = std::find_if(lines.rbegin(), std::make_reverse_iterator(newest), isLater).base();
    lines.insert(place, std::move(line));
    lines_.Set(std::move(lines));
}

void ChatManager::AddToAwaited(const ChatThreadMessage& line) {
    if (awaited_) awaited_->push_back(Take(line));
}

void ChatManager::Add(const ChatThreadMessage& line) {
    if (thread_.isEmpty()) return AddToAwaited(line);
    // The line may have been loaded together with its thread.
    const auto isIt = [&](const WrittenLine& each) { return each.Sent == 0 && AreSame(*each.Line, line); };
    // This check comes before `Settle`, so an own line that arrives twice is settled once.
    if (std::ranges::any_of(lines_.Records(), isIt)) return;
    if (line.Sender == OwnId()) return Settle(line);
    WrittenLine written = Take(line);
    // The number tells lines apart and needn't match the place that `Insert` finds.
    written.Number = static_cast<int>(lines_.Records().size()) + 1;
    Insert(lines_.Records(), std::move(written));
    Q_EMIT heard();
}

/// Puts a line by the user into its place among the others, so that all players see the same order.
void ChatManager::Settle(const ChatThreadMessage& line) {
    std::vector<WrittenLine> lines = lines_.Records();
    const auto first = FindArrived(std::ranges::subrange(lines.rbegin(), lines.rend()), line, &WrittenLine::IsNotSent);
    if (first == lines.rend()) return;
    WrittenLine own = Take(line);
    // The number is taken over before erasing, which makes `first` invalid.
    own.Number = first->Number;
    // The base of a reverse iterator points one element further on, so stepping once before taking
    // it hits the found line itself.
    lines.erase(std::next(first).base());
    Insert(std::move(lines), std::move(own));
}

// Leaves out lines that are still on their way or have failed.
int ChatManager::Length() const {
    return static_cast<int>(std::ranges::count_if(lines_.Records(), [](const WrittenLine& line) {
        return line.Sent == 0 || (line.IsAnswered && !line.IsNotSent);
    }));
}

bool ChatManager::send(const QString& text) {
    if (text.isEmpty() || thread_.isEmpty()) return false;
    ChatThreadMessage line;
    line.ChatThreadId = thread_.toStdString();
    line.Message = text.toStdString();
    line.Author = Prefs().GetString(pref::ProfileName).toStdString();
    line.TimeUTC = PlatformNow();
    line.Sender = OwnId();
    std::vector<WrittenLine> lines = lines_.Records();
    // The count runs on across threads, so `EndWay` can find a line by it even after the user has
    // changed threads.
    const int sent = ++lastSent_;
    WrittenLine& own = *lines.insert(lines.begin(), Take(line));
    own.Number = static_cast<int>(lines.size());
    own.Sent = sent;
    lines_.Set(std::move(lines));
    way_(line).Done(this, [this, sent] { EndWay(sent, true); }).Fail(this, [this, sent] { EndWay(sent, false); });
    return true;
}

void ChatManager::keep(const QString& words) {
    // Empty words remove the entry, so no empty drafts pile up.
    if (words.isEmpty()) {
        begun_.remove(thread_);
    } else {
        begun_[thread_] = words;
    }
}

void ChatManager::EndWay(int sent, bool hasArrived) {
    std::vector<WrittenLine> lines = lines_.Records();
    const auto open = std::ranges::find(lines, sent, &WrittenLine::Sent);
    // The user may have left the thread meanwhile, so the line is also looked for among those set
    // aside. A settled line has lost its number and isn't found.
    WrittenLine* const line = open == lines.end() ? left_.Find(sent) : &*open;
    // The line may have its place already.
    if (!line) return;
    line->IsAnswered = true;
    line->IsNotSent = !hasArrived;
    lines_.Set(std::move(lines));
}

}  // namespace ulvar
