#pragma once

#include "client/core/Singleton.h"
#include "rules/protocol/ChatRecords.h"

#include <QObject>
#include <map>
#include <set>

namespace ulvar {

/// What others have written in the user's online games and the user has not read. Whoever shows that asks here, in the
/// game and in the menu. The platform doesn't keep how far people have read, so this device does.
class UnreadChats : public QObject, public Singleton<UnreadChats> {
    Q_OBJECT

public:
    UnreadChats();

    /// Lines since the user has read or written something there.
    int Count(const Guid& game) const;
    /// What the platform has. Its news of single lines are heard anyway, and each counts once.
    void Hear(const Guid& game, const std::vector<ChatThreadMessage>& lines);
    /// The user sees the chat of this game, or none: there nothing stays unread.
    void SetInSight(const Guid& game);
    /// All games of the user with somebody to write to. In those that are new here, something may have been written
    /// while nobody was.
    void Follow(const std::vector<Guid>& games);

Q_SIGNALS:
    void changed();

private:
    struct Chat {
        std::int64_t ReadUntil = 0;
        /// When it was written, and by whom.
        std::set<std::pair<std::int64_t, Guid>> Unread;
        bool IsKnown = false;
    };

    Chat& Of(const Guid& game);
    void Read(const Guid& game, std::int64_t until);

    std::map<Guid, Chat> chats_;
    Guid inSight_;
};

}  // namespace ulvar
