/*
 * Draws a look of the board with QPainter: the floor with its sectors, federations and bare
 * planets, then the veil, the pieces, the rings and the plan of a federation. Hexes, borders and
 * numbers lie on a flat plane and are projected corner by corner, while planets and buildings are
 * upright images at the projected middle of their hex, scaled by its distance. Strips of one
 * picture can be painted on several threads at once, so the methods are const and the shared
 * outlines of numbers have a lock. Methods that change the painter's opacity set it back to 1.
 */
#include "client/board/BoardPainter.h"

#include "client/board/BoardColors.h"
#include "client/board/BoardPlane.h"
#include "client/core/Colors.h"
#include "client/stage/SignImage.h"
#include "rules/board/MapController.h"

#include <QFont>
#include <QPainterPath>
#include <cmath>
#include <numbers>

namespace ulvar {

namespace {

// Sizes of pieces and lines, in hex heights
constexpr double g_planet = 0.78;
// On a hex 100 pixels high, a building is 64 pixels wide and its middle lies 2.2 pixels above that
// of the hex.
constexpr double g_building = 0.64;
constexpr double g_raised = 0.022;
constexpr double g_largeBuilding = 0.76;
constexpr double g_orbitRadius = 0.4;
constexpr double g_glowRadius = 0.545;
constexpr double g_satellite = 0.54;
constexpr double g_satellitePlanet = 0.28;
constexpr double g_trueKind = 0.27;
constexpr double g_closeUp = 1.2;
constexpr QPointF g_lowerRight{0.295, 0.265};
constexpr double g_ringWidth = 0.05;

// A ring of width 0.05 reaches 0.025 to each side of its middle, so this inset keeps it within its
// own hex.
constexpr double g_ringInset = 0.045;
constexpr double g_litFloor = 0.28;

const BoardColors& Colors() { return BoardColors::Instance(); }

QColor ColorOf(Ring ring) {
    switch (ring) {
    case Ring::None: break;
    case Ring::Open:
    case Ring::Asked: return Colors().Can;
    case Ring::Exchange: return Colors().CanExchange;
    case Ring::Conflict: return Colors().Cannot;
    case Ring::Chosen:
    case Ring::Focused:
    case Ring::Pointed: return Colors().Text;
    }
    return Qt::transparent;
}

QString PlanetSign(PlanetType kind) { return "planet-" + SignNamedAfter(NameOf(kind)); }

// Mixes each channel separately: 100 and 200 with a part of 0.25 give 125. The result is opaque,
// even if the given colours aren't.
QColor Between(const QColor& from, const QColor& to, double part) {
    const auto mix = [part](int a, int b) { return static_cast<int>(std::lround(a + (b - a) * part)); };
    return {mix(from.red(), to.red()), mix(from.green(), to.green()), mix(from.blue(), to.blue())};
}

// Mixing with the colour of space darkens without transparency, so lines that lie on each other
// don't add up to a brighter one.
QColor InDusk(const QColor& color) { return Between(color, Colors().Space, BoardPainter::Dusk); }

/// The owner's colour, a little stronger, so that a building stands out from the line around it.
QColor BuildingColor(PlanetType owner) {
    return owner == PlanetType::None ? Colors().Text : Multiplied(Colors().Of(owner), 1, 1.08, 1);
}

/// How strongly a building of this colour glows. White glows less, because it lights up a dark board more than colours.
double GlowStrength(const QColor& color) { return color.saturationF() < 0.1 ? 0.17 : 0.32; }

/// The outlines of a number on the board around (0, 0). Short lines replace its curves, which are projected quickly.
const QList<QPolygonF>& OutlinesOfNumber(int number) {
    static std::mutex mutex;
    static std::map<int, QList<QPolygonF>> known;
    // The lock covers only the search and the first filling. The returned reference stays valid
    // afterwards, because a map doesn't move its elements and outlines aren't changed once they
    // are there.
    const std::lock_guard lock(mutex);
    QList<QPolygonF>& outlines = known[number];
    if (!outlines.empty()) return outlines;
    QFont font("Manrope");
    font.setWeight(QFont::Light);
    font.setPixelSize(static_cast<int>(2.1 * BoardPlane::HexHeight));
    QPainterPath path;
    path.addText(0, 0, font, QString::number(number));
    const QPointF middle = path.boundingRect().center();
    // Text grows downwards but the plane upwards, so y is flipped while the middle moves to (0,
    // 0). With a middle of (30, -40), that very point becomes (30 - 30, 40 - 40).
    outlines = path.toSubpathPolygons(QTransform(1, 0, 0, -1, -middle.x(), middle.y()));
    return outlines;
}

}  // namespace

QPolygonF BoardPainter::Project(const QPolygonF& polygon) const {
    QPolygonF projected;
    projected.reserve(polygon.size());
    // Only corners are projected, so a curve has to be split into short lines before it comes
    // here.
    for (const QPointF& point : polygon) projected << projection_.ToView(point);
    return projected;
}

double BoardPainter::HexSize(int hex) const {
    return projection_.ScaleAt(BoardPlane::CentreOf(hex).y()) * BoardPlane::HexHeight;
}

// Only pieces grow in a close-up. Rings and borders use HexSize and keep to the hex.
double BoardPainter::PieceSize(int hex) const { return HexSize(hex) * (hex == style_.CloseUp ? g_closeUp : 1); }

// Lines get thinner with distance but never thinner than a pixel: a focus of half the distance
// would give 0.8 and gives 1.
double BoardPainter::LineWidth() const { return std::max(1.0, 1.6 * projection_.Focus / projection_.Distance); }

QRect BoardPainter::Room() const { return Project(look_.Room).boundingRect().toAlignedRect(); }

QRect BoardPainter::RoomAround(int hex, double radius) const {
    const double size = HexSize(hex) * radius;
    const QPointF centre = projection_.ToView(BoardPlane::CentreOf(hex));
    return QRectF(centre - QPointF(size, size), centre + QPointF(size, size)).toAlignedRect();
}

QRect BoardPainter::RoomOf(int hex) const { return RoomAround(hex, 0.75); }
// A new piece needs this room: its flash grows to a radius of 1.1 hex heights and half of its line
// adds 0.03. A large building at twice its size reaches 0.76 from the middle, which is also too
// much for RoomOf.
QRect BoardPainter::LargeRoomOf(int hex) const { return RoomAround(hex, 1.2); }

// The floor

void BoardPainter::PaintFloor(QPainter& painter, const Rings& rings, int chosen,
                              const std::map<int, QColor>& lights) const {
    painter.setRenderHint(QPainter::Antialiasing);
    PaintSectors(painter);
    PaintFederations(painter);
    painter.setPen(Qt::NoPen);
    for (const auto& [hex, color] : lights) {
        painter.setBrush(color);
        painter.drawPolygon(Project(BoardPlane::CornersOf(hex)));
    }
    for (const auto& [hex, ring] : rings) {
        painter.setBrush(Faded(ColorOf(ring), Colors().ChoiceFloor * (hex == chosen ? 2 : 1)));
        painter.drawPolygon(Project(BoardPlane::CornersOf(hex, g_ringInset * BoardPlane::HexHeight)));
    }
    for (const HexLook& hex : look_.Hexes) {
        // PaintPiece draws the planet under a building together with its orbit, so the floor
        // leaves it out.
        if (hex.Planet == PlanetType::None || !hex.Building.isEmpty()) continue;
        // A planet with a ring has its full brightness and the others step back.
        painter.setOpacity(rings.contains(hex.Id) ? 1 : 1 - Dusk);
        PaintPlanet(painter, hex.Planet, projection_.ToView(BoardPlane::CentreOf(hex.Id)),
                    g_planet * PieceSize(hex.Id));
    }
    painter.setOpacity(1);
}

void BoardPainter::PaintSectors(QPainter& painter) const {
    Bitboard board;
    QList<QPolygonF> sectorLines;
    // Separate lines are painted many times faster than one path of all lines.
    QList<QLineF> hexLines;
    painter.setPen(Qt::NoPen);
    // Smoothed edges of neighbouring hexes would let the background shine through as thin seams.
    painter.setRenderHint(QPainter::Antialiasing, false);
    for (const BoardLook::Sector& sector : look_.Sectors) {
        const Bitboard& hexes = Bitboard::SECTORS.at(sector.Location);
        board |= hexes;
        for (const QPolygonF& outline : BoardPlane::OutlinesOf(hexes)) sectorLines << Project(outline);
        // On the plane y grows upwards, so `bottom()`, the largest y, is the upper edge. Half a
        // hex below it lies the middle of the highest hex.
        const double top = BoardPlane::BoundsOf(Bitboard::bitlist(hexes)).bottom() - BoardPlane::HexHeight / 2;
        for (const int hex : Hexes(hexes)) {
            // Each hex adds three of its sides, so that every line is painted once.
            const QPolygonF corners = Project(BoardPlane::CornersOf(hex));
            // Hexes lower in a sector are darker, as if lit from above. A gradient takes Qt ten times as long.
            const double down = (top - BoardPlane::CentreOf(hex).y()) / (4 * BoardPlane::HexHeight);
            // `down` is 0 for the highest hex and 1 four hex heights below, so the share of the
            // raised colour falls from 0.9 to 0.35.
            painter.setBrush(InDusk(Between(Colors().Floor, Colors().Raised, 0.9 - 0.55 * down)));
            painter.drawPolygon(corners);
            // The other three sides come from the neighbours, or from the outlines below where a
            // hex has no neighbour.
            for (int i = 0; i < 3; i++) hexLines.push_back({corners[i], corners[i + 1]});
        }
    }
    // Numbers are wider than a hex, so they wait until all sectors are filled. Otherwise the floor
    // of a later hex could cover them.
    painter.setRenderHint(QPainter::Antialiasing);
    for (const BoardLook::Sector& sector : look_.Sectors) PaintNumber(painter, sector);

    const double line = LineWidth();
    painter.setBrush(Qt::NoBrush);
    painter.setPen(QPen(Faded(Colors().EdgeStrong, Colors().HexLine), line));
    painter.drawLines(hexLines);
    painter.setPen(QPen(InDusk(Colors().Edge), 1.4 * line));
    for (const QPolygonF& outline : sectorLines) painter.drawPolygon(outline);
    // The board's edge is drawn after the sector lines and with the same width, so it replaces
    // them where both run together.
    painter.setPen(QPen(InDusk(Colors().EdgeStrong), 1.4 * line));
    for (const QPolygonF& outline : BoardPlane::OutlinesOf(board)) painter.drawPolygon(Project(outline));
    // This covers both cases without a line: no sector is being turned, or none has been chosen
    // yet.
    if (style_.TurnedSector.value_or(-1) < 0) return;
    painter.setPen(QPen(Colors().Can, 2.4 * line));
    for (const QPolygonF& outline : BoardPlane::OutlinesOf(Bitboard::SECTORS.at(*style_.TurnedSector))) {
        painter.drawPolygon(Project(outline));
    }
}

void BoardPainter::PaintNumber(QPainter& painter, const BoardLook::Sector& sector) const {
    const int middle = MapController::GetHexId(MapController::GetSectorCenter(sector.Location));
    QPointF centre = BoardPlane::CentreOf(middle);
    // Here -1 counts too: before the choice every sector shows the arrow at half strength, left of
    // the middle, with its number moved to the right. The chosen sector's arrow then gets full
    // strength.
    if (style_.TurnedSector) {
        const QPointF aside(1.1 * BoardPlane::HexHeight, 0);
        painter.setOpacity(sector.Location == style_.TurnedSector ? 1 : 0.5);
        PaintSign(painter, "rotate-right", projection_.ToView(centre - aside), 1.4 * HexSize(middle),
                  Colors().EdgeStrong);
        painter.setOpacity(1);
        centre += aside;
    }
    QPainterPath number;
    for (QPolygonF line : OutlinesOfNumber(sector.Number)) number.addPolygon(Project(line.translated(centre)));
    // All outlines are filled as one path, so that the holes in digits such as 0 and 8 stay open.
    painter.fillPath(number, Faded(Colors().EdgeStrong, Colors().SectorNumber));
}

void BoardPainter::PaintFederations(QPainter& painter) const {
    for (const HexLook& hex : look_.Hexes) {
        if (hex.Federation == PlanetType::None) continue;
        painter.setPen(Qt::NoPen);
        painter.setBrush(Faded(Colors().Of(hex.Federation), Colors().FederationFloor));
        painter.drawPolygon(Project(BoardPlane::CornersOf(hex.Id)));
    }
    // Borders need a second pass, because the floor of a neighbouring hex would otherwise cover
    // part of them.
    for (const HexLook& hex : look_.Hexes) {
        if (hex.Federation == PlanetType::None) continue;
        // The inset is a little more than half the line's width. Each border thus stays in its own
        // hex, and where two federations meet, both lines can be seen.
        const QPolygonF corners = Project(BoardPlane::CornersOf(hex.Id, 0.6 * g_ringWidth * BoardPlane::HexHeight));
        for (int side = 0; side < Bitboard::NUM_DIRECTIONS; side++) {
            if (hex.Borders[side] == PlanetType::None) continue;
            painter.setPen(QPen(Faded(Colors().Of(hex.Borders[side]), 1 - Dusk), g_ringWidth * HexSize(hex.Id),
                                Qt::SolidLine, Qt::RoundCap));
            // Side 5 leads from the last corner back to the first. The order of the corners must
            // match that of the directions in `Borders`.
            painter.drawLine(corners[side], corners[(side + 1) % 6]);
        }
    }
}

void BoardPainter::PaintVeil(QPainter& painter, const Bitboard& bright) const {
    Bitboard board;
    Bitboard dark;
    for (const HexLook& hex : look_.Hexes) {
        board.turnOn(hex.Id);
        if (bright.bitOff(hex.Id)) dark.turnOn(hex.Id);
    }
    QPainterPath veil;
    // The dark hexes form one path. This leaves no seams between them, and bright hexes in their
    // midst stay open as holes.
    for (const QPolygonF& outline : BoardPlane::OutlinesOf(dark)) veil.addPolygon(Project(outline));
    painter.setRenderHint(QPainter::Antialiasing);
    // The veil is painted opaque, so its strength has to come from the opacity of its layer.
    painter.fillPath(veil, Colors().Space);
    // Half of the line around the board lies outside of the hexes.
    painter.setPen(QPen(Colors().Space, 2 * LineWidth()));
    // The painter must have no brush here, or these outlines would fill the bright hexes as well.
    for (const QPolygonF& outline : BoardPlane::OutlinesOf(board)) painter.drawPolygon(Project(outline));
}

// Pieces

void BoardPainter::PaintPieces(QPainter& painter, const Bitboard& except) const {
    painter.setRenderHint(QPainter::Antialiasing);
    for (const HexLook& hex : look_.Hexes) {
        if (except.bitOff(hex.Id)) PaintPiece(painter, hex);
    }
}

void BoardPainter::PaintPiece(QPainter& painter, const HexLook& hex, const Motion& motion) const {
    using Part = Motion::Part;
    const double size = PieceSize(hex.Id);
    const QPointF centre = projection_.ToView(BoardPlane::CentreOf(hex.Id));
    // Only the part that moves is scaled. Everything else on the hex keeps its size.
    const auto scaleOf = [&](Part part) { return motion.What == part ? motion.Scale : 1; };
    painter.setRenderHint(QPainter::Antialiasing);
    if (motion.Flash < 1) {
        painter.setBrush(Qt::NoBrush);
        painter.setPen(QPen(Faded(Colors().Text, 0.6 * (1 - motion.Flash)), 0.06 * size));
        // The flash is a circle that widens and fades: halfway its radius is 0.75 of the size and
        // its opacity 0.3.
        const double radius = (0.4 + 0.7 * motion.Flash) * size;
        painter.drawEllipse(centre, radius, radius);
    }
    // A planet that changes is shown alone, because its building would hide the change.
    if (motion.What == Part::Planet || (hex.Building.isEmpty() && hex.Satellites.empty())) {
        // A bare planet at rest belongs to PaintFloor. It is drawn here only while it moves.
        if (motion.Hex >= 0 && hex.Planet != PlanetType::None) {
            PaintPlanet(painter, hex.Planet, centre, g_planet * size * scaleOf(Part::Planet));
        }
        return;
    }

    if (!hex.Building.isEmpty()) {
        const QColor color = hex.Owner == PlanetType::None ? Colors().Text : Colors().Of(hex.Owner);
        QRadialGradient glow(centre, g_glowRadius * size);
        // The glow is even up to the orbit, at 0.73 of its radius, and fades from there to nothing
        // at its edge.
        glow.setColorAt(g_orbitRadius / g_glowRadius, Faded(color, GlowStrength(color)));
        glow.setColorAt(1, Faded(color, 0));
        painter.setPen(Qt::NoPen);
        painter.setBrush(glow);
        painter.drawEllipse(centre, g_glowRadius * size, g_glowRadius * size);
        if (hex.Planet != PlanetType::None) {
            // The planet under a building has half its brightness.
            const double radius = g_planet * size * 11 / 24;
            // The dark disc keeps glow and floor from shining through the half transparent planet.
            // Its radius is slightly less than half of the planet's size, so that no dark rim
            // shows.
            painter.setBrush(Colors().Ink);
            painter.drawEllipse(centre, radius, radius);
            painter.setOpacity(0.5);
            PaintPlanet(painter, hex.Planet, centre, g_planet * size);
            painter.setOpacity(1);
            // A building without a planet below it, such as a space station, gets no orbit.
            PaintOrbit(painter, hex, centre, size);
        }
        const bool isLarge = hex.Building == "planetary-institute" || hex.Building.startsWith("academy");
        const bool isWhite = style_.OldBuildings && hex.Building == "space-station";
        PaintSign(painter, hex.Building, centre - QPointF(0, g_raised * size),
                  (isLarge ? g_largeBuilding : g_building) * size * scaleOf(Part::Building),
                  BuildingColor(isWhite ? PlanetType::None : hex.Owner));
    }

    // Satellites that share the hex with another satellite or a space station are smaller and lie beside the middle.
    const int numSatellites = static_cast<int>(hex.Satellites.size());
    const bool isAlone = numSatellites == 1 && hex.Building.isEmpty();
    for (int i = 0; i < numSatellites; i++) {
        // The first two places lie diagonally opposite each other, so that two satellites look
        // balanced. There is room for four, and `at` throws for a fifth.
        constexpr std::array places{QPointF(-0.2, -0.17), QPointF(0.2, 0.17), QPointF(0.2, -0.17), QPointF(-0.2, 0.17)};
        const QPointF place = isAlone ? centre : centre + places.at(i) * size;
        const PlanetType owner = hex.Satellites[i];
        const double part = (isAlone ? 1 : 0.75) * (owner == motion.Owner ? scaleOf(Part::Satellite) : 1);
        PaintSign(painter, "satellite", place, part * g_satellite * size, BuildingColor(owner));
        PaintPlanet(painter, owner, place, part * g_satellitePlanet * size);
    }

    if (hex.HasSecondMine) PaintSecondMine(painter, hex.Id, scaleOf(Part::SecondMine));
    if (hex.TrueKind != PlanetType::None && !hex.Building.isEmpty()) {
        const QPointF place = centre + g_lowerRight * size;
        // The disc is slightly larger than the small planet, whose radius is 0.135, and so leaves
        // a thin dark rim that separates it from the building.
        const double radius = 0.145 * size;
        painter.setPen(Qt::NoPen);
        painter.setBrush(Colors().Ink);
        painter.drawEllipse(place, radius, radius);
        PaintPlanet(painter, hex.TrueKind, place, g_trueKind * size);
    }
}

void BoardPainter::PaintSecondMine(QPainter& painter, int hex, double scale) const {
    const double size = PieceSize(hex);
    // This mirrors the place of the small planet that shows the true kind, so both fit on one hex.
    const QPointF place =
        projection_.ToView(BoardPlane::CentreOf(hex)) + QPointF(-g_lowerRight.x(), g_lowerRight.y()) * size;
    PaintSign(painter, "mine-second", place, 0.4 * size * scale, BuildingColor(HomePlanetOf(Faction::Derarid)));
}

// The plan of a federation

void BoardPainter::PaintPlanFloor(QPainter& painter, const FederationPlan& plan) const {
    PaintFloor(painter, {}, -1);
    for (const HexLook& hex : look_.Hexes) {
        // The shown player's buildings are left to PaintPlan, which draws them above the lit
        // floor.
        if (hex.Owner != plan.Shown) PaintPiece(painter, hex);
    }
}

void BoardPainter::PaintPlan(QPainter& painter, const FederationPlan& plan) const {
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    for (const int hex : Hexes(plan.Federations)) {
        painter.setBrush(Faded(Colors().Of(plan.Shown), g_litFloor));
        painter.drawPolygon(Project(BoardPlane::CornersOf(hex)));
    }

    QPainterPath selection;
    for (const QPolygonF& outline : BoardPlane::OutlinesOf(plan.Selection)) selection.addPolygon(Project(outline));
    // Without an owner there is no colour to fill with, and only the white outline shows the
    // selection.
    if (plan.Owner != PlanetType::None) painter.fillPath(selection, Faded(Colors().Of(plan.Owner), 0.35));

    for (const HexLook& hex : look_.Hexes) {
        const bool isLit = hex.Owner == plan.Shown ? !hex.Building.isEmpty() : Contains(hex.Satellites, plan.Shown);
        if (isLit) {
            PaintPiece(painter, hex);
        } else if (plan.Selection.bitOn(hex.Id) && hex.Planet == PlanetType::None) {
            // This look has nothing but the planned satellite, so PaintPiece draws it in the
            // middle and at full size.
            HexLook satellite;
            satellite.Id = hex.Id;
            satellite.Satellites = {plan.Owner};
            PaintPiece(painter, satellite);
        } else if (hex.HasSecondMine && plan.Shown == HomePlanetOf(Faction::Derarid)) {
            // The hex belongs to another player and was painted with the floor, so its second mine
            // is drawn again above the light.
            PaintSecondMine(painter, hex.Id);
        }
    }
    painter.setBrush(Qt::NoBrush);
    painter.setPen(QPen(Colors().Text, 2 * LineWidth(), Qt::SolidLine, Qt::FlatCap, Qt::MiterJoin));
    // The outline follows after the pieces, so that none of them covers it.
    painter.drawPath(selection);
    for (const auto& [hex, power] : plan.Power) PaintPower(painter, hex, power);
}

void BoardPainter::PaintPower(QPainter& painter, int hex, int power) const {
    const double size = HexSize(hex);
    const QPointF foot = projection_.ToView(BoardPlane::CentreOf(hex)) + QPointF(0, 0.42 * size);
    painter.setPen(QPen(Colors().Ink, 0.04 * size));
    painter.setBrush(Colors().Text);
    for (int i = 0; i < power; i++) {
        // The row is centred on the hex: three dots lie at -0.19, 0 and 0.19 of the size, two at
        // -0.095 and 0.095.
        const QPointF dot = foot + QPointF((i - (power - 1) / 2.0) * 0.19 * size, 0);
        painter.drawEllipse(dot, 0.08 * size, 0.08 * size);
    }
}

void BoardPainter::PaintOrbit(QPainter& painter, const HexLook& hex, QPointF centre, double size) const {
    const double radius = g_orbitRadius * size;
    const QColor& color = Colors().Of(hex.Owner);
    const QRectF box(centre - QPointF(radius, radius), QSizeF(2 * radius, 2 * radius));
    painter.setBrush(Qt::NoBrush);
    painter.setPen(QPen(color, 0.046 * size, Qt::SolidLine, Qt::FlatCap));
    const auto drawArcs = [&](int start, int span, int period) {
        // Qt counts angles in sixteenths of a degree, counterclockwise from the right. Arcs starts
        // at 82, 172, 262 and 352 degrees with gaps of 24, and Halves at -67 and 113 with gaps of
        // 46. Flat ends keep these gaps at full width.
        for (int angle = start; angle < start + 360; angle += period) painter.drawArc(box, 16 * angle, 16 * span);
    };
    switch (hex.Orbit) {
    case Orbit::None: return;
    case Orbit::Whole: return painter.drawEllipse(box);
    case Orbit::Arcs: return drawArcs(82, 66, 90);
    case Orbit::Halves: return drawArcs(-67, 134, 180);
    case Orbit::Dots: break;
    }
    painter.setPen(Qt::NoPen);
    painter.setBrush(color);
    for (int i = 0; i < 12; i++) {
        const double angle = i * std::numbers::pi / 6;
        const QPointF dot = centre + QPointF(std::cos(angle), std::sin(angle)) * radius;
        painter.drawEllipse(dot, 0.03 * size, 0.03 * size);
    }
}

void BoardPainter::PaintPlanet(QPainter& painter, PlanetType kind, QPointF centre, double pixels) const {
    PaintSign(painter, PlanetSign(kind), centre, pixels);
}

void BoardPainter::PaintSign(QPainter& painter, const QString& name, QPointF centre, double pixels,
                             const QColor& tint) const {
    const int whole = static_cast<int>(std::lround(pixels));
    // A new piece starts with a scale of 0, and an image without pixels can't be drawn.
    if (whole < 1) return;
    const QImage sign = signs_.Get(name, tint, style_.OldBuildings && tint.isValid(), whole, style_.Rough);
    // A rough sign is stretched to its exact size and place, so it can move by parts of a pixel.
    // Otherwise the image has the right size already and is put on whole pixels, which keeps it
    // sharp.
    if (style_.Rough) {
        painter.setRenderHint(QPainter::SmoothPixmapTransform);
        painter.drawImage(QRectF(centre - QPointF(pixels, pixels) / 2, QSizeF(pixels, pixels)), sign);
    } else {
        const QPointF corner = centre - QPointF(whole, whole) / 2;
        painter.drawImage(QPoint(static_cast<int>(std::lround(corner.x())), static_cast<int>(std::lround(corner.y()))),
                          sign);
    }
}

// Rings

void BoardPainter::PaintRing(QPainter& painter, int hex, Ring ring) const {
    if (ring == Ring::None) return;
    const double size = HexSize(hex);
    // The lengths of dashes are counted in widths of the pen.
    const auto pen = [&](double width, const QList<double>& dashes = {}) {
        QPen made(ColorOf(ring), width * size, Qt::SolidLine, Qt::RoundCap, Qt::MiterJoin);
        if (!dashes.empty()) made.setDashPattern(dashes);
        return made;
    };
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setBrush(Qt::NoBrush);
    double inset = g_ringInset;
    switch (ring) {
    case Ring::None: return;
    case Ring::Open:
        painter.setPen(pen(0.02));
        painter.setOpacity(0.7);
        inset = 0.07;
        break;
    case Ring::Asked: painter.setPen(pen(g_ringWidth)); break;
    // Round ends lengthen each dash by one width in all, so dashes look 3.2 widths long with gaps
    // of 1.2.
    case Ring::Exchange: painter.setPen(pen(g_ringWidth, {2.2, 2.2})); break;
    // A dash of almost no length with round ends becomes a dot.
    case Ring::Conflict: painter.setPen(pen(g_ringWidth, {0.01, 2})); break;
    case Ring::Pointed:
        painter.setPen(pen(0.02));
        painter.setOpacity(0.4);
        inset = 0;
        break;
    case Ring::Chosen:
        painter.setPen(pen(0.035));
        // A negative inset puts the line outside the hex, where it doesn't cover a ring that the
        // hex has inside.
        inset = -0.06;
        break;
    case Ring::Focused:
        painter.setPen(pen(0.07));
        inset = -0.08;
        break;
    }
    painter.drawPolygon(Project(BoardPlane::CornersOf(hex, inset * BoardPlane::HexHeight)));
    // Open and Pointed have lowered the opacity, which would otherwise weaken whatever is painted
    // next.
    painter.setOpacity(1);
}

}  // namespace ulvar
