#include "../../world/InVillage.h"
#include "features/social/InterChatting.h"
#include "features/social/InterChattingMini.h"
#include "ui/NGUIManager.h"

#include <benchmark/benchmark.h>

namespace
{
/// Adds a line while the chat window is open. The time must not depend on the number of lines.
void newLine(benchmark::State& state)
{
    InVillage here("ChatBench");
    open(NGType::Chatting);
    const auto say = [] {
        InterChattingMini::AddChatData(eCHATTYPE::CHATTYPE_REGION, 1, eCLASS::CLASS_1, "Mei",
                                       "Does anybody know the way to the bamboo forest?", "");
    };
    for (int64_t i = 0; i < state.range(0); ++i) say();
    Frame::run();
    for (auto _ : state) {
        say();
        Frame::run();
    }
}
BENCHMARK(newLine)->ArgName("lines")->Arg(20)->Arg(10000)->Iterations(500)->Unit(benchmark::kMicrosecond);
} // namespace
