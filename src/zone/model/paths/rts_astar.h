#pragma once

#include <cstdint>
#include <vector>

namespace tarvex::zone {

/// Best-first search over a graph whose nodes are numbered from 0; a subclass supplies the graph.
///
/// Where units walk decides battles, so the search's habits are part of the game: among open nodes of equal cost the
/// one opened first is taken, an open node is never re-costed, and costs are not reset between searches (which shows
/// in how float sums round). One search at a time; a search allocates only its result.
class RTSAstar {
public:
    using MapNode = int32_t;

    explicit RTSAstar(int nodeCount);
    virtual ~RTSAstar() = default;

    /// The nodes after `src` up to and including `dst`; empty when both are the same or there is no way.
    std::vector<MapNode> findPath(MapNode src, MapNode dst);

protected:
    /// One move to a neighbouring node.
    struct Step {
        MapNode to;
        float priority;  ///< The cost of the move.
    };

    /// Appends the moves possible from `node`, in the order in which they are to be tried.
    virtual void Nexts(MapNode node, std::vector<Step>& steps) const = 0;
    /// The estimated cost from `node` to `target`.
    virtual float getDistance(MapNode node, MapNode target) const = 0;

private:
    /// What the searches know of one node.
    struct TempMapNode {
        uint32_t search = 0;  // the last search that opened the node, so that nothing needs clearing
        MapNode s_father = 0;
        float s_g = 0;  // cost so far
    };

    struct OpenNode {
        float s_f;       // cost so far plus estimate
        uint32_t order;  // of opening
        MapNode node;

        bool operator>(const OpenNode& other) const { return s_f != other.s_f ? s_f > other.s_f : order > other.order; }
    };

    void Open(Step step, MapNode father, MapNode dst);
    MapNode TakeMinF();
    std::vector<MapNode> TraceBack(MapNode src, MapNode dst) const;

    std::vector<TempMapNode> all_tmp_node;
    std::vector<OpenNode> src_open_list;  // a heap, cheapest on top
    std::vector<Step> steps_;
    uint32_t search_ = 0;
    uint32_t openedCount_ = 0;
};

}  // namespace tarvex::zone
