/*
 * Times StringMng::Format with two integers, with a name and a grouped number, and with decimals.
 * A number advances in each iteration, and DoNotOptimize keeps the compiler from dropping the
 * unused results.
 */
#include "core/StringMng.h"

#include <benchmark/benchmark.h>

static void FormatTwoNumbers(benchmark::State& state)
{
    int i = 0;
    for (auto _ : state) benchmark::DoNotOptimize(StringMng::Format("{0}/{1}", ++i, 100));
}
BENCHMARK(FormatTwoNumbers);

static void FormatNameAndGroupedNumber(benchmark::State& state)
{
    const std::string name = "a player's name";
    int i = 1'000'000;
    for (auto _ : state) benchmark::DoNotOptimize(StringMng::Format("[a0a0a0]{0}[-] {1:#,0.##} gold", name, ++i));
}
BENCHMARK(FormatNameAndGroupedNumber);

static void FormatDecimals(benchmark::State& state)
{
    float value = 0;
    for (auto _ : state) benchmark::DoNotOptimize(StringMng::Format("{0:F1}, {1:0.00}%", value += 0.37f, 12.5));
}
BENCHMARK(FormatDecimals);
