/*
 * Finds a path over nodes that a subclass links and estimates. Each search takes a new number, so
 * nodes marked with an older one count as unopened. It opens the source, expands the cheapest open
 * node until that is the destination, then follows the father links back. Node records, heap and
 * step buffer are shared by successive searches.
 */
#include "zone/model/paths/rts_astar.h"

#include <algorithm>
#include <functional>

namespace tarvex::zone {

namespace {
/// The source is entered from itself, which costs as much as a straight step.
constexpr float kSourcePriority = 10;
}  // namespace

RTSAstar::RTSAstar(int nodeCount) : all_tmp_node(nodeCount) {}

std::vector<RTSAstar::MapNode> RTSAstar::findPath(MapNode src, MapNode dst) {
    if (src == dst) return {};
    ++search_;
    openedCount_ = 0;
    src_open_list.clear();
    Open({src, kSourcePriority}, src, dst);
    while (!src_open_list.empty()) {
        const MapNode current = TakeMinF();
        // Also from the destination: the costs left on its neighbours carry into later searches.
        steps_.clear();
        Nexts(current, steps_);
        for (const Step& step : steps_) {
            if (all_tmp_node[step.to].search != search_) Open(step, current, dst);
        }
        if (current == dst) return TraceBack(src, dst);
    }
    return {};
}

void RTSAstar::Open(Step step, MapNode father, MapNode dst) {
    // The source is its own father, so its leftover cost is read here before the next line
    // overwrites it: 10 from one search becomes 20 in the next.
    const float cost = all_tmp_node[father].s_g + step.priority;
    all_tmp_node[step.to] = {search_, father, cost};
    src_open_list.push_back({cost + getDistance(step.to, dst), openedCount_++, step.to});
    std::push_heap(src_open_list.begin(), src_open_list.end(), std::greater{});
}

RTSAstar::MapNode RTSAstar::TakeMinF() {
    std::pop_heap(src_open_list.begin(), src_open_list.end(), std::greater{});
    const MapNode node = src_open_list.back().node;
    src_open_list.pop_back();
    return node;
}

std::vector<RTSAstar::MapNode> RTSAstar::TraceBack(MapNode src, MapNode dst) const {
    std::vector<MapNode> path;
    // Ends because each node is opened once per search, by a father opened earlier.
    for (MapNode node = dst; node != src; node = all_tmp_node[node].s_father) path.push_back(node);
    std::ranges::reverse(path);
    return path;
}

}  // namespace tarvex::zone
