#include "../../world/InVillage.h"
#include "features/social/InterChatting.h"
#include "features/social/InterChattingMini.h"
#include "ui/NGUIManager.h"

#include <benchmark/benchmark.h>

namespace
{
/// A new line, with the chat window open. How many there are already makes no difference.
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
