#pragma once

#include "client/core/Manager.h"
#include "client/elements/EffectLine.h"
#include "client/foundation/widgets/Counter.h"
#include "client/foundation/widgets/RecordList.h"
#include "client/ports/game/Panels.h"
#include "client/stage/FrameLoop.h"

#include <memory>

namespace ulvar {

struct BarButton {
    Q_GADGET
    Q_PROPERTY(QString text MEMBER Text)
    Q_PROPERTY(QString sign MEMBER Sign)
    Q_PROPERTY(QStringList signs MEMBER Signs)
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(QList<ulvar::EffectPart> price MEMBER Price)
    Q_PROPERTY(bool afterExchange MEMBER AfterExchange)
    Q_PROPERTY(bool enabled MEMBER Enabled)
    Q_PROPERTY(bool explains MEMBER Explains)
    Q_PROPERTY(QString reason MEMBER Reason)
    Q_PROPERTY(bool faint MEMBER Faint)
    Q_PROPERTY(bool current MEMBER Current)
    Q_PROPERTY(bool answers MEMBER Answers)
    Q_PROPERTY(QString sound MEMBER Sound)

public:
    QString Text;
    QString Sign;
    QStringList Signs;
    QString Name;
    QList<EffectPart> Price;
    bool AfterExchange = false;
    bool Enabled = false;
    /// Whether the button is off, and says why when it is pressed.
    bool Explains = false;
    /// The reason that the button has just given for being off.
    QString Reason;
    bool Faint = false;
    bool Current = false;
    /// Whether a press answers a question at once that has its own panel.
    bool Answers = false;
    QString Sound;
    bool operator==(const BarButton&) const = default;
};

/// The bar at the foot of the game screen: the question, the choices, what is chosen, and a mint button that commits.
class ActionBarManager : public Manager, public ports::ActionBar, public ports::CallToActionManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(QString title READ Title NOTIFY changed)
    Q_PROPERTY(QString text READ Text NOTIFY changed)
    Q_PROPERTY(QString note READ Note NOTIFY changed)
    Q_PROPERTY(bool warning READ IsWarning NOTIFY changed)
    Q_PROPERTY(bool selecting READ IsSelecting NOTIFY changed)
    Q_PROPERTY(bool describing READ IsDescribing NOTIFY changed)
    Q_PROPERTY(bool pays READ Pays NOTIFY changed)
    Q_PROPERTY(bool wait READ IsWaiting NOTIFY changed)
    Q_PROPERTY(QList<ulvar::BarButton> choices READ Choices NOTIFY changed)
    Q_PROPERTY(QList<ulvar::BarButton> asides READ Asides NOTIFY changed)
    Q_PROPERTY(QAbstractItemModel* choiceRows READ ChoiceRows CONSTANT)
    Q_PROPERTY(QAbstractItemModel* asideRows READ AsideRows CONSTANT)
    Q_PROPERTY(ulvar::BarButton commit READ Commit NOTIFY changed)
    Q_PROPERTY(QList<ulvar::Counter*> counters READ Counters NOTIFY changed)
    Q_PROPERTY(QStringList counterTexts READ CounterTexts NOTIFY changed)

public:
    void SetCallToAction(const QString& text, bool wait) override;
    void ClearActions() override;
    void AddAction(const Button& button) override;
    Counter* AddCounter(const QString& text, int value, int max) override;
    void ShowChoicesOn(const ports::GamePanel* panel) override;
    bool AsksOnLargePanel() const override;
    void Select(const void* owner, const Selection& selection) override;
    void ClearSelection(const void* owner) override;
    bool Cancel() override;
    void CancelOn(int hex) override;
    void SetSecondLine(const QString& text) override;
    void OfferPlanning(const QString& text, std::function<void()> act) override;
    void Redraw() override;

    struct Picture {
        /// The pending question, whatever the player has chosen.
        QString Question;
        bool IsSelecting = false;
        bool IsWaiting = false;
        /// The title of what the player has chosen, and a number that grows whenever the title changes.
        QString Chosen;
        int Step = 0;
    };
    /// What the bar showed when it was drawn last. Its buttons belong to this, and not yet to what came since.
    const Picture& Drawn() const { return drawn_; }
    /// Whether the pending question has a choice of this name, in the bar or on its panel.
    bool IsAnswer(const QString& name) const;
    QString Title() const;
    QString Text() const;
    QString Note() const;
    bool IsWarning() const { return selection_.Warning; }
    bool IsWaiting() const { return wait_; }
    /// Whether the player has chosen something whose own buttons replace the choices of the question.
    bool IsSelecting() const { return HasSelection() && !selection_.KeepChoices; }
    /// Whether the player reads about something that was chosen while another panel covered the bar. That panel shows
    /// the description, until the player puts it away.
    bool IsDescribing() const { return HasSelection() && owner_ == readOnCover_ && CanCancel(); }
    /// Whether the mint button pays for what the player has chosen, now or after the next choice.
    bool Pays() const { return HasSelection() && selection_.Pays; }
    QList<BarButton> Choices() const;
    /// The buttons at the right, before the mint button: special choices, Cancel and Undo.
    QList<BarButton> Asides() const;
    /// The buttons of Choices() and Asides() as models for QML. A button stays the same item while others come and go,
    /// even while it is held down.
    QAbstractItemModel* ChoiceRows() { return &choiceRows_; }
    QAbstractItemModel* AsideRows() { return &asideRows_; }
    BarButton Commit() const;
    QList<Counter*> Counters() const;
    QStringList CounterTexts() const;

    /// Presses a button of the row. With `name` the press counts for the button of that name, even if another one has
    /// come to its place since it was drawn.
    Q_INVOKABLE void choose(int index, const QString& name = {});
    Q_INVOKABLE void chooseAside(int index, const QString& name = {});
    Q_INVOKABLE void confirm(const QString& name = {});
    Q_INVOKABLE void cancel() { Cancel(); }
    /// Stops saying why a button is off. Called when the player goes on to something else.
    Q_INVOKABLE void forgetReason();

private:
    struct NamedCounter {
        QString Text;
        std::unique_ptr<Counter> Value;
    };

    bool HasSelection() const { return owner_ != nullptr; }
    bool ShowsPlan() const;
    bool IsQuiet() const;
    bool CanCancel() const;
    /// The question as the bar shows it while nothing is chosen.
    QString WhatIsAsked() const;
    std::vector<Button> Row() const;
    std::vector<Button> RightOfRow() const;
    Button MintButton() const;
    QString WhatComesFirst() const;
    BarButton Draw(const Button& button) const;
    QList<BarButton> Draw(const std::vector<Button>& choices) const;
    /// Returns whether the button can act. A button that is off only says why.
    bool Press(const Button& button);
    void Run(const Button& button);

    QString question_;
    QString secondLine_;
    Button planning_;
    /// The title of the choice that was committed last.
    QString planned_;
    bool wait_ = false;
    std::vector<Button> choices_;
    std::vector<NamedCounter> counters_;
    const ports::GamePanel* shownOn_ = nullptr;

    const void* owner_ = nullptr;
    Selection selection_;
    /// The owner of a selection that was made while another panel covered the bar.
    const void* readOnCover_ = nullptr;
    /// The name of the button that has said why it is off.
    QString explaining_;
    /// The earlier selection, which comes back when the present one is dropped.
    struct {
        const void* Owner = nullptr;
        Selection Chosen;
    } below_;
    RecordList<BarButton> choiceRows_{&BarButton::Name};
    RecordList<BarButton> asideRows_{&BarButton::Name};
    Picture drawn_;
    FrameTask redraw_;
};

}  // namespace ulvar
