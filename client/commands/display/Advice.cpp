#include "client/commands/display/Advice.h"

#include "client/commands/core/AutoReplyManager.h"
#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/EngineCommands.h"
#include "client/commands/core/MessageManager.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/ports/foundation/Widgets.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Panels.h"
#include "client/ports/game/Planning.h"
#include "client/ports/game/Screen.h"
#include "client/ports/tutorial/Tutorial.h"

/// Warnings of moves that cost more than they seem to, and help with decisions that come up for the first time. The
/// game goes on behind the dialog.
namespace ulvar {

namespace {

using Dialog = ports::DialogPanelManager;

/// Advice is for people on this device who watch the game itself, outside lessons and without AutoConfirm.
bool TakesAdvice(const Guid& playerId) {
    return !ports::Lessons().InTutorial() && Contains(GameHolder::Instance().CurrentGame().LocalPlayers, playerId) &&
           !ports::HistoryPanelManager::Instance().Shown() && !ports::GameScreen().AutoConfirm();
}

/// Whether planned moves are being played. Their player has read the advice while planning.
bool IsPlanned() { return ports::PlanningModeManager::Instance().Executing(); }

/// Whether this player is the next to decide on this device. When people share the device, only that player gets help.
bool IsNextAtDevice(const Guid& playerId) {
    if (GameHolder::Instance().CurrentGame().LocalPlayers.size() < 2) return true;
    for (const CommandPtr& command : Dispatcher::Instance().QueuedDisplays()) {
        const auto* question = dynamic_cast<const InteractionCommand*>(command.get());
        if (question) return question->PlayerId == playerId;
    }
    return false;
}

/// Whether help is open. The game doesn't wait for the help, and the help asks nothing.
bool IsHelpOpen() {
    const Dialog& dialog = Dialog::Instance();
    return dialog.Shown() && dialog.Open().DisplayOnly && !dialog.Open().Warning;
}

/// Whether help of this kind opens by itself. Other help waits until the player presses the button that it explains. A
/// question with a prepared reply needs no help.
bool ComesByItself(InGameHelpType type, const Guid& playerId) {
    switch (type) {
    case InGameHelpType::FormFederation:
    case InGameHelpType::StartVessaProject: return false;
    case InGameHelpType::AdvanceResearch:
        return !AutoReplyManager::Instance().Contains(InteractionAdvanceResearchCommand(playerId));
    default: return true;
    }
}

}  // namespace

Promise<> DisplayWarningCommand::Execute() {
    if (!TakesAdvice(PlayerId) || IsPlanned()) return Resolved();

    const QString term = "Warnings/" + QString::fromStdString(NameOf(WarningType));
    const QString question = Translate("Warnings/AreYouSure");
    QString title = Translate(term + "Title");
    QString text = Translate(term);
    if (IsWarningOpen()) {
        // All warnings of a move share one dialog, and its question comes last.
        const Dialog::Message& open = Dialog::Instance().Open();
        title = open.Title + ", " + title;
        text = QString(open.Text).remove(question) + text;
    }
    Dialog::Instance().ShowMessage({.Title = title,
                                    .Text = text + "\n\n" + question,
                                    .AllowCancel = true,
                                    .Cancel = [] { ports::GameTabsManager::Instance().OnUndoClicked(); },
                                    .DisplayOnly = true,
                                    .Warning = true});
    return Resolved();
}

Promise<> DisplayInGameHelpCommand::Execute() {
    const std::vector<Guid>& people = GameHolder::Instance().CurrentGame().LocalPlayers;
    // Help about income is for everybody, not only for the player who begins the round.
    const bool isForAll = HelpType == InGameHelpType::IncomePhase && !people.empty();
    const Guid reader = isForAll ? people.front() : PlayerId;
    if (!IsWarningOpen() && !IsPlanned() && (isForAll || IsNextAtDevice(reader)) && ComesByItself(HelpType, PlayerId)) {
        ShowHelp(reader, HelpType);
    }
    return Resolved();
}

void ShowHelp(const Guid& playerId, InGameHelpType type) {
    const QString name = QString::fromStdString(NameOf(type));
    const QString hidden = pref::HideHelp + name;
    if (!TakesAdvice(playerId) || MessageManager::Instance().ReadHelp[type] || Prefs().GetInt(hidden, 0) == 1) return;

    Dialog::Instance().ShowMessage({.Title = Translate("Help/" + name + "Title"),
                                    .Text = Translate("Help/" + name),
                                    .Confirm =
                                        [type, hidden] {
                                            MessageManager::Instance().ReadHelp[type] = true;
                                            if (Dialog::Instance().IsToggleOn()) Prefs().SetInt(hidden, 1);
                                        },
                                    .ToggleText = Translate("Help/HideHelp"),
                                    .DisplayOnly = true});
}

bool IsWarningOpen() { return Dialog::Instance().Shown() && Dialog::Instance().Open().Warning; }

void CloseHelp() {
    if (!IsHelpOpen()) return;
    // Help that the player closes unread comes again, unless the player has ticked the box that hides it.
    Dialog& dialog = Dialog::Instance();
    if (dialog.IsToggleOn() && dialog.Open().Confirm) dialog.Open().Confirm();
    dialog.Hide();
}

void MakeRoomForNext() {
    if (ports::IsOnPhone()) CloseHelp();
}

}  // namespace ulvar
