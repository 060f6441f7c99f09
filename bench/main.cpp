/*
 * Runs the registered benchmark groups in turn, or just those whose names match a command-line
 * word, under one table heading. What they measured is read from the shared bench::rows, so the
 * summary has to come after the last group. It prints how many rows fell below their goal and
 * lists up to five of them.
 */
#include "bench.h"

namespace {

void summarise(std::vector<bench::Row> rows)
{
    const std::size_t measured = rows.size();
    std::erase_if(rows, [](const auto& row) { return row.ratio >= row.goal; });
    // Ranked by the share of the goal reached: 4 of 6 (0.67) counts as worse than 0.9 of 1.
    std::sort(rows.begin(), rows.end(),
              [](const auto& a, const auto& b) { return a.ratio / a.goal < b.ratio / b.goal; });
    std::printf("%zu rows, %zu below their goal%s\n", measured, rows.size(), rows.empty() ? "" : "; the worst:");
    rows.resize(std::min<std::size_t>(rows.size(), 5));
    for (const auto& row : rows)
        std::printf("  %s at %zu: %.2f of %.2f\n", row.name.c_str(), row.size, row.ratio, row.goal);
}

} // namespace

// Runs every group, or those whose names contain one of the arguments.
int main(int argc, char** argv)
{
    std::printf("%-52s %9s %15s %15s %7s %7s\n", "", "length", "yrks", "instead", "ratio", "goal");
    int groups = 0;
    for (const auto& [name, run] : bench::Group::all()) {
        const auto asked = [&name = name](const char* word) { return name.find(word) != std::string::npos; };
        if (argc > 1 && std::none_of(argv + 1, argv + argc, asked)) continue;
        run();
        ++groups;
    }
    if (groups == 0) {
        std::puts("No group has such a name. There are:");
        for (const auto& group : bench::Group::all()) std::printf("  %s\n", group.first.c_str());
        return 1;
    }
    summarise(bench::rows);
}
