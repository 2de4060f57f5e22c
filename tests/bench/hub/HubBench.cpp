/*
 * Sends a letter through a HubSocket to a PlatformServer in the same process and waits until it
 * comes back, one call at a time. Both ends share one event loop, so neither gets on unless
 * WaitUntil lets Qt process events.
 */
#include "client/online/hub/HubSocket.h"
#include "tests/platform/PlatformServer.h"

#include <benchmark/benchmark.h>

#include <QCoreApplication>
#include <QDateTime>

/// How long a call of the hub takes when there is no way to go: the client and a platform on this machine, in one
/// thread.
namespace ulvar {
namespace {

constexpr HubCall<GuidStringSignal, GuidStringSignal> Echo{"Benchmark", "Benchmark"};

// Sleeps between events instead of spinning. The condition has to be one that an event makes true,
// or this never returns.
void WaitUntil(const auto& isSo) {
    while (!isSo()) QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
}

void CallAndAnswer(benchmark::State& state) {
    FrameLoop loop;
    PlatformServer platform;
    platform.On(Echo, [](const Guid&, const GuidStringSignal& letter) { return letter; });
    const Guid account = platform.People.Register("ann@example.org", "secret", "Ann")->Profile.HalvexId;
    HubSocket line(QUrl(platform.HubUrl()), platform.People.Issue(account, QDateTime::currentSecsSinceEpoch()));
    // The connection is opened before the loop, so that the measured time holds calls only.
    WaitUntil([&] { return line.IsOpen(); });

    for (auto _ : state) {
        const GuidStringSignal letter(Guid::NewGuid(), Guid::NewGuid().ToString());
        std::optional<GuidStringSignal> answer;
        line.Call(Echo.Method, PackForHub(letter, Echo.Stamp, "ulvar"))
            .Done(
                [&](const HubAnswer& end) { answer = FromJson<GuidStringSignal>(ZipHelper::UnzipText(end.Packed())); })
            .Fail([&](const HubAnswer& end) {
                // A failed call has to fill in the answer as well, or the wait below would go on
                // forever.
                state.SkipWithError(end.Error.toStdString().c_str());
                answer.emplace();
            });
        WaitUntil([&] { return answer.has_value(); });
    }
}
// Real time is used because processor time would miss the moments in which the thread sleeps and
// waits.
BENCHMARK(CallAndAnswer)->Iterations(100)->UseRealTime()->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace ulvar

int main(int argc, char** argv) {
    const QCoreApplication application(argc, argv);
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
