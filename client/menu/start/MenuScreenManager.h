#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/menu/games/RunningGamesManager.h"
#include "client/menu/start/CreditsManager.h"
#include "client/ports/menu/Start.h"

#include <set>

namespace ulvar {

struct MenuEntry {
    Q_GADGET
    Q_PROPERTY(int tab MEMBER Tab)
    Q_PROPERTY(QString text MEMBER Text)
    Q_PROPERTY(QString shortText MEMBER ShortText)
    Q_PROPERTY(QString sign MEMBER Sign)
    Q_PROPERTY(int count MEMBER Count)
    Q_PROPERTY(bool news MEMBER HasNews)
    Q_PROPERTY(bool current MEMBER IsCurrent)
    Q_PROPERTY(bool left MEMBER IsLeft)

public:
    int Tab = 0;
    QString Text;
    QString ShortText;
    QString Sign;
    /// How many things wait for the user on this page.
    int Count = 0;
    /// Whether the page has something new that the user hasn't seen.
    bool HasNews = false;
    bool IsCurrent = false;
    /// Whether the page is about players rather than about playing. On phones its entry stands under the left thumb.
    bool IsLeft = false;
    /// Whether the page is about both, because players meet there to play.
    bool IsBetween = false;
};

/// The main menu, which the user sees while no game is on the screen. Its bar leads to the pages, of which one is open.
class MenuScreenManager : public Manager, public ports::MenuScreenManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::Tweener* bars READ Bars CONSTANT)
    Q_PROPERTY(ulvar::Tweener* notice READ Notice CONSTANT)
    Q_PROPERTY(bool shown READ Shown NOTIFY changed)
    Q_PROPERTY(QList<ulvar::MenuEntry> entries READ Entries NOTIFY changed)
    Q_PROPERTY(int planet READ Planet NOTIFY changed)

public:
    /// The pages that the menu needs directly. It finds all others through their ports.
    struct Pages {
        ports::MenuPage& Play;
        ports::MenuPage& Seats;
        RunningGamesManager& Running;
        CreditsManager& Credits;
    };
    explicit MenuScreenManager(const Pages& pages);

    Tweener* Bars() { return &bars_; }
    Tweener* Notice() { return &notice_; }
    QList<MenuEntry> Entries() const;
    /// The kind of the large planet behind the menu.
    int Planet() const { return planet_; }
    void ShowPlanet(int kind) override;

    bool Shown() const override { return shown_; }
    void Hide() override;
    void PreLoaded() override;
    void FullyLoaded(bool goToPlay) override;
    void SignIn() override;
    bool IsFullyLoaded() const override { return isFullyLoaded_; }
    void Quit() override;

    MenuTab Tab() const override { return tab_; }
    void GoToTab(MenuTab tab) override;
    void Bring(ports::MenuPage& page) override;
    void PlayClicked() override;
    Promise<> RunningClicked(const Guid& focusedGame) override;
    void ShowEula() override;
    Promise<> GoToProfile() override;

    void SetCount(MenuTab tab, int count) override;
    int Count(MenuTab tab) const override;
    void CountFriendRequests() override;

    Promise<> ReloadGame(const Guid& gameId, bool isLocal) override;
    void StartLocalPlay(const std::vector<MenuPlayer>& players, bool fixedSeats) override;
    Promise<Guid> OrderCustomGame(const std::vector<FriendInfo>& players, const UlvarAdditionalData& settings) override;
    void LaunchMatchmaker(bool automatic) override;
    bool AutoMatchMake() const override { return isAutomatic_; }
    QVariantMap StoredPreferences() const override;

    Q_INVOKABLE void open(int tab);
    Q_INVOKABLE void openControls();
    Q_INVOKABLE void quit() { Quit(); }
    Q_INVOKABLE void closeNotice(bool showScenarios);

Q_SIGNALS:
    /// The menu has been left for a game. The game may have opened by itself.
    void left();
    void returned();

private:
    ports::MenuPage* PageOf(MenuTab tab) const;
    void Open(MenuTab tab);
    /// Leaves a page, and ends its requests. `page` can be null.
    static void Leave(ports::MenuPage* page);
    void Entered(bool goToPlay);
    void ShowNoticeOnce();
    void MatchByItself();

    Pages pages_;
    Tweener bars_;
    Tweener notice_;
    bool shown_ = true;
    bool isFullyLoaded_ = false;
    bool isAutomatic_ = false;
    MenuTab tab_ = MenuTab::NewGame1;
    int planet_ = 0;
    std::map<MenuTab, int> counts_;
    Visit signIn_;
    /// Players whose friend requests the user has seen, but not answered.
    std::set<Guid> seenRequests_;
    /// The pages that have been open before. MenuPanelManager has them already.
    std::set<Tweener*> known_;
    ports::MenuPage* open_ = nullptr;
    /// The page that the user has left for a game, until the menu brings a page again.
    ports::MenuPage* left_ = nullptr;
};

}  // namespace ulvar
