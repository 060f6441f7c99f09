#include "bench.h"

// Runs every group, or those whose names contain one of the arguments.
int main(int argc, char** argv)
{
    std::printf("%-32s %9s %15s %15s %7s\n", "", "length", "yrks", "instead", "ratio");
    for (const auto& group : bench::Group::all()) {
        const auto asked = [&](const char* word) { return group.first.find(word) != std::string::npos; };
        if (argc == 1 || std::any_of(argv + 1, argv + argc, asked)) group.second();
    }
    std::printf("%d slower\n", bench::slower);
}
