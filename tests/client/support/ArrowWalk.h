#pragma once

#include <QQuickItem>
#include <QQuickWindow>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>

namespace ulvar {

/// Somebody without a mouse, who tries every arrow wherever it leads, and goes back to where they began:
///
///     ArrowWalk walk(window, page, [](Arrow arrow) { ... press it, and let what scrolls come to rest ... });
///     EXPECT_EQ(walk.GoEverywhere(), "");
class ArrowWalk {
public:
    enum Arrow { Down, Right, Up, Left, Count };
    using Push = std::function<void(Arrow arrow)>;

    /// `surface` is the whole window, or a panel or dialog in it. Arrows may lead beside it, if they lead back.
    ArrowWalk(QQuickWindow& window, const QQuickItem& surface, Push push);

    /// Names what can be pressed and was never reached, and what can be read and was never seen, line by line.
    std::string GoEverywhere();

    /// What people read on it, and where it is.
    static std::string NameOf(const QQuickItem* item);

private:
    struct Stop {
        std::map<Arrow, std::string> Ways;
        bool IsOnSurface = false;
    };

    std::string Here() const;
    /// The first arrow on the shortest known way to such a stop. There it is one that nobody has tried.
    std::optional<Arrow> FindWay(const std::function<bool(const Stop&)>& isWanted);
    /// Until it leads on, or nothing more comes into sight.
    void Press(Arrow arrow);
    void LookAround();
    void Look(const QQuickItem& item, QRectF seen);
    void Read(const QQuickItem& text, const QRectF& seen);
    std::string Missed() const;

    QQuickWindow& window_;
    const QQuickItem& surface_;
    Push push_;
    std::map<std::string, Stop> stops_;
    std::set<std::string> pressable_;
    std::set<std::string> reached_;
    std::map<std::string, bool> isRead_;
    double scrolled_ = 0;
};

}  // namespace ulvar
