/*
 * Remembers in the preferences, per account and game, the time of the newest chat line read, as
 * decimal ticks. Counting compares a thread with that mark, keeping moves it, and clean-up deletes
 * the marks of games not listed. A missing mark reads as 0.
 */
#include "client/core/ReadMarks.h"

#include "client/core/Preferences.h"

namespace ulvar::ReadMarks {

namespace {

QString KeysOf(const Guid& account) { return "ReadChat/" + QString::fromStdString(account.ToString()) + '/'; }

QString KeyOf(const Guid& account, const Guid& game) {
    return KeysOf(account) + QString::fromStdString(game.ToString());
}

}  // namespace

int CountUnread(const Guid& account, const Guid& game, const ChatThread& thread) {
    const qlonglong read = Prefs().GetString(KeyOf(account, game)).toLongLong();
    int unread = 0;
    for (const ChatThreadMessage& line : thread.ChatMessages) {
        // A line of the user's own starts the count again, whatever the mark says, so the lines
        // must come oldest first.
        if (line.Sender == account) {
            unread = 0;
        } else if (line.TimeUTC.Ticks > read) {
            unread++;
        }
    }
    return unread;
}

void Keep(const Guid& account, const Guid& game, DateTime newest) {
    const QString key = KeyOf(account, game);
    // The mark only moves forward.
    if (newest.Ticks > Prefs().GetString(key).toLongLong()) Prefs().SetString(key, QString::number(newest.Ticks));
}

void KeepOnly(const Guid& account, const std::vector<Guid>& games) {
    const QString keys = KeysOf(account);
    const QStringList all = Prefs().Values().keys();
    for (const QString& key : all) {
        // A tail that is no Guid becomes the default one, so its key goes too unless that is
        // listed.
        const bool isGone =
            key.startsWith(keys) && !Contains(games, Guid::Parse(key.mid(keys.size()).toStdString()).value_or(Guid()));
        if (isGone) Prefs().DeleteKey(key);
    }
}

}  // namespace ulvar::ReadMarks
