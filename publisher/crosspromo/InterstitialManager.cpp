/*
 * Opens an advertisement once the service proves reachable, loads its games into the inherited
 * grid, and counts down until the user may close it. `close` merely asks the view; the handler of
 * the view's `closing` signal does the rest: it drops the loading, reports the time shown and
 * hides the panel. That report and the countdown both measure from `since_`.
 */
#include "publisher/crosspromo/InterstitialManager.h"

#include "publisher/core/Introduction.h"

namespace ulvar {

namespace {

constexpr CrossPromoView::Place Interstitial{"interstitial", "crosspromo_interstitial", "click_show_interstitial"};

}  // namespace

InterstitialManager::InterstitialManager(CrossPromoView& view) : ProductList(view) {
    FrameLoop::Instance().EveryFrame(FrameStage::Update, this, [this](double) { CountDown(); });
    // Hides the advertisement while the details of a game are open.
    connect(view.Details(), &Tweener::started, this, [this](const QString& layout) {
        if (view_.IsOpen(Interstitial)) layout == "Exit" ? tweener_.Enter() : tweener_.Exit();
    });
    connect(&view, &CrossPromoView::closing, this, [this] {
        if (!view_.IsOpen(Interstitial)) return;
        StopLoading();
        view_.TrackDisplay(AdType::Interstitial, FrameLoop::Instance().Now() - since_);
        tweener_.Exit();
    });
}

void InterstitialManager::show() {
    Introduction::IsServiceReachable().Done(this, [this] { Begin(); });
}

void InterstitialManager::Begin() {
    if (view_.IsOpen(Interstitial)) return;
    since_ = FrameLoop::Instance().Now();
    // Comes before the view opens: `secondsLeft_` may still be 0, and `close` would then work at
    // once.
    CountDown();
    view_.Open(Interstitial);
    tweener_.Enter();
    Load(rest::RequestInterstitial(Introduction::StoreChannel(), Introduction::LanguageCode()));
}

void InterstitialManager::CountDown() {
    constexpr double DelayBeforeClose = 3;
    // The cast drops the fraction: 2.9 seconds give 2, and 0.9 give 0, so `close` works when less
    // than a second is left.
    const int left = std::max(0, static_cast<int>(since_ + DelayBeforeClose - FrameLoop::Instance().Now()));
    if (left == std::exchange(secondsLeft_, left)) return;
    Q_EMIT secondsLeftChanged();
}

void InterstitialManager::close() {
    if (secondsLeft_ == 0) view_.close();
}

void InterstitialManager::LoadingFailed(const rest::WebError&) { view_.Close("Error Happened"); }

}  // namespace ulvar
