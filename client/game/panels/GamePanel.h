#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/game/Panels.h"

namespace ulvar {

/// What QML sees of a panel, and what all panels have in common.
class GamePanelBase : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Every panel is one")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    Q_PROPERTY(int highlight READ HighlightLevel NOTIFY highlightChanged)
    /// Whether the panel was put aside. It then waits at the edge while the player looks at the board.
    Q_PROPERTY(bool aside READ IsAside WRITE PutAside NOTIFY asideChanged)

public:
    Tweener* Panel() { return &tweener_; }

    /// Closes the panel after a press on its cross. Lessons can keep a panel open.
    Q_INVOKABLE void close();

    /// Whether the rules wait for an answer from this panel.
    virtual bool IsQuestion() const { return false; }
    bool IsAside() const { return aside_; }
    void PutAside(bool aside);
    /// Brings the panel back after a tap on its tab.
    Q_INVOKABLE void bringBack();
    /// Adds to a question whom it is for, if several people share the device.
    Q_INVOKABLE QString toWhom(const QString& question) const;

Q_SIGNALS:
    void highlightChanged();
    void asideChanged();

protected:
    /// Called once, before the panel opens for the first time.
    virtual void Init() {}

    /// Lets QML read everything anew at the end of the frame, however often this is called.
    void Redraw();
    /// Updates what the panel shows, and returns whether QML has anything new to draw. A closed panel has nothing new,
    /// unless a part of it is always on screen. Such a panel keeps a picture of what it shows.
    virtual bool Renew() { return shown_; }
    template <typename Picture>
    static bool Replace(Picture& shown, Picture now) {
        if (now == shown) return false;
        shown = std::move(now);
        return true;
    }

    virtual ports::GamePanel& AsPanel() = 0;
    virtual int HighlightLevel() const = 0;
    bool Open();
    void Close();

    Tweener tweener_;
    bool shown_ = false;

private:
    bool initialized_ = false;
    bool aside_ = false;
    FrameTask redraw_;
};

/// Base of every panel of the game screen. The panel opens and closes as the other panels allow. It is drawn when it
/// opens, and whenever the game changes while it is open. Its highlight appears on the part of the screen that opens
/// it.
///
///     class RoundInfoPanelManager : public GamePanel<ports::RoundInfoPanelManager> {
///         Q_OBJECT
///         QML_ELEMENT
///         QML_UNCREATABLE("The game's room has it")
///         Q_PROPERTY(QList<ulvar::RoundTile> rounds READ Rounds NOTIFY changed)
///
/// `LargePanel`, `SidePanel` and `GameDialog` draw the panel's frame. A panel reads the game from `GameHolder` each
/// time. A panel that overrides `Show`, `Hide` or `Reset` calls the base's function, too.
template <typename Port>
class GamePanel : public GamePanelBase, public Port {
public:
    bool Shown() const override { return shown_; }
    bool InView() const override { return shown_ && !IsAside(); }
    bool Show() override { return Open(); }
    void Hide() override { Close(); }
    void UpdateView() override { Redraw(); }
    void LinkToGame(const GamePtr&) override { Redraw(); }
    void Reset() override { SetHighlight(ports::GamePanel::HighlightType::None, false); }

    /// Sets how strongly the panel asks for attention. With `increaseOnly`, a stronger highlight stays as it is.
    void SetHighlight(ports::GamePanel::HighlightType highlight, bool increaseOnly) {
        if (increaseOnly && highlight <= highlight_) return;
        highlight_ = highlight;
        Q_EMIT highlightChanged();
    }

protected:
    ports::GamePanel& AsPanel() override { return *this; }
    int HighlightLevel() const override { return static_cast<int>(highlight_); }

private:
    ports::GamePanel::HighlightType highlight_ = ports::GamePanel::HighlightType::None;
};

}  // namespace ulvar
