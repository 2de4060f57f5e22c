#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/game/Panels.h"

namespace ulvar {

/// What QML sees of a panel, and what all panels do alike.
class GamePanelBase : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Every panel is one")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    Q_PROPERTY(int highlight READ HighlightLevel NOTIFY highlightChanged)
    /// A question that waits at the edge while people look at the board.
    Q_PROPERTY(bool aside READ IsAside WRITE PutAside NOTIFY asideChanged)

public:
    Tweener* Panel() { return &tweener_; }

    /// The cross. Lessons can keep a panel open.
    Q_INVOKABLE void close();

    /// The rules wait for it.
    virtual bool IsQuestion() const { return false; }
    bool IsAside() const { return aside_; }
    void PutAside(bool aside);
    /// A tap on its tab
    Q_INVOKABLE void bringBack();
    /// Says whom the question goes to, where people share the device.
    Q_INVOKABLE QString toWhom(const QString& question) const;

Q_SIGNALS:
    /// Everything that the panel shows may have changed.
    void changed();
    void highlightChanged();
    void asideChanged();

protected:
    /// Once, before the panel opens for the first time.
    virtual void Init() {}

    /// Lets QML read everything anew at the end of the frame, however often it is called.
    void Redraw();
    /// Looks at the game before that, and says whether there is anything new to draw. A closed panel stays quiet, but
    /// for those that have a part outside; they keep a picture of what they show.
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
    void Highlighted();

    Tweener tweener_;
    bool shown_ = false;

private:
    bool initialized_ = false;
    bool aside_ = false;
    FrameTask redraw_;
};

/// Base of every panel of the game screen. It opens and closes as the others allow, is drawn when it opens and whenever
/// the game has changed meanwhile, and has a highlight that the part of the screen shows which opens it.
///
///     class RoundInfoPanelManager : public GamePanel<ports::RoundInfoPanelManager> {
///         Q_OBJECT
///         QML_ELEMENT
///         QML_UNCREATABLE("The game's room has it")
///         Q_PROPERTY(QList<ulvar::RoundTile> rounds READ Rounds NOTIFY changed)
///
/// `LargePanel`, `SidePanel` and `GameDialog` draw its frame. The game is read from `GameHolder` each time; whoever
/// overrides `Show`, `Hide` or `Reset` calls this one's, too.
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

    void SetHighlight(ports::GamePanel::HighlightType highlight, bool increaseOnly) override {
        if (increaseOnly && highlight <= highlight_) return;
        highlight_ = highlight;
        Highlighted();
    }

protected:
    ports::GamePanel& AsPanel() override { return *this; }
    int HighlightLevel() const override { return static_cast<int>(highlight_); }

private:
    ports::GamePanel::HighlightType highlight_ = ports::GamePanel::HighlightType::None;
};

}  // namespace ulvar
