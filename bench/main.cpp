// Runs each benchmark in a process of its own, as singletons, windows and zones of others would influence the result.

#include <benchmark/benchmark.h>

#include <cstdio>
#include <string>
#include <sys/wait.h>
#include <unistd.h>
#include <vector>

/// Runs the benchmark library in a child process, with `last` as an additional argument. Standard output goes to `output`.
/// Returns false if the process fails.
static bool run(std::vector<char*> arguments, std::string last, int output = STDOUT_FILENO)
{
    const pid_t child = fork();
    if (child == 0) {
        dup2(output, STDOUT_FILENO);
        arguments.push_back(last.data());
        auto count = static_cast<int>(arguments.size());
        arguments.push_back(nullptr);
        benchmark::Initialize(&count, arguments.data());
        if (benchmark::ReportUnrecognizedArguments(count, arguments.data())) std::exit(1);
        benchmark::RunSpecifiedBenchmarks();
        std::exit(0);
    }
    int status = 0;
    return waitpid(child, &status, 0) == child && WIFEXITED(status) && WEXITSTATUS(status) == 0;
}

int main(int count, char** arguments)
{
    const std::vector<char*> given(arguments, arguments + count);
    std::FILE* const names = std::tmpfile();
    if (!names || !run(given, "--benchmark_list_tests", fileno(names))) return 1;
    std::rewind(names);
    std::vector<std::string> benchmarks;
    for (char name[1000]; std::fscanf(names, "%999s", name) == 1;) benchmarks.emplace_back(name);
    std::fclose(names);
    int failures = 0;
    for (const std::string& name : benchmarks)
        if (!run(given, "--benchmark_filter=^" + name + "$")) ++failures;
    return failures == 0 ? 0 : 1;
}
