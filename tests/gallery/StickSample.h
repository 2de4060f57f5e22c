/*
 * Turns a direction into an angle, and names the part of the circle in which it lies for several
 * ways to divide that circle. Directions come from QML or, frame by frame, from the stick of a
 * controller; both pass through the same method and end in one angle and one signal. The names are
 * not kept but worked out from the angle on each read.
 */
#pragma once

#include "client/foundation/input/AngularRange.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/stage/FrameLoop.h"

#include <QtQml/qqmlregistration.h>
#include <span>

namespace ulvar {

/// A direction, and the parts of the circle that it lies in. Where controllers are used, their stick turns it, too.
class StickSample : public Manager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double angle MEMBER angle_ NOTIFY turned)
    Q_PROPERTY(QStringList parts READ Parts NOTIFY turned)

public:
    StickSample() {
        FrameLoop::Instance().EveryFrame(FrameStage::Update, this, [this](double) {
            if (!InputTypeHelper::Controller()) return;
            const Gamepad& pad = InputTypeHelper::Instance().Pad();
            // A stick that is let go rests near the middle, where its direction means little. Up
            // to a length of 0.2 it is ignored, so the last angle stays.
            if (pad.StickLength() > 0.2) point(pad.Stick);
        });
    }

    /// Up is positive.
    Q_INVOKABLE void point(QPointF direction) {
        // Only the angle is kept; how far the direction reaches is lost.
        angle_ = AngularRange::AngleOf(direction);
        Q_EMIT turned();
    }

    /// A line for each way to divide the circle.
    QStringList Parts() const {
        using namespace AngularRanges;
        struct Part {
            const char* Name;
            AngularRange Range;
        };
        // Built at the first call and then shared by all samples. Each inner list is one way to
        // divide the circle, and the order within it counts: four halves must overlap, so a
        // direction up and to the left lies in the top half and in the left half, and is called
        // top because that comes first.
        static const std::vector<std::vector<Part>> circles{
            {{"all around", Full360}},
            {{"top half", Top180}, {"bottom half", Bottom180}, {"left half", Left180}, {"right half", Right180}},
            {{"top left half", TopLeft180},
             {"top right half", TopRight180},
             {"bottom left half", BottomLeft180},
             {"bottom right half", BottomRight180}},
            {{"top quarter", Top90},
             {"bottom quarter", Bottom90},
             {"left quarter", Left90},
             {"right quarter", Right90}},
            {{"top left quarter", TopLeft90},
             {"top right quarter", TopRight90},
             {"bottom left quarter", BottomLeft90},
             {"bottom right quarter", BottomRight90}},
            {{"top sixth", Top60},
             {"top right sixth", TopRight60},
             {"bottom right sixth", BottomRight60},
             {"bottom sixth", Bottom60},
             {"bottom left sixth", BottomLeft60},
             {"top left sixth", TopLeft60}},
            {{"left sixth", Left60},
             {"left sixth, top", LeftTop60},
             {"left sixth, bottom", LeftBottom60},
             {"right sixth", Right60},
             {"right sixth, top", RightTop60},
             {"right sixth, bottom", RightBottom60}},
            {{"top eighth", Top45},
             {"top right eighth", TopRight45},
             {"right eighth", Right45},
             {"bottom right eighth", BottomRight45},
             {"bottom eighth", Bottom45},
             {"bottom left eighth", BottomLeft45},
             {"left eighth", Left45},
             {"top left eighth", TopLeft45}},
            {{"top quarter, left", TopLeft45x},
             {"top quarter, right", TopRight45x},
             {"bottom quarter, left", BottomLeft45x},
             {"bottom quarter, right", BottomRight45x},
             {"left quarter, top", LeftTop45x},
             {"left quarter, bottom", LeftBottom45x},
             {"right quarter, top", RightTop45x},
             {"right quarter, bottom", RightBottom45x}}};
        QStringList names;
        for (const std::vector<Part>& circle : circles) {
            const auto part =
                std::ranges::find_if(circle, [&](const Part& each) { return each.Range.Contains(angle_); });
            // A way without a matching part adds no line, and the lines after it move up. The
            // place of a line therefore does not tell which way it belongs to.
            if (part != circle.end()) names += part->Name;
        }
        return names;
    }

Q_SIGNALS:
    void turned();

private:
    double angle_ = 0;
};

}  // namespace ulvar
