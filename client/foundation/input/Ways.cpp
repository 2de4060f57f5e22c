#include "client/foundation/input/Ways.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <optional>
#include <ranges>
#include <tuple>

namespace ulvar {

namespace {

struct Span {
    double From;
    double To;
    double Middle() const { return (From + To) / 2; }
    double Length() const { return To - From; }
};

/// How far two spans may overlap and still count as only touching.
double Slack(Span one, Span other) { return 0.1 * std::min(one.Length(), other.Length()); }

double Gap(Span one, Span other) { return std::max({0.0, one.From - other.To, other.From - one.To}); }

double Shift(Span one, Span other) { return std::abs(one.Middle() - other.Middle()); }

bool Overlap(Span one, Span other) {
    return std::min(one.To, other.To) - std::max(one.From, other.From) > Slack(one, other);
}

bool IsBehind(Span span, Span other) { return other.From >= span.To - Slack(span, other); }

/// Whether `other` lies mostly behind `span`. It may begin in the second half of `span`.
bool IsHalfBehind(Span span, Span other) {
    return other.Middle() > span.To + Slack(span, other) && other.From >= span.Middle();
}

/// A rectangle as seen in an arrow's direction: `Along` grows that way, and `Across` is the width.
struct View {
    View(const QRectF& room, QPointF direction) : Along{room.top(), room.bottom()}, Across{room.left(), room.right()} {
        if (direction.x() != 0) std::swap(Along, Across);
        if (direction.x() + direction.y() < 0) Along = {-Along.To, -Along.From};
    }
    bool Holds(const View& other) const {
        return Along.From <= other.Along.From && Along.To >= other.Along.To && Across.From <= other.Across.From &&
               Across.To >= other.Across.To;
    }
    Span Along;
    Span Across;
};

/// The part of the place that is visible through its innermost frames, of which `frames` is the number.
QRectF SeenThrough(const Place& place, std::size_t frames) {
    QRectF room = place.Room;
    for (std::size_t i = 0; i < frames; i++) {
        if (!place.Frames[i].Window.isNull()) room &= place.Frames[i].Window;
    }
    return room;
}

/// How many frames lie between the place and `frame`, which is null for the whole screen. Nothing when the place isn't
/// in the frame.
std::optional<std::size_t> DepthIn(const Place& place, const void* frame) {
    const auto found = std::ranges::find(place.Frames, frame, &Place::Frame::Item);
    if (frame && found == place.Frames.end()) return {};
    return found - place.Frames.begin();
}

struct Map {
    /// The map's own frame, then the frames around it.
    std::vector<Place::Frame> Frames;
    /// The room of the map's visible places. Other items may lie over the map's empty edges.
    QRectF Room;
};

std::vector<Map> MapsAmong(const std::vector<Place>& places) {
    std::vector<Map> maps;
    for (const Place& place : places) {
        const auto frame = std::ranges::find_if(place.Frames, &Place::Frame::IsMap);
        if (frame == place.Frames.end()) continue;
        auto map = std::ranges::find(maps, frame->Item, [](const Map& known) { return known.Frames.front().Item; });
        if (map == maps.end()) map = maps.insert(map, Map{{frame, place.Frames.end()}, {}});
        map->Room |= SeenThrough(place, frame - place.Frames.begin() + 1);
    }
    return maps;
}

/// Puts a place that lies over a map, such as a question, into the map's frame, so that arrows lead there and back.
void PutOnMap(Place& place, const std::vector<Map>& maps) {
    for (const Map& map : maps) {
        const Place::Frame& own = map.Frames.front();
        if (!map.Room.contains(place.Room.center()) || DepthIn(place, own.Item)) continue;
        const auto around = std::ranges::find_first_of(place.Frames, map.Frames | std::views::drop(1), {},
                                                       &Place::Frame::Item, &Place::Frame::Item);
        place.Frames.insert(around, own);
        return;
    }
}

/// The places that an arrow can reach within one frame of the start, or on the whole screen.
class Outlook {
public:
    Outlook(const std::vector<Place>& places, const Place& from, std::size_t depth, QPointF direction)
        : start_(SeenThrough(from, depth), direction), block_(start_), isLeaving_(depth > 0) {
        const void* frame = depth < from.Frames.size() ? from.Frames[depth].Item : nullptr;
        QRectF block = SeenThrough(from, depth);
        if (isLeaving_) block |= from.Frames[depth - 1].Window;
        for (int i = 0; const Place& place : places) {
            const int number = i++;
            const std::optional<std::size_t> inner = DepthIn(place, frame);
            if (!inner) continue;
            if (isLeaving_ && DepthIn(place, from.Frames[depth - 1].Item)) {
                block |= SeenThrough(place, *inner);
                continue;
            }
            const QRectF seen = SeenIn(places, place, *inner);
            if (seen.isEmpty()) continue;
            const bool isOnMap = *inner > 0 && place.Frames[*inner - 1].IsMap;
            const QRectF row = isOnMap ? place.Frames[*inner - 1].Window : seen;
            const void* part = *inner > 0 ? place.Frames[*inner - 1].Item : nullptr;
            others_.push_back({number, View(seen, direction), View(row, direction), place.IsAside, part});
        }
        block_ = View(block, direction);
    }

    int InNextRow() const {
        auto ahead = Those([this](const View& seen) {
            if (start_.Holds(seen) || seen.Holds(start_)) {
                return seen.Along.Middle() > start_.Along.Middle() + Slack(start_.Along, seen.Along);
            }
            return IsBehind(block_.Along, seen.Along) ||
                   (Overlap(seen.Across, start_.Across) && IsHalfBehind(start_.Along, seen.Along));
        });
        // If no row follows, a place beside the start that reaches further will do.
        if (ahead.empty()) ahead = Those([this](const View& seen) { return IsHalfBehind(start_.Along, seen.Along); });
        std::erase_if(ahead, [this](const Other& other) { return IsInNextColumn(other); });
        if (ahead.empty()) return -1;
        const Span row =
            std::ranges::min_element(ahead, {}, [](const Other& other) { return other.Whole.Along.From; })->Whole.Along;
        return Least(ahead, [&](const Other& other) {
            // All places of a row are equally far ahead. A place may stand aside by the width of the start for nothing.
            const double way = std::max(0.0, other.Whole.Along.From - row.Middle());
            const double gap = Gap(other.Seen.Across, start_.Across);
            return std::tuple(way + std::max(0.0, gap - start_.Across.Length()), other.IsAside, gap,
                              Shift(other.Seen.Across, start_.Across), other.Seen.Along.From);
        });
    }

    int InRow() const {
        const auto ahead = Those([this](const View& place) {
            const bool isFurther = place.Along.Middle() > start_.Along.Middle();
            return (isFurther && Overlap(place.Across, start_.Across)) ||
                   (isLeaving_ && IsBehind(block_.Along, place.Along));
        });
        const auto distance = [this](const View& place) {
            // The way out of the row counts twice, so that a place in the row comes before one that is about as near.
            constexpr double OutOfRow = 2;
            return Gap(place.Along, start_.Along) + OutOfRow * Gap(place.Across, start_.Across);
        };
        return Least(ahead, [&](const Other& other) {
            return std::tuple(distance(other.Whole), distance(other.Seen), Shift(other.Seen.Across, start_.Across));
        });
    }

    int OnMap() const {
        const auto within = [this](double slope) {
            return Those([=, this](const View& seen) {
                const double way = seen.Along.Middle() - start_.Along.Middle();
                return way > 0 && way * slope >= Shift(seen.Across, start_.Across);
            });
        };
        auto ahead = within(1);
        // The neighbours of a hex lie 60 degrees apart.
        if (ahead.empty()) ahead = within(std::numbers::sqrt3);
        return Least(ahead, [this](const Other& other) {
            return Shift(other.Seen.Along, start_.Along) + Shift(other.Seen.Across, start_.Across);
        });
    }

private:
    struct Other {
        int Number;
        View Seen;
        /// The room of the whole map for a place on a map, or else the same as `Seen`.
        View Whole;
        bool IsAside;
        /// The scroll view, bar or panel around the place; null when there is none.
        const void* Part;
    };

    /// The visible part of a place, or its whole scroll view if all places there are scrolled out of view.
    static QRectF SeenIn(const std::vector<Place>& places, const Place& place, std::size_t inner) {
        const QRectF seen = SeenThrough(place, inner);
        if (!seen.isEmpty() || inner == 0) return seen;
        const Place::Frame& view = place.Frames[inner - 1];
        const auto isInSight = [&](const Place& other) {
            const std::optional<std::size_t> depth = DepthIn(other, view.Item);
            return depth && !SeenThrough(other, *depth + 1).isEmpty();
        };
        return std::ranges::any_of(places, isInSight) ? QRectF() : view.Window;
    }

    /// Whether the place is in a bar or panel beside the frame that an up or down arrow leaves. Only left and right
    /// lead there.
    bool IsInNextColumn(const Other& other) const {
        return other.Part && !Overlap(other.Seen.Across, block_.Across) &&
               std::ranges::any_of(others_, [&](const Other& part) {
                   return part.Part == other.Part && !IsBehind(block_.Along, part.Seen.Along);
               });
    }

    template <typename Condition>
    std::vector<Other> Those(const Condition& isMeant) const {
        std::vector<Other> those;
        std::ranges::copy_if(others_, std::back_inserter(those), isMeant, &Other::Whole);
        return those;
    }

    template <typename Distance>
    static int Least(const std::vector<Other>& others, const Distance& distance) {
        return others.empty() ? -1 : std::ranges::min_element(others, {}, distance)->Number;
    }

    View start_;
    /// The room of the frame that the arrow leaves, or of the start when it leaves none.
    View block_;
    bool isLeaving_;
    std::vector<Other> others_;
};

}  // namespace

int NextPlace(std::vector<Place> places, Place from, QPointF direction) {
    const std::vector<Map> maps = MapsAmong(places);
    for (Place& place : places) PutOnMap(place, maps);
    PutOnMap(from, maps);
    for (std::size_t depth = 0; depth <= from.Frames.size(); depth++) {
        const Outlook outlook(places, from, depth, direction);
        const bool isOnMap = depth < from.Frames.size() && from.Frames[depth].IsMap;
        const int next = isOnMap ? outlook.OnMap() : direction.x() != 0 ? outlook.InRow() : outlook.InNextRow();
        if (next >= 0) return next;
    }
    return -1;
}

}  // namespace ulvar
