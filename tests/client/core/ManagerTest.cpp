/*
 * Lets QML scripts call a manager whose methods throw, and checks that neither the script nor a
 * later handler is stopped by it.
 */
#include "tests/client/support/ScreenTest.h"

#include "client/core/Manager.h"

#include <QQmlComponent>

namespace ulvar {
namespace {

class Faulty : public Manager {
    Q_OBJECT

public:
    Q_INVOKABLE int count(int by) {
        if (by < 0) throw std::runtime_error("cannot count backwards");
        return counted += by;
    }
    int counted = 0;

public Q_SLOTS:
    void countTwice(int by) {
        count(by);
        count(by);
    }
};

TEST(Manager, KeepsExceptionsOutOfQml) {
    QQmlEngine engine;
    Faulty manager;
    engine.globalObject().setProperty("manager", engine.newQObject(&manager));
    EXPECT_EQ(engine.evaluate("manager.count(2) + manager.count(3)").toInt(), 7);
    // Both calls with -1 throw before they change the count, and the script goes on. After 2 + 3 =
    // 5, countTwice(1) makes it 7.
    EXPECT_FALSE(engine.evaluate("manager.count(-1); manager.countTwice(-1); manager.countTwice(1)").isError());
    EXPECT_EQ(manager.counted, 7);

    QQmlComponent component(&engine);
    component.setData("import QtQml; QtObject { Component.onCompleted: { manager.countTwice(-1); manager.count(1) } }",
                      {});
    const std::unique_ptr<QObject> object(component.create());
    EXPECT_EQ(manager.counted, 8);
}

}  // namespace
}  // namespace ulvar

#include "ManagerTest.moc"
