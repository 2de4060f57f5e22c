/*
 * Shows the power, QIC and special actions as cells and lets the asked player take one. A cell is
 * known by its name: choose looks the name up, stores it in chosen_, and goes on to Offer if the
 * action can be taken or to Explain if not. Take finds the action again by that name and sends the
 * answer to the rules. isOpen_ is on from DoAnyAction until AnyActionDone or Reset, and without it
 * cells are only explained. Choices skips the panel and gives the action bar buttons that lead
 * straight to Take.
 */
#include "client/game/actions/PQSActionsPanelManager.h"

#include "client/commands/core/MessageManager.h"
#include "client/core/Texts.h"
#include "client/elements/Effect.h"
#include "client/elements/PlayerNames.h"
#include "client/elements/Words.h"
#include "client/game/actions/TurnActions.h"
#include "client/game/actions/WhyNot.h"
#include "client/game/decisions/Asked.h"
#include "client/game/decisions/Priced.h"
#include "client/game/panels/Watching.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/Players.h"
#include "client/ports/tutorial/Tutorial.h"
#include "rules/economy/Holdings.h"
#include "rules/economy/Power.h"

namespace ulvar {

namespace {

const Player* PlayerInFocus(const Game& game) {
    const Player* focus = game.Players.Find(ports::PlayerInfoManager::Instance().FocusPlayer());
    // Falls back to the first player in seat order when the player in focus isn't in this game.
    // The result is nullptr if the game has no players.
    return focus || game.PlayerGuidsSorted.empty() ? focus : game.Players.Find(game.PlayerGuidsSorted.front());
}

QString ActionText(const ActionPtr& action, const char* what, const Player* owner = nullptr) {
    return TextWithNumbers("Actions/" + TurnActions::TermOf(action) + what, EffectOf(action), owner);
}

/// The name of an action's cell. The owner's seat is part of it, because two players can have the same special action.
QString NameOfCell(const ActionPtr& action, const Player* owner, const Game& game) {
    // A special action of the player at index 2 gets its term followed by 2, while a shared action
    // has the bare term. FindAction compares these names, so both must build them in the same way.
    const QString term = TurnActions::TermOf(action);
    return owner ? term + QString::number(IndexOf(game.PlayerGuidsSorted, owner->Id)) : term;
}

struct Found {
    ActionPtr Action;
    /// The player who has the special action. nullptr for a shared action.
    const Player* Owner = nullptr;
};

// Looks through the shared actions first and then through the special actions of each seat. An
// empty Action in the result means that no cell has this name.
Found FindAction(const QString& name, const Game& game) {
    for (const ActionList& shared : {TurnActions::PowerActions(game), TurnActions::QicActions(game)}) {
        for (const ActionPtr& action : shared) {
            if (NameOfCell(action, nullptr, game) == name) return {action, nullptr};
        }
    }
    for (const Guid& seat : game.PlayerGuidsSorted) {
        const Player& owner = game.Players[seat];
        for (const ActionPtr& action : TurnActions::SpecialActions(owner)) {
            if (NameOfCell(action, &owner, game) == name) return {action, &owner};
        }
    }
    return {};
}

}  // namespace

// What the panel shows

ActionCell PQSActionsPanelManager::CellOf(const ActionPtr& action, const Game& game, const Player& player,
                                          bool isShared) const {
    const Player* asked = AskedPlayerOrNull();
    // Shared actions are open to the asked player whoever is in focus. A special action is his
    // only if the panel shows it as his own.
    const bool isHis = asked && (isShared || asked->Id == player.Id);
    const Player* user = action->Exhausted ? game.Players.Find(action->ExhaustedPlayer) : nullptr;
    // A used special action without a known user is put down to its owner. A shared one stays
    // without a user.
    if (action->Exhausted && !user && !isShared) user = &player;

    ActionCell cell;
    cell.Name = NameOfCell(action, isShared ? nullptr : &player, game);
    cell.Effect = EffectOf(action);
    // A power token that is worth more than one power can't be divided.
    if (const ResourceList price = TurnActions::PriceOf(action); !price.empty())
        cell.Effect[0].Price = AmountsOf(PlayerController::InWholeTokens(player, price));
    if (!isShared) cell.Source = TurnActions::SignOfSource(action->Source);
    if (user) cell.UsedBy = static_cast<int>(user->HomePlanet);
    // isHis has to come before IsAvailable, because it guarantees that asked isn't null when it is
    // dereferenced.
    cell.Open = isOpen_ && isHis && IsPresent(game) && TurnActions::IsAvailable(*action, game, *asked);
    cell.Chosen = cell.Name == chosen_;
    return cell;
}

QList<ActionCell> PQSActionsPanelManager::CellsOf(const ActionList& actions, const Game& game, const Player& player,
                                                  bool isShared) const {
    QList<ActionCell> cells;
    for (const ActionPtr& action : actions) cells.push_back(CellOf(action, game, player, isShared));
    return cells;
}

PQSActionsPanelManager::Picture PQSActionsPanelManager::Draw() const {
    const std::shared_ptr<const Game> game = ShownGame();
    const Player* focus = game ? PlayerInFocus(*game) : nullptr;
    if (!focus) return {};
    // The owner's name is left empty for a player at this device and shown for everyone else.
    const bool isOwn = Contains(GameHolder::Instance().CurrentGame().LocalPlayers, focus->Id);
    return {.Power = CellsOf(TurnActions::PowerActions(*game), *game, *focus, true),
            .Qic = CellsOf(TurnActions::QicActions(*game), *game, *focus, true),
            .Special = CellsOf(TurnActions::SpecialActions(*focus), *game, *focus, false),
            .Owner = isOwn ? QString() : NameOnScreen(*game, *focus),
            .Others = DrawOthers(*game, *focus)};
}

QList<OtherPlayersActions> PQSActionsPanelManager::DrawOthers(const Game& game, const Player& focus) const {
    QList<OtherPlayersActions> others;
    for (const Guid& seat : game.PlayerGuidsSorted) {
        const Player& player = game.Players[seat];
        const ActionList actions = TurnActions::SpecialActions(player);
        // The player in focus already has his cells in Special, and players without special
        // actions get no entry.
        if (player.Id == focus.Id || actions.empty()) continue;
        others.push_back({NameOnScreen(game, player), static_cast<int>(player.HomePlanet),
                          IndexOf(game.PlayerGuidsSorted, seat), CellsOf(actions, game, player, false)});
    }
    return others;
}

// The player's turn begins and ends

void PQSActionsPanelManager::DoAnyAction(const Guid&) {
    isOpen_ = true;
    UpdateView();
}

void PQSActionsPanelManager::AnyActionDone() {
    isOpen_ = false;
    // With chosen_ empty, a later Hide leaves the bar and the payment panel alone, since Withdraw
    // stops at once.
    chosen_.clear();
    UpdateView();
}

void PQSActionsPanelManager::Hide() {
    // Hiding a panel that isn't shown must not reach Withdraw, which could take away a choice
    // begun elsewhere.
    if (!Shown()) return;
    GamePanel::Hide();
    beginsAtSpecial_ = false;
    Withdraw();
}

void PQSActionsPanelManager::Withdraw() {
    // Once the action has been taken, the bar may ask for the payment of what follows.
    if (std::exchange(chosen_, {}).isEmpty()) return;
    ports::Bar().ClearSelection(this);
    ports::PaymentPanelManager::Instance().Hide();
}

void PQSActionsPanelManager::Reset() {
    GamePanel::Reset();
    isOpen_ = false;
    chosen_.clear();
}

// The player chooses an action

void PQSActionsPanelManager::open(const QString& name) {
    if (!ports::Lessons().Allows(Step::ActionsPanel)) return;
    if (!Show()) return;
    ports::Lessons().Happened(Step::ActionsPanel);
    // In a lesson the panel opens without a choice, even if a name was given.
    if (!name.isEmpty() && !ports::Lessons().InTutorial()) choose(name);
}

// Works for any cell, also one of another player or outside the turn. What can't be taken is
// explained instead of offered.
void PQSActionsPanelManager::choose(const QString& name) {
    const std::shared_ptr<const Game> game = ShownGame();
    if (!game) return;
    const auto [action, owner] = FindAction(name, *game);
    if (!action || !ports::Lessons().Allows(Step::SelectPQSAction, action->EnumeratedId)) return;
    chosen_ = name;
    // Drops the callback of an earlier choice, so that cancelling this one doesn't call it.
    cancelled_ = {};
    UpdateView();

    const Player* asked = AskedPlayerOrNull();
    // A shared action has no owner and counts as the asked player's own.
    const bool isOwn = IsPresent(*game) && asked && (!owner || owner->Id == asked->Id);
    const bool isOpen = isOwn && isOpen_ && TurnActions::IsAvailable(*action, *game, *asked);
    // A reason is given only while the player could expect to act, or when his main action is
    // already taken. Otherwise the note stays empty.
    const bool isAsked = isOpen_ || (asked && asked->TakenMainAction);
    isOpen ? Offer(action, asked->Id)
           : Explain(action, {}, isOwn && isAsked ? WhyNot::NoAction(action, *game, *asked) : QString());
    ports::Lessons().Happened(Step::SelectPQSAction, action->EnumeratedId);
}

void PQSActionsPanelManager::OfferSpecialAction(const Guid& owner, const ActionPtr& action,
                                                std::function<void()> cancelled) {
    const Game& game = AskedGame();
    choose(NameOfCell(action, &game.Players[owner], game));
    // Has to follow choose, which clears cancelled_.
    cancelled_ = std::move(cancelled);
}

void PQSActionsPanelManager::Explain(const ActionPtr& action, const ports::ActionBar::Button& commit,
                                     const QString& whyNot) {
    // The owner is found through chosen_, so chosen_ must be set before this is called, as choose
    // does.
    const Player* owner = FindAction(chosen_, *ShownGame()).Owner;
    ports::Bar().Select(this, {.Title = ActionText(action, "Name"),
                               .Text = ActionText(action, "Description", owner),
                               .Note = whyNot,
                               .Commit = commit,
                               .Cancel = [this] { Deselect(); }});
}

void PQSActionsPanelManager::Offer(const ActionPtr& action, const Guid& playerId) {
    const ResourceList price = TurnActions::PriceOf(action);
    // The name is copied now, because chosen_ may have been cleared or changed by the time the
    // player confirms.
    const auto take = [this, playerId, name = chosen_] {
        if (ports::Lessons().Allows(Step::ConfirmPayment)) Take(playerId, name);
    };
    // A free action needs no payment panel. The bar shows its description with a button that takes
    // it, and the lesson is still asked for ConfirmPayment.
    if (price.empty()) return Explain(action, {.Text = Translate("Actions/Use"), .Act = take});
    ports::PaymentPanelManager::Instance().DoPayment({.Price = price,
                                                      .Text = ActionText(action, "Name"),
                                                      .Description = ActionText(action, "Description"),
                                                      .Confirm = take,
                                                      .Button = Translate("Actions/Use"),
                                                      .Cancel = [this] { Deselect(); }});
}

void PQSActionsPanelManager::Deselect() {
    chosen_.clear();
    UpdateView();
    // The callback is taken out before it runs, so it runs once at most and can itself start a new
    // choice.
    if (const auto cancelled = std::exchange(cancelled_, {})) cancelled();
}

void PQSActionsPanelManager::Take(const Guid& playerId, const QString& name) {
    // Undo may have put another game in place, so the action is looked up again.
    const ActionPtr action = FindAction(name, AskedGame()).Action;
    // If the action no longer exists in the present game, nothing is sent and the panels stay as
    // they are.
    if (!action) return;
    // The answer is worked out before the panels are told that the action is done, and only then
    // is it sent.
    const Enumerated answer = TurnActions::AnswerFor(*action);
    ports::GamePanelManager::Instance().AnyActionDone();
    MessageManager::Instance().RequestCompleteEnumList(playerId, {answer}, MessageManager::Instance().GameId());
    // The action may have been chosen on the faction board, which closes, too.
    ports::GamePanelManager::Instance().HideAll(ports::GamePanelManager::Group::Full);
}

// The action bar lists the actions

std::vector<ports::ActionBar::Button> PQSActionsPanelManager::Choices(bool special) {
    std::vector<ports::ActionBar::Button> choices;
    const Player* player = AskedPlayerOrNull();
    if (!player) return choices;
    const Game& game = AskedGame();
    const auto add = [&](const ActionList& actions) {
        for (const ActionPtr& action : actions) {
            const ResourceList price = TurnActions::PriceOf(action);
            // Being available isn't enough for the list: the player must also have the resources
            // now, since a press pays without a further step.
            const bool isOpen = TurnActions::IsAvailable(*action, game, *player) &&
                                PreconditionController::HasResources(*player, price, true);
            if (!isOpen) continue;
            // The button keeps an id and a name instead of the action itself, because Take looks
            // the action up again in the game of that moment.
            const auto take = [this, playerId = player->Id, id = action->EnumeratedId,
                               name = NameOfCell(action, special ? player : nullptr, game)] {
                // The lesson is asked when the button is pressed, not when the list is made, so a
                // button can be listed and still do nothing.
                if (!ports::Lessons().Allows(Step::SelectPQSAction, id)) return;
                Take(playerId, name);
                ports::Lessons().Happened(Step::SelectPQSAction, id);
            };
            // The button's own Name is the bare term. The name with the seat, which FindAction
            // needs for a special action, travels only inside take.
            choices.push_back(
                Priced({.Text = ActionText(action, "Name"), .Act = take, .Name = TurnActions::TermOf(action)}, *player,
                       price));
        }
    };
    if (special) {
        add(TurnActions::SpecialActions(*player));
    } else {
        add(TurnActions::PowerActions(game));
        add(TurnActions::QicActions(game));
    }
    return choices;
}

}  // namespace ulvar
