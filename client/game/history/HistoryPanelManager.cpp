#include "client/game/history/HistoryPanelManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/game/panels/GamePanelManager.h"
#include "client/game/panels/Watching.h"
#include "client/ports/game/Actions.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/Factions.h"
#include "client/ports/game/Federation.h"
#include "client/ports/game/Planning.h"
#include "client/ports/game/Players.h"
#include "client/ports/game/Screen.h"
#include "client/ports/tutorial/Tutorial.h"

#include <ranges>

namespace ulvar {

namespace {

GamePtr GameOf(const GameData* entry) { return entry ? entry->Data : nullptr; }
/// The game on screen. While moves are planned, that is the copy, and the real game goes on.
GamePtr GameOnScreen() { return GameOf(GameHolder::CurrentGameOrNull()); }

/// The earlier moments that the game on screen keeps.
const std::vector<std::shared_ptr<Game>>& Moments() {
    static const std::vector<std::shared_ptr<Game>> none;
    const GamePtr game = GameOnScreen();
    return game && game->SavePoints ? *game->SavePoints : none;
}

/// The seat that the log is about, or -1 for all. While a player's board is open, the log is about that player.
int SeatInView(const Game& game) {
    const ports::FactionBoardPanelManager& board = ports::FactionBoardPanelManager::Instance();
    return board.Shown() ? IndexOf(game.PlayerGuidsSorted, board.SelectedPlayerId()) : -1;
}

}  // namespace

// The log

void HistoryPanelManager::LinkToGame(const GamePtr& game) {
    told_.reset();
    shownEntries_ = game ? game->GameHistory.size() : 0;
    moment_ = -1;
    FillLog();
}

void HistoryPanelManager::TellUpTo(std::size_t entries) {
    shownEntries_ = entries;
    UpdateView();
}

void HistoryPanelManager::UpdateView() {
    if (!filling_.IsWaiting()) filling_ = FrameLoop::Instance().EndOfFrame(this, [this] { FillLog(); });
}

void HistoryPanelManager::FillLog() {
    if (ports::TutorialManager::Instance().HoldsPhase()) return;
    // While moves are planned, the log is about the real game, because nothing in the plan has happened.
    const GamePtr game = GameOf(GameHolder::PlayedGameOrNull());
    if (!game) return lines_.Set({});
    ReadOn(game);

    std::vector<HistoryLine> lines;
    const int seat = SeatInView(*game);
    for (const std::optional<HistoryLine>& line : all_ | std::views::reverse) {
        if (line && (seat < 0 || line->Seat == seat || line->IsRound)) lines.push_back(*line);
    }
    lines_.Set(std::move(lines));
    Redraw();
}

void HistoryPanelManager::ReadOn(const GamePtr& game) {
    if (told_.lock() != game) {
        told_ = game;
        deeds_ = {};
        all_.clear();
    }
    const bool isShownMoveByMove = game == GameOnScreen();
    const std::size_t entries = isShownMoveByMove ? shownEntries_ : game->GameHistory.size();
    const std::set<std::size_t> changed = deeds_.Read(*game, entries);
    all_.resize(deeds_.All().size());
    for (const std::size_t place : changed) all_[place] = LineFor(*game, deeds_.All()[place]);
}

// The time line

int HistoryPanelManager::Now() const { return static_cast<int>(Moments().size()); }
int HistoryPanelManager::Stop() const { return moment_ < 0 ? Now() : moment_; }

QString HistoryPanelManager::OwnTurn() const {
    const GameData* current = GameHolder::CurrentGameOrNull();
    // The text stays empty while moves are planned, because the player has been told of the turn already.
    const bool isOwnTurn = current && Moment() && !ports::PlanningModeManager::Instance().Planning() &&
                           std::ranges::any_of(current->LocalPlayers,
                                               [&](const Guid& player) { return IsAwaited(*current->Data, player); });
    return isOwnTurn ? WayBackTo(*current->Data) : QString();
}

GamePtr HistoryPanelManager::Moment() const {
    if (!Shown() || moment_ < 0) return nullptr;
    const auto index = static_cast<std::size_t>(moment_);
    return index < Moments().size() ? Moments()[index] : nullptr;
}

bool HistoryPanelManager::Show() {
    if (!Shown()) {
        moment_ = -1;
        if (!GamePanel::Show()) return false;
        PutQuestionsAside();
        ports::GamePanelManager::Instance().UpdateAll();
    } else if (IsAside() && ports::Bar().AsksOnLargePanel()) {
        // It can't come to the front now, so a second press closes it.
        Hide();
        return false;
    } else if (IsAside()) {
        // On phones this panel then covers the large panel that lay in front of it.
        ports::GamePanelManager::Instance().Show(*this);
    }
    // The time line would cover the lower rows of a large panel, where the answer may lie.
    PutAside(ports::Bar().AsksOnLargePanel());
    return true;
}

void HistoryPanelManager::Hide() {
    const bool wasPast = Moment() != nullptr;
    if (InView()) {
        // The federation map and the list of choices stand only beside the log.
        ports::FederationsPanelManager::Instance().Hide();
        ports::ActionsListViewManager::Instance().CloseList();
    }
    GamePanel::Hide();
    moment_ = -1;
    wasPast ? ShowMoment() : ports::GamePanelManager::Instance().UpdateAll();
    Redraw();
}

void HistoryPanelManager::Reset() {
    GamePanel::Reset();
    moment_ = -1;
}

void HistoryPanelManager::goTo(int stop) {
    if (stop < 0 || stop > Now() || stop == Stop() || ports::TutorialManager::Instance().InTutorial()) return;
    moment_ = stop == Now() ? -1 : stop;
    // The player's resources belong to the present, so they can't be exchanged at an earlier moment.
    if (moment_ >= 0) {
        ports::ExchangePanelManager::Instance().Hide();
        ports::ActionsListViewManager::Instance().CloseList();
    }
    ShowMoment();
    Redraw();
}

void HistoryPanelManager::toggleLog() {
    isLogAway_ = !isLogAway_;
    Redraw();
}

void HistoryPanelManager::toggle() {
    if (InView() && isLogAway_) return toggleLog();
    // After an undo the panel opens by itself, and leaves the log as the player had it.
    isLogAway_ = false;
    ports::GameTabsManager::Instance().OnHistoryTabClicked();
}

/// Updates everything on the screen after the player has gone to another moment.
void HistoryPanelManager::ShowMoment() {
    ports::MainGameScreenManager::Instance().UpdateMaps();
    ports::PlayerInfoManager::Instance().UpdatePlayerInfos();
}

}  // namespace ulvar
