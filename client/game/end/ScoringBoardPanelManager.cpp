/*
 * Ranks the players of a game, tells in the action bar what follows after its end, and starts
 * another game like it. Draw() builds the whole picture, and Renew() keeps it in shown_, from
 * which the action bar takes the rating, the invitation and the reasons for a defeat. PlayAgain()
 * starts other games directly, but one with people goes through PlayOnlineAgain(), which first
 * looks for an invitation from the same people. Downloaded games stay in invited_ and the pending
 * order in rematch_, so that repeated drawings and presses share them.
 */
#include "client/game/end/ScoringBoardPanelManager.h"

#include "client/commands/core/Lifecycle.h"
#include "client/commands/push/PushedNews.h"
#include "client/core/Db.h"
#include "client/core/Numbers.h"
#include "client/core/Texts.h"
#include "client/elements/AvatarKeys.h"
#include "client/elements/PlayerNames.h"
#include "client/elements/RatingInWords.h"
#include "client/foundation/PlatformTime.h"
#include "client/foundation/dialogs/Cover.h"
#include "client/foundation/dialogs/Message.h"
#include "client/game/end/ScenarioGoals.h"
#include "client/game/end/Standings.h"
#include "client/game/panels/Watching.h"
#include "client/game/players/PlayerRecord.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/Screen.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Start.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/Diagnostics.h"

#include <QTime>
#include <numeric>

namespace ulvar {

namespace {

// The index of the challenge score, which is the last entry of PointsOf() and Signs().
// Categories() leaves it out unless the scenario gives points.
constexpr int ScenarioCategory = 13;

ports::Platform& ScorePlatform() { return ports::Platform::Instance(); }

// The position is the number of the category: Signs() and the terms "Scoring/Category0" and so on
// follow the same order. A new score has to be added in all these places.
QList<int> PointsOf(const UlvarScoreDetail& score) {
    return {score.InitialScore + score.AuctionScore,
            std::accumulate(score.EndBonusScores.begin(), score.EndBonusScores.end(), 0),
            score.ResearchScore,
            score.ResourceScore,
            score.RoundBonusScore,
            score.RoundBoosterScore,
            score.FederationsScore,
            score.StandardTechScore,
            score.AdvancedTechScore,
            score.QICActionScore,
            score.VessaTrackScore,
            score.FactionScore,
            score.PassiveChargeScore,
            score.ChallengeScore};
}

bool IsWithPeople(const Game& game) {
    const GameType type = game.MetaGameInfos.GameType;
    return type == GameType::Ranked || type == GameType::Casual;
}

/// Whether the user has given up and the others play on, so that nobody has won yet.
bool GoesOnElsewhere(const GameData& game) {
    const auto& players = game.Data->Players;
    const auto hasGivenUp = [&](const Guid& seat) { return players[seat].DroppedOut; };
    const auto isPerson = [](const auto& seat) { return !seat.second.IsAI; };
    // A local game never counts, and at least two seats must not be marked as AI.
    return !game.IsLocal && std::ranges::any_of(game.LocalPlayers, hasGivenUp) &&
           std::ranges::count_if(players, isPerson) > 1;
}

/// The time that a player has left: for the present turn, or for the next one.
QString TimeOf(const Game& game, const Guid& id) {
    const DateTime* due = game.MetaGameInfos.PlayerDueTimes.Find(id);
    const TimeSpan* quota = game.MetaGameInfos.PlayerTurnTimeQuotas.Find(id);
    // A player whose turn it isn't has no running deadline, so the quota is shown. Both times stop
    // at zero: five minutes after the deadline the clock doesn't show minus five. Without an entry
    // the text is empty.
    if (!Contains(game.AwaitingInputFromPlayers, id)) return quota ? ToClock(std::max(*quota, TimeSpan())) : QString();
    const DateTime now = PlatformNow();
    return due ? ToClock(std::max(*due - now, TimeSpan())) : QString();
}

/// The settings for a new game like this one.
UlvarAdditionalData SettingsOf(const Game& game) {
    UlvarAdditionalData settings;
    settings.GameType = game.MetaGameInfos.GameType;
    const int now = QTime::currentTime().msecsSinceStartOfDay();
    // Without a fixed seed, the milliseconds since midnight are used, from 0 to 86,399,999.
    settings.RandomSeed = ports::DebugViewManager::Instance().FixedSeed().value_or(now);
    settings.OptionalRules.emplace(game.OptionalRules.begin(), game.OptionalRules.end());
    settings.NumSectors = static_cast<int>(game.Map.SectorLocationsInPlay.size());
    settings.FactionSelectionMethod = game.FactionSelectionMethod;
    // In these two methods the new game gets the same pool of factions: those still available, and
    // those that were taken or stood in the auction. Players without a faction add nothing.
    if (game.FactionSelectionMethod == FactionSelectionMethod::Assigned ||
        game.FactionSelectionMethod == FactionSelectionMethod::Limited) {
        settings.Factions = game.AvailableFactions;
        // Until an auction is over, its factions belong to nobody.
        std::vector<Faction> taken = game.FactionsForAuction;
        if (taken.empty()) {
            for (const auto& [id, player] : game.Players) taken.push_back(player.Faction);
            std::erase(taken, Faction::None);
        }
        settings.Factions->insert(settings.Factions->end(), taken.begin(), taken.end());
    }
    settings.Challenge = game.CurrentChallenge;
    settings.ChallengeStars = game.CurrentChallengeStars;
    return settings;
}

/// Whether the seat was a computer's from the start.
bool IsComputer(const Player& player) { return player.IsAI && !player.DroppedOut; }

/// The level of a computer in an online game. Those from lobbies have a name for it, those of other games a picture.
int LevelOf(const Player& computer) {
    // A negative level means that the name gave none. Then the part after the last underscore of
    // the picture's key counts: "robot_3" gives 3, and a key that doesn't end in a number gives 0.
    if (const int level = LevelOfComputer(computer); level >= 0) return level;
    const QString picture = AvatarKeys::From(computer.AvatarElements).value(0);
    return picture.section('_', -1).toInt();
}

/// The players of an online game, as they are invited to another one. Those who have left are invited, too.
std::vector<FriendInfo> GuestsFrom(const Game& game) {
    std::vector<FriendInfo> guests;
    for (const Guid& id : game.PlayerGuidsSorted) {
        const Player& player = game.Players[id];
        FriendInfo& guest = guests.emplace_back();
        guest.DisplayName = player.Name;
        // A person who has left isn't a computer here, even if the seat is now marked as AI, so
        // the account is invited.
        guest.IsAI = IsComputer(player);
        if (guest.IsAI) {
            // The level of an invited computer is one higher than that of LevelOf(): 0 becomes 1.
            guest.AiLevel = LevelOf(player) + 1;
        } else {
            guest.HalvexAccountID = id;
        }
        // The picture of a player who has left belongs to the computer that has taken the seat.
        if (player.DroppedOut) continue;
        guest.AvatarElements = player.AvatarElements;
        guest.AvatarRank = player.AvatarRank;
        guest.ProfilePicUrl = player.ImageUrl;
    }
    return guests;
}

// Includes the people who have given up, like GuestsFrom(), so an invitation is sought among the
// same group that would be invited.
std::vector<Guid> PeopleIn(const Game& game) {
    std::vector<Guid> people = game.PlayerGuidsSorted;
    std::erase_if(people, [&](const Guid& id) { return IsComputer(game.Players[id]); });
    return people;
}

/// Whether the other game was ordered as one like this would be now.
bool AreAlike(const Game& game, const Game& other) {
    // A multiset ignores the order of seats but keeps their number. Computers of levels 2 and 3
    // match 3 and 2, but not 3 and 3. People are in it, too, with the level that FriendInfo starts
    // with.
    const auto levels = [](const Game& each) {
        std::multiset<int> found;
        for (const FriendInfo& guest : GuestsFrom(each)) found.insert(guest.AiLevel);
        return found;
    };
    // The seed is left out, because it is drawn anew for each order and two games would hardly
    // ever match.
    const auto choices = [](const UlvarAdditionalData& settings) {
        return std::tuple(settings.OptionalRules, settings.NumSectors, settings.FactionSelectionMethod,
                          settings.Factions, settings.Challenge, settings.ChallengeStars);
    };
    // The settings are compared only if the levels match. The other game must have
    // NetworkGameInfos, or value() throws.
    return levels(game) == levels(other) &&
           choices(SettingsOf(game)) == choices(OwnSettings(other.NetworkGameInfos.value().AdditionalGameData));
}

/// Whether the player shares the place of the one before. Equal points share a place, unless the player has given up.
bool SharesPlace(const Game& game, const Standings& standings, const Guid& player, const Guid& before) {
    return !game.Players[player].DroppedOut &&
           standings.Scores[player].TotalScore == standings.Scores[before].TotalScore;
}

}  // namespace

// What the ranking shows

bool ScoringBoardPanelManager::Renew() {
    // The parts of the picture that WhatFollows() puts into the action bar. They are compared
    // before and after the drawing, so that the bar isn't filled again for changes that concern
    // the panel alone.
    const auto inBar = [this] { return std::tuple(shown_.Rating, shown_.Invitation, shown_.WhyLost); };
    const auto before = inBar();
    // After the end the action bar tells what follows even while this panel is closed.
    const bool isNew = (Shown() || shown_.IsOver) && Replace(shown_, Draw());
    // The platform sends this news a moment after the end of the game.
    if (shown_.IsOver && inBar() != before) ShowInBar();
    return isNew;
}

// Builds the picture from scratch and changes nothing that is on the screen. Without a game it is
// empty, and so not over.
ScoringBoardPanelManager::Picture ScoringBoardPanelManager::Draw() {
    const auto game = ShownGame();
    if (!game) return {};
    using enum ChallengeType;
    const ChallengeType scenario = game->CurrentChallenge;
    Picture picture{.IsOver = game->GamePhase == GamePhase::EndPhase,
                    .HasScenarioPoints = Contains(std::array{TheSpiceMustFlow, SquidProQuo, Reravadude}, scenario),
                    .IsAuction = game->OptionalRules[OptionalRuleOptions::FactionAuction],
                    .Chosen = chosen_};
    if (picture.IsOver && scenario != NONE) picture.WhyLost = ScenarioGoals::WhyLost(*game);
    if (picture.IsOver && game->NetworkGameInfos)
        picture.Rating = RatingInWords(game->NetworkGameInfos->EloMatchResults, OwnId());
    // This can start downloads. Each of them calls UpdateView() when it arrives, so an invitation
    // that is missing in this drawing can appear in a later one.
    if (picture.IsOver && IsWithPeople(*game)) picture.Invitation = InvitationToGameLike(*game);
    const Standings standings(*game);
    // The game that is shown can be another state than the present one, so the local players are
    // taken from the holder.
    const GameData* current = GameHolder::Instance().CurrentGameOrNull();
    const bool isOnline = current && !current->IsLocal && IsPlayedOnline(*game);
    // If the user has given up while others play on, the ranking isn't called final, although the
    // game is over here.
    const bool isFinal = picture.IsOver && !(current && GoesOnElsewhere(*current));
    if (isFinal)
        picture.Title = "Scoring/FinalRanking";
    else if (!IsPresent(*game))
        picture.Title = "Scoring/IfOverThen";
    Guid before;
    for (const Guid& id : BestFirst(*game, standings)) {
        const Player& player = game->Players[id];
        // The seat is the index in PlayerGuidsSorted, not the rank. addFriend() finds the player
        // by it.
        const auto seat = std::ranges::find(game->PlayerGuidsSorted, id) - game->PlayerGuidsSorted.begin();
        const UlvarScoreDetail& score = standings.Scores[id];
        // The test of isOnline comes first, because `current` may be null without it.
        const bool isElsewhere = isOnline && !player.IsAI && !Contains(current->LocalPlayers, id);
        const int place = static_cast<int>(picture.Columns.size()) + 1;
        // Points of 80, 75, 75 and 60 give the places 1, 2, 2 and 4. A tied player copies the
        // place of the column before, and the next one counts all columns again. This works
        // because the players come best first.
        const bool isTied = place > 1 && SharesPlace(*game, standings, id, before);
        before = id;
        // The time is a clock only in a running online game. After the end its place tells who
        // gave up. A stranger is a person on another device who isn't known as a friend, so
        // someone who can be asked.
        picture.Columns.push_back(
            {.Place = isTied ? picture.Columns.back().Place : place,
             .Seat = static_cast<int>(seat),
             .Kind = KindOf(player),
             .Name = NameOnScreen(*game, player),
             .AvatarElements = !current || current->IsLocal ? AvatarKeys::OfLocalPlayer(player.AvatarElements)
                                                            : AvatarKeys::From(player.AvatarElements),
             .AvatarRank = player.AvatarRank,
             .Faction = player.Faction == Faction::None ? -1 : +player.Faction,
             .Total = static_cast<int>(score.TotalScore),
             .Points = PointsOf(score),
             .Time = picture.IsOver ? (player.DroppedOut ? Translate("Players/GaveUp") : QString())
                     : isOnline     ? TimeOf(*game, id)
                                    : QString(),
             .Stranger = isElsewhere && !friends_.contains(id)});
    }
    return picture;
}

QStringList ScoringBoardPanelManager::Categories() const {
    QStringList names;
    for (int i = 0; i < (shown_.HasScenarioPoints ? ScenarioCategory + 1 : ScenarioCategory); i++) {
        // The first category adds up the initial and the auction score, so it has another name
        // when there was an auction.
        names << Translate("Scoring/Category" + QString::number(i) + (i == 0 && shown_.IsAuction ? "Auction" : ""));
    }
    return names;
}

QStringList ScoringBoardPanelManager::Signs() {
    return {"play",
            "trophy",
            "research",
            "ore",
            "star",
            "booster",
            "federation-token",
            "tech-tile",
            "tech-tile",
            "qic-action",
            "track-vessa-project",
            "planet-type",
            "power-gain",
            "scenarios"};
}

// The order is kept together with the game it belongs to, so that BestFirst() doesn't apply it to
// another one.
void ScoringBoardPanelManager::SetScoreOrder(const std::vector<Guid>& bestFirst) {
    order_ = bestFirst;
    ordered_ = GameHolder::Instance().CurrentGameGuid();
}

std::vector<Guid> ScoringBoardPanelManager::BestFirst(const Game& game, const Standings& standings) const {
    // The given order counts only after the end of that very game. Before that, or without one,
    // the order follows from the standings.
    const bool isOrdered = game.GamePhase == GamePhase::EndPhase && game.Id == ordered_ && !order_.empty();
    return isOrdered ? order_ : standings.BestFirst();
}

void ScoringBoardPanelManager::LinkToGame(const GamePtr& game) {
    GamePanel::LinkToGame(game);
    BeginVisit();
    // The list is loaded anew for each online game. Until the reply comes, people on other devices
    // count as strangers.
    friends_.clear();
    if (game && IsPlayedOnline(*game)) LoadFriends();
}

void ScoringBoardPanelManager::LoadFriends() {
    ScorePlatform().Call(SocialCalls::Friends, GuidSignal(OwnId())).Done(this, [this](const FriendInfosSignal& reply) {
        if (!reply.Friends) return;
        // Added to the set without clearing it, so a person whom addFriend() has entered meanwhile
        // stays.
        for (const FriendInfo& person : *reply.Friends) friends_.insert(person.HalvexAccountID);
        UpdateView();
    });
}

bool ScoringBoardPanelManager::Show() {
    // A category that was chosen on an earlier visit is no longer marked.
    chosen_ = -1;
    if (!GamePanel::Show()) return false;
    ShowInBar();
    const GameData* game = GameHolder::Instance().CurrentGameOrNull();
    if (game && !game->IsLocal) {
        // The clocks of an online game run on, so the picture is renewed in each frame until
        // Hide() cancels this.
        ticking_ = FrameLoop::Instance().EveryFrame(FrameStage::Update, this, [this](double) { UpdateView(); });
    }
    return true;
}

void ScoringBoardPanelManager::Hide() {
    // Has to be read before the base class hides the panel. Otherwise it couldn't be told whether
    // the panel was open, and hiding a closed one must not fill the action bar.
    const bool wasShown = Shown();
    GamePanel::Hide();
    ticking_.Cancel();
    const GameData* game = GameHolder::CurrentGameOrNull();
    if (!game || game->Data->GamePhase != GamePhase::EndPhase) {
        ports::Bar().ClearSelection(this);
    } else if (wasShown) {
        // After the end there is nothing else to do, so the action bar shows what can follow.
        ShowInBar();
    }
}

void ScoringBoardPanelManager::Reset() {
    GamePanel::Reset();
    // With an empty order, BestFirst() goes back to the standings, whatever game is still noted in
    // ordered_.
    order_.clear();
    keepReplay_ = true;
    ports::Bar().ClearSelection(this);
}

// What the player can do

void ScoringBoardPanelManager::Choose(int category) {
    // The index of a category, or -1 for none.
    chosen_ = category;
    UpdateView();
}

void ScoringBoardPanelManager::choose(int category) {
    Choose(category);
    const QString term = "Scoring/Category" + QString::number(category) +
                         (category == 0 && shown_.IsAuction ? QStringLiteral("Auction") : QString());
    // The buttons that lead out of the game stay beside the explanation.
    ports::ActionBar::Selection selection = shown_.IsOver ? WhatFollows() : ports::ActionBar::Selection();
    selection.Title = Translate(term);
    selection.Text = Translate(term + "Description");
    // Cancelling takes back both effects, the mark in the panel and the explanation in the bar.
    selection.Cancel = [this] {
        Choose(-1);
        ShowInBar();
    };
    ports::Bar().Select(this, selection);
}

void ScoringBoardPanelManager::ShowInBar() {
    const GameData* current = GameHolder::Instance().CurrentGameOrNull();
    if (!current) return;
    const Game& game = *current->Data;
    const QStringList goals = ScenarioGoals::InWords(game, game.Players[game.PlayerGuidsSorted.at(0)]);
    // While the game runs, the bar gets the goals of a scenario or, with two players, the note
    // about the rival. In other games it is left as it is.
    if (game.GamePhase != GamePhase::EndPhase) {
        if (!goals.isEmpty()) {
            // During a turn the buttons take the place of the text, and the note is shown.
            ports::Bar().Select(this, {.Title = Translate("Scoring/Goals"),
                                       .Text = goals.join("<br>"),
                                       .Note = goals.join("&nbsp; &nbsp; "),
                                       .KeepChoices = true});
        } else if (game.PlayerGuidsSorted.size() == 2) {
            const QString rival = Translate("Scoring/Rival");
            ports::Bar().Select(this, {.Text = rival, .Note = rival, .KeepChoices = true});
        }
        return;
    }
    ports::Bar().Select(this, WhatFollows());
}

// Title and text are set in steps, and a later step replaces an earlier one: first the winners and
// the goals, then a defeat, then the news, and last that others play on. The order of these steps
// decides what the player reads.
ports::ActionBar::Selection ScoringBoardPanelManager::WhatFollows() {
    const Game& game = *GameHolder::Instance().CurrentGame().Data;
    const QStringList goals = ScenarioGoals::InWords(game, game.Players[game.PlayerGuidsSorted.at(0)]);
    const Standings standings(game);
    const std::vector<Guid> bestFirst = BestFirst(game, standings);
    QStringList winners;
    for (const Guid& id : bestFirst) {
        // The first player is always a winner, and others join while they have the same points:
        // 90, 90 and 85 give two names. The list is sorted, so the search ends at the first who
        // doesn't share the place.
        if (!winners.isEmpty() && !SharesPlace(game, standings, id, bestFirst.front())) break;
        winners << NameOnScreen(game, game.Players[id]);
    }
    ports::ActionBar::Selection selection{
        .Title = Translate(winners.size() > 1 ? "Scoring/Winners" : "Scoring/Winner")
                     .arg(TranslateJoined("Generic/List", winners),
                          QString::number(standings.Scores[bestFirst.front()].TotalScore)),
        .Text = goals.isEmpty() ? Translate("CallToAction/GameOver") : goals.join("<br>")};
    if (IsLost()) {
        selection.Title = Translate("Scenarios/ChallengeFailed");
        selection.Text = shown_.WhyLost.join("<br>");
    }
    QStringList news{shown_.Rating};
    // The host is named only if that player has a seat in this game.
    if (const Player* host = shown_.Invitation ? game.Players.Find(shown_.Invitation->From) : nullptr)
        news << Translate("Scoring/InvitedAgain").arg(NameOnScreen(game, *host).toHtmlEscaped());
    // Without a rating its text is empty. It has to go, or the empty list of news would still
    // replace the text above.
    news.removeAll(QString());
    if (!news.isEmpty()) selection.Text = news.join(' ');
    if (GoesOnElsewhere(GameHolder::Instance().CurrentGame())) {
        selection.Title = Translate("Scoring/GivenUp");
        selection.Text = Translate("Scoring/OthersPlayOn");
    }
    if (IsWithPeople(game)) {
        selection.Choices.push_back({.Text = Translate("Scoring/KeepReplay"),
                                     .Act =
                                         [this] {
                                             keepReplay_ = !keepReplay_;
                                             // The button is built with its state, so the bar is
                                             // filled again to show the new sign.
                                             ShowInBar();
                                         },
                                     .Sign = keepReplay_ ? "check" : "close",
                                     .Name = "KeepReplay",
                                     .Current = keepReplay_,
                                     .Aside = true});
    }
    selection.Choices.push_back({.Text = Translate("Scoring/ToMenu"),
                                 .Act = [this] { Quit(); },
                                 .Sign = "quit",
                                 .Name = "ToMenu",
                                 .Aside = true});
    // A local game can be repeated as well, but it has no replay to keep or remove here.
    if (IsWithPeople(game) || game.MetaGameInfos.GameType == GameType::Local) {
        selection.Choices.push_back({.Text = Translate("Scoring/PlayAgain"),
                                     .Act = [this] { PlayAgain(); },
                                     .Sign = "play",
                                     .Name = "PlayAgain",
                                     .Aside = true});
    }
    // This button has the place of "End turn", where a player may press once too often. It must lead nowhere else.
    selection.Commit = {
        .Text = Translate("Scoring/FinalRanking"), .Act = [this] { Toggle(); }, .Sign = "trophy", .Current = Shown()};
    selection.ComesBack = true;
    return selection;
}

void ScoringBoardPanelManager::addFriend(int seat) {
    const Game& game = *GameHolder::Instance().CurrentGame().Data;
    const Guid id = game.PlayerGuidsSorted.at(static_cast<std::size_t>(seat));
    FriendInfo person;
    person.AcceptedSelf = true;
    person.HalvexAccountID = id;
    // Entered before the answer, so that the player is no longer offered as a stranger while the
    // request is under way. A failure takes the entry out again.
    friends_.insert(id);
    UpdateView();
    // A request that has failed can be sent again.
    const auto fail = [this, id, name = NameOnScreen(game, game.Players[id])] {
        ShowNotice(Translate("Profile/NotAsked").arg(name));
        friends_.erase(id);
        UpdateView();
    };
    ScorePlatform()
        .Call(SocialCalls::PublishFriendRequest, FriendInfoSignal(person))
        .Done(this,
              [fail](const BoolSignal& isSent) {
                  if (!isSent.Value) fail();
              })
        .Fail(this, fail);
}

void ScoringBoardPanelManager::showProfile(int seat) { ports::GameScreen().ShowSmallProfile(seat); }

// Puts a game with people away, whether the user leaves or orders another one. Nothing waits for
// the call, and a failure is only logged, so it doesn't hold up the user.
void ScoringBoardPanelManager::CloseOnlineGame(const Game& game) {
    if (!IsWithPeople(game)) return;
    ScorePlatform().Call(GameCalls::ArchiveGame, GuidSignal::OfGame(game.Id)).Fail(this, [](const EmptySignal&) {
        Db::LogWarning("The finished game could not be put away");
    });
    if (!keepReplay_) Lifecycle::RemoveReplay(game.Id);
}

void ScoringBoardPanelManager::Quit() {
    // Comes before leaving, because the game is still read from the holder here.
    CloseOnlineGame(*GameHolder::Instance().CurrentGame().Data);
    ports::GameScreen().ToMainMenuClicked();
}

/// The games to which the user is invited are loaded when they are first asked for.
std::optional<ports::GameInvitation> ScoringBoardPanelManager::InvitationToGameLike(const Game& game) {
    for (const ports::GameInvitation& invitation : ports::OnlinePlayManager::Instance().InvitationsOf(PeopleIn(game))) {
        auto load = invited_.find(invitation.GameId);
        // A game is downloaded once and found in invited_ afterwards, however often the panel is
        // drawn.
        if (load == invited_.end()) {
            const auto download = ports::GameByTurnstepDownloader::Instance().GetGame(invitation.GameId);
            load = invited_.emplace(invitation.GameId, download).first;
            download.Done(this, [this] { UpdateView(); });
        }
        bool isAlike = false;
        // `isAlike` is a local variable that the callback holds by reference. The callback is
        // added only to a download that is there already, because one that ran later would write
        // to a variable that is gone.
        if (load->second.IsResolved())
            load->second.Done([&](const GamePtr& other) { isAlike = AreAlike(game, *other); });
        if (isAlike) return invitation;
    }
    return {};
}

Promise<Guid> ScoringBoardPanelManager::OrderAgain(const GamePtr& game, const UlvarAdditionalData& settings) {
    // Another player may have sent an invitation already. Two new games would wait for one another.
    std::erase_if(invited_, [](const auto& load) { return load.second.IsRejected(); });
    // Called for its effect, not its result: it starts the downloads that are missing, among them
    // those that failed and were just removed.
    InvitationToGameLike(*game);
    std::vector<Promise<>> loads;
    for (const auto& [id, load] : invited_) loads.push_back(load);
    const Deferred<Guid> order;
    // Waits until all downloads have ended. An invitation to a game that is still on its way would
    // be overlooked, and a second game ordered.
    WhenAllEnd(loads).Always(Anywhere(), [=, this] {
        const auto begin = [order](const Guid& gameId) { order.Resolve(gameId); };
        const auto invite = [=] {
            ports::MenuScreen().OrderCustomGame(GuestsFrom(*game), settings).Done(begin).Fail([order] {
                order.Reject();
            });
        };
        // Asked again, now that the downloads have ended. Without a fitting invitation the user's
        // own order goes out.
        const auto invitation = InvitationToGameLike(*game);
        if (!invitation) return invite();
        // If accepting fails with an empty id, the invitation is gone and a new game is ordered.
        // With any other id it may still be open, so the order fails instead of making a second
        // game.
        ports::OnlinePlayManager::Instance()
            .AcceptInvitation(invitation->GameId)
            .Done(begin)
            // Another device may have declined it.
            .Fail([=](const Guid& stillOpen) { stillOpen.IsEmpty() ? invite() : void(order.Reject()); });
    });
    return order;
}

void ScoringBoardPanelManager::PlayOnlineAgain(const GamePtr& game, const UlvarAdditionalData& settings) {
    // The order is made only once, however often the user presses the button. The platform may have made the game
    // although the answer was lost, so the user is told of a failure before another order.
    if (rematchOf_ != game->Id) {
        // Putting the old game away stands inside this condition, too, so a second press doesn't
        // repeat it.
        CloseOnlineGame(*game);
        rematchOf_ = game->Id;
        rematch_ = OrderAgain(game, settings);
    }
    const auto tell = [](const Guid& gameId) {
        ports::NotificationsManager::Instance().NewNotification(Translate("Notifications/GameStarted"),
                                                                [gameId] { PushedNews::GoToGame(gameId); });
    };
    // The user may have gone to another game before the answer comes. Then nobody is taken away
    // from it: a success is told in a notification, and a failure leads nowhere.
    const auto isHere = [id = game->Id] { return GameHolder::Instance().CurrentGameGuid() == id; };
    // The promise is copied into the callback, so that it still means this order if rematch_ is
    // replaced later.
    CoverDeed(rematch_, [=, rematch = rematch_] { rematch.Done(tell); })
        .Done([=](const Guid& gameId) {
            if (!isHere()) return tell(gameId);
            ports::OnlinePlayManager::Instance().OpenNextAt(gameId, false);
            ports::GameScreen().ToRunningGamesClicked();
        })
        .Fail(Anywhere(), [=, this] {
            if (!isHere()) return;
            // Forgets the failed order, so that the next press makes a new one.
            rematchOf_ = {};
            // The game is in this list if it has been made after all.
            ports::OnlinePlayManager::Instance().OpenNextAtGamesOf(GameType::Casual);
            ports::GameScreen().ToRunningGamesClicked();
            ShowMessage(Translate("Menu/CustomGameFailed"));
        });
}

// A game with people has to be ordered online. Any other starts here at once, with the same seats,
// names and settings but a new id.
void ScoringBoardPanelManager::PlayAgain() {
    const GameData& current = GameHolder::Instance().CurrentGame();
    const GamePtr game = current.Data;
    UlvarAdditionalData settings = SettingsOf(*game);
    if (IsWithPeople(*game)) return PlayOnlineAgain(game, settings);
    Lifecycle::NewGame order{.Local = true,
                             .GameType = game->MetaGameInfos.GameType,
                             .AiPlayers = current.AiPlayers,
                             .LocalPlayers = current.LocalPlayers,
                             .GameId = Guid::NewGuid(),
                             .TurnTimeInMinutes = 3600};
    // The seats keep the order of PlayerGuidsSorted and their ids, which LocalPlayers and
    // AiPlayers of the old game are passed along with.
    for (const Guid& id : game->PlayerGuidsSorted) {
        const Player& player = game->Players[id];
        PlayerIdNamePic seat;
        seat.Id = id;
        seat.Name = player.Name;
        seat.AvatarElements = player.AvatarElements;
        seat.AvatarRank = player.AvatarRank;
        seat.ImageUrl = player.ImageUrl;
        seat.isAI = player.IsAI;
        order.PlayerIdNamePics.push_back(seat);
    }
    order.AdditionalGameData = std::make_shared<UlvarAdditionalData>(std::move(settings));
    Hide();
    // Has to follow Hide(), which fills the action bar with what follows when a finished game's
    // panel closes. In the other order those buttons would stay.
    ports::Bar().ClearSelection(this);
    Lifecycle::DisplayStartGame(order);
}

}  // namespace ulvar
