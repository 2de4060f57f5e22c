/*
 * Checks a list model that is given whole sets of records and turns them into row changes that a
 * view can follow. Records gives back the new set at once, while the rows may arrive over several
 * frames. The first tests hold the model against Qt's own tester; the later ones put it behind a
 * ListView and look at its bindings, its scroll position and the number of delegates made.
 */
#include "client/foundation/widgets/RecordList.h"
#include "tests/client/support/ScreenTest.h"

#include <QAbstractItemModelTester>
#include <QQmlComponent>
#include <random>

namespace ulvar {

// A gadget, so that delegates can read its properties through modelData. As it is declared in a
// source file, its meta-object code comes in with the moc include at the end.
struct LogLine {
    Q_GADGET
    Q_PROPERTY(int id MEMBER Id)
    Q_PROPERTY(QString text MEMBER Text)

public:
    int Id = 0;
    QString Text;
    bool operator==(const LogLine&) const = default;
};

namespace {

// The text is no part of the key, so a line whose text changes is still the same record.
QString KeyOf(const LogLine& line) { return QString::number(line.Id); }

// The end is left out: Lines(0, 3) gives 0, 1 and 2.
std::vector<LogLine> Lines(int from, int to) {
    std::vector<LogLine> lines;
    for (int i = from; i < to; i++) lines.push_back({i, "Line " + QString::number(i)});
    return lines;
}

/// Qt's own tester looks whether each step is announced as it happens.
TEST_F(ClientTest, AListOfRecordsFollowsAnyChange) {
    RecordList<LogLine> list(KeyOf);
    const QAbstractItemModelTester tester(&list, QAbstractItemModelTester::FailureReportingMode::Fatal);
    // A fixed seed makes a failing round come back in the next run.
    std::mt19937 random(7);
    for (int round = 0; round < 200; round++) {
        std::vector<LogLine> lines = Lines(0, 12);
        std::ranges::shuffle(lines, random);
        // Leaves 0 to 11 of the twelve lines, so the list may also become empty. With the shuffle
        // and the new texts, one Set can add, remove, move and change rows together.
        lines.resize(random() % 12);
        for (LogLine& line : lines) line.Text = QString::number(random() % 2);
        // Some keys come twice.
        if (round % 4 == 0 && !lines.empty()) lines.push_back(lines.front());
        list.Set(lines);
        ASSERT_EQ(list.Records(), lines);
        for (int row = 0; row < list.rowCount(); row++)
            ASSERT_EQ(list.index(row).data(Qt::UserRole).value<LogLine>(), lines[row]);
    }
    std::vector<LogLine> many = Lines(0, 1000);
    list.Set(many);
    // The same thousand records in another order: none is new and none is gone.
    std::ranges::shuffle(many, random);
    list.Set(many);
    EXPECT_EQ(list.index(999).data(Qt::UserRole).value<LogLine>(), many.back());
}

TEST_F(ClientTest, NewRowsComeAFewInEachFrame) {
    // From here on rows come with the frames. Without this call they are there right after Set, as
    // in the test before.
    loop.RunByItself();
    RecordList<LogLine> list(KeyOf);
    const QAbstractItemModelTester tester(&list, QAbstractItemModelTester::FailureReportingMode::Fatal);
    const std::vector<LogLine> all = Lines(0, 1000);
    // The first search leaves five lines (2, 4, 5, 7 and 8), the second 599, so the list both
    // shrinks to a few rows and goes on growing while it is still being filled.
    for (const int last : {9, 900}) {
        list.Set(all);
        EXPECT_EQ(list.Records(), all);
        EXPECT_LT(list.rowCount(), 10);
        loop.RunFrame();

        // Somebody searches before all are there.
        std::vector<LogLine> found = Lines(2, last);
        std::erase_if(found, [](const LogLine& line) { return line.Id % 3 == 0; });
        list.Set(found);
        EXPECT_EQ(list.Records(), found);
        for (int frame = 0; frame < 10; frame++) loop.RunFrame();
        EXPECT_EQ(list.Records(), found);
        // Ten frames must be enough for all 599 rows of the larger search.
        ASSERT_EQ(list.rowCount(), std::ssize(found));
        for (int row = 0; row < list.rowCount(); row++)
            ASSERT_EQ(list.index(row).data(Qt::UserRole).value<LogLine>(), found[row]);
    }
    // Whoever looks at many rows gets others at once.
    list.Set(all);
    // The list had 599 rows before this Set, so the remaining ones are not spread over frames.
    EXPECT_EQ(list.rowCount(), 1000);
}

TEST_F(ScreenTest, APageKnowsWhetherItsListIsEmpty) {
    RecordList<LogLine> list(KeyOf);
    QQmlComponent component(&scene.Engine());
    component.setData(R"(
        import QtQuick
        ListView {
            property bool loading: true
            property bool isNothingThere: model.count === 0 && !loading
            width: 200; height: 200
            delegate: Item { width: 200; height: 20 }
        })",
                      {});
    const std::unique_ptr<QObject> view(component.createWithInitialProperties({{"model", QVariant::fromValue(&list)}}));
    qobject_cast<QQuickItem*>(view.get())->setParentItem(&scene.Layer(SceneLayer::Screens));
    Picture();
    // Views themselves don't tell of rows that come and go within a frame.
    list.Set(Lines(0, 3));
    // Three rows are there when loading ends, so the page is not empty at this moment. It becomes
    // so only if the model tells of its count falling back to 0.
    view->setProperty("loading", false);
    list.Set({});
    Picture();
    EXPECT_TRUE(view->property("isNothingThere").toBool());
}

TEST_F(ScreenTest, AListStaysWherePeopleHaveScrolledTo) {
    RecordList<LogLine> list(KeyOf);
    list.Set(Lines(0, 500));
    QQmlComponent component(&scene.Engine());
    component.setData(R"(
        import QtQuick
        import Ulvar.Foundation
        ListView {
            width: 200; height: 200
            property int made: 0
            delegate: Label {
                required property var modelData
                height: 20
                text: modelData.text
                Component.onCompleted: ListView.view.made++
            }
        })",
                      {});
    const std::unique_ptr<QObject> object(
        component.createWithInitialProperties({{"model", QVariant::fromValue(&list)}}));
    auto* view = qobject_cast<QQuickItem*>(object.get());
    ASSERT_TRUE(view) << component.errorString().toStdString();
    view->setParentItem(&scene.Layer(SceneLayer::Screens));
    Find("Line 3");
    view->setProperty("contentY", 2000);
    const double before = Find("Line 103")->mapToScene({}).y();
    const int made = view->property("made").toInt();
    // The view makes delegates for the rows near the visible ones, not for all 500.
    EXPECT_LT(made, 60);

    list.Set(Lines(-5, 505));
    EXPECT_EQ(Find("Line 103")->mapToScene({}).y(), before);
    EXPECT_LT(view->property("made").toInt(), made + 20);

    // Whoever searches sees others in the same rows.
    const int rows = view->property("made").toInt();
    std::vector<LogLine> found = Lines(0, 500);
    std::erase_if(found, [](const LogLine& line) { return line.Id % 3 != 0; });
    list.Set(found);
    EXPECT_TRUE(Find("Line 324"));
    EXPECT_EQ(view->property("made").toInt(), rows);
}

}  // namespace
}  // namespace ulvar

#include "RecordListTest.moc"
