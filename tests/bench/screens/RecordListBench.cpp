/*
 * Times how a RecordList and the ListView on top of it take in a new set of records. ChangeList
 * makes two versions of the same people, the second altered by the function it is given, and
 * switches between them. Each benchmark below supplies one kind of alteration. One iteration
 * covers both directions, so it holds two updates and two layouts.
 */
#include "client/foundation/widgets/RecordList.h"
#include "client/stage/FrameLoop.h"
#include "client/stage/Scene.h"
#include "client/stage/Workers.h"

#include <benchmark/benchmark.h>

#include <QQmlComponent>
#include <QQuickItem>
#include <random>

namespace ulvar {

// A gadget, so that the delegate can read modelData.name. Equality covers both fields: somebody
// renamed keeps their Id but is no longer equal to the old record.
struct BenchPerson {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER Name)

public:
    QString Id;
    QString Name;
    bool operator==(const BenchPerson&) const = default;
};

namespace {

/// 5,000 people in a list on screen: from one choice of them to another and back, without drawing.
void ChangeList(benchmark::State& state, void (*change)(std::vector<BenchPerson>&)) {
    FrameLoop loop;
    Workers workers{1};
    Scene scene;
    RecordList<BenchPerson> list([](const BenchPerson& person) { return person.Id; });
    QQmlComponent component(&scene.Engine());
    component.setData(
        "import QtQuick\n"
        "ListView { width: 300; height: 900; delegate: Text { required property var modelData; "
        "height: 40; text: modelData.name } }",
        {});
    // The pointer owns the view; setParentItem only places it in the scene. Being declared later,
    // the view goes before the list it shows.
    const std::unique_ptr<QObject> view(component.createWithInitialProperties({{"model", QVariant::fromValue(&list)}}));
    qobject_cast<QQuickItem*>(view.get())->setParentItem(&scene.Layer(SceneLayer::Screens));

    std::vector<BenchPerson> all;
    for (int i = 0; i < 5000; i++) all.push_back({"person-" + QString::number(i), "Name " + QString::number(i % 97)});
    std::vector<BenchPerson> others = all;
    change(others);
    // Starts from all, and each iteration ends there too, so the first update of an iteration is a
    // real change.
    list.Set(all);
    for (auto _ : state) {
        for (const auto* people : {&others, &all}) {
            list.Set(*people);
            // A ListView puts off changes of its model until the next frame. No frame is drawn
            // here, so without this call the work on the rows would be missing from the time.
            QMetaObject::invokeMethod(view.get(), "forceLayout");
        }
    }
}

// Of the numbers 0 to 96, 18 contain a 7, which leaves 923 of the 5,000 people.
BENCHMARK_CAPTURE(ChangeList, Search, [](std::vector<BenchPerson>& people) {
    std::erase_if(people, [](const BenchPerson& person) { return !person.Name.contains('7'); });
})->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ChangeList, Order, [](std::vector<BenchPerson>& people) {
    std::ranges::shuffle(people, std::mt19937(1));
})->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ChangeList, One, [](std::vector<BenchPerson>& people) {
    people[2500].Name = "Ann";
})->Unit(benchmark::kMillisecond);
// The list shrinks as it goes, so position 90 * i is person 91 * i: 0, 91, 182 and so on up to
// 4459. The gaps are spread out and don't form one block.
BENCHMARK_CAPTURE(ChangeList, FiftyLeave, [](std::vector<BenchPerson>& people) {
    for (int i = 0; i < 50; i++) people.erase(people.begin() + 90 * i);
})->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace ulvar

#include "RecordListBench.moc"
