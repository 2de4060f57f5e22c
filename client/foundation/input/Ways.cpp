#include "client/foundation/input/Ways.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <set>
#include <tuple>

namespace ulvar {

namespace {

struct Span {
    double From;
    double To;
    double Middle() const { return (From + To) / 2; }
    double Length() const { return To - From; }
};

/// How much of two spans may be the same although they only touch: a tilted board bends its rows.
double Slack(Span one, Span other) { return 0.1 * std::min(one.Length(), other.Length()); }

double Gap(Span one, Span other) { return std::max({0.0, one.From - other.To, other.From - one.To}); }

bool Overlap(Span one, Span other) {
    return std::min(one.To, other.To) - std::max(one.From, other.From) > Slack(one, other);
}

bool IsBehind(Span span, Span other) { return other.From >= span.To - Slack(span, other); }

/// It begins in the same row, but reaches further than that.
bool IsHalfBehind(Span span, Span other) {
    return other.Middle() > span.To + Slack(span, other) && other.From >= span.Middle();
}

/// A room as it looks to somebody who goes in this direction.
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

struct Candidate {
    int Number;
    View Seen;
    bool IsAside;
};

/// What is seen of a place by somebody outside the first of its frames.
QRectF SeenThrough(const Place& place, std::size_t frames) {
    QRectF room = place.Room;
    for (std::size_t i = 0; i < frames; i++) {
        if (!place.Frames[i].Window.isNull()) room &= place.Frames[i].Window;
    }
    return room;
}

/// How many frames lie between the place and this one, which is null for the whole screen; nothing when it lies
/// elsewhere.
std::optional<std::size_t> DepthIn(const Place& place, const void* frame) {
    const auto found = std::ranges::find(place.Frames, frame, &Place::Frame::Item);
    if (frame && found == place.Frames.end()) return {};
    return found - place.Frames.begin();
}

/// Left and right stay in the row.
int InRow(const std::vector<Candidate>& ahead, const View& from) {
    const auto distance = [&](const Candidate& each) {
        return std::tuple(Gap(each.Seen.Across, from.Across), Gap(each.Seen.Along, from.Along),
                          std::abs(each.Seen.Across.Middle() - from.Across.Middle()), each.Seen.Along.Middle());
    };
    return ahead.empty() ? -1 : std::ranges::min_element(ahead, {}, distance)->Number;
}

int InNextRow(const std::vector<Candidate>& ahead, const View& from) {
    if (ahead.empty()) return -1;
    const auto start = [](const Candidate& each) { return each.Seen.Along.From; };
    const Span first = std::ranges::min_element(ahead, {}, start)->Seen.Along;
    const auto distance = [&](const Candidate& each) {
        const double gap = Gap(each.Seen.Across, from.Across);
        return std::tuple(start(each) > first.Middle(), std::max(0.0, gap - from.Across.Length()), each.IsAside, gap,
                          std::abs(each.Seen.Across.Middle() - from.Across.Middle()), start(each));
    };
    return std::ranges::min_element(ahead, {}, distance)->Number;
}

}  // namespace

int NextPlace(const std::vector<Place>& places, const Place& from, QPointF direction) {
    const bool isSideways = direction.x() != 0;
    for (std::size_t depth = 0; depth <= from.Frames.size(); depth++) {
        const void* around = depth < from.Frames.size() ? from.Frames[depth].Item : nullptr;
        const void* left = depth > 0 ? from.Frames[depth - 1].Item : nullptr;
        const View start(SeenThrough(from, depth), direction);

        // Everything in the frame that is left is left behind.
        QRectF room = SeenThrough(from, depth);
        if (left) room |= from.Frames[depth - 1].Window;
        std::vector<std::pair<int, std::size_t>> others;
        std::set<const void*> visible;
        for (int i = 0; const Place& place : places) {
            const int number = i++;
            const std::optional<std::size_t> inner = DepthIn(place, around);
            if (!inner || &place == &from) continue;
            if (left && DepthIn(place, left)) {
                room |= SeenThrough(place, *inner);
                continue;
            }
            others.emplace_back(number, *inner);
            if (*inner > 0 && !SeenThrough(place, *inner).isEmpty()) visible.insert(place.Frames[*inner - 1].Item);
        }
        const View block(room, direction);

        std::vector<Candidate> ahead, askew;
        for (const auto& [number, inner] : others) {
            const Place& place = places[number];
            QRectF seen = SeenThrough(place, inner);
            // Of a view in which all of them have been scrolled away, people see the view.
            if (seen.isEmpty() && (inner == 0 || visible.contains(place.Frames[inner - 1].Item))) continue;
            if (seen.isEmpty()) seen = place.Frames[inner - 1].Window;
            const View view(seen, direction);
            const bool isPart = start.Holds(view) || view.Holds(start);
            const bool isFurther = view.Along.Middle() > start.Along.Middle();
            const bool isStraight = Overlap(view.Across, start.Across);
            const bool isAhead =
                isSideways
                    ? isFurther && isStraight
                    : (isPart && isFurther) ||
                          (isStraight && (IsBehind(start.Along, view.Along) || IsHalfBehind(start.Along, view.Along)));
            if (isAhead || (IsBehind(block.Along, view.Along) && (depth > 0 || !isSideways)))
                ahead.push_back({number, view, place.IsAside});
            else if (!isSideways && IsHalfBehind(start.Along, view.Along))
                askew.push_back({number, view, place.IsAside});
        }
        if (ahead.empty()) ahead = askew;
        const int next = isSideways ? InRow(ahead, start) : InNextRow(ahead, start);
        if (next >= 0) return next;
    }
    return -1;
}

}  // namespace ulvar
