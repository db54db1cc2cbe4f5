/*
 * Walks through a model's JSON and answers the first fault it finds. findFault goes from the
 * outside in: the form of the text, the numbers of columns and classes, the kind of booster, the
 * length of its lists, then each tree. isTree needs the number of columns from the earlier steps
 * to judge the split indices. Later checks index into lists whose lengths the earlier ones have
 * compared, so their order matters.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/ModelFile.h"

#include "engine/base/Json.h"

#include <algorithm>
#include <charconv>

using engine::Json;

namespace ad::modelfile {

namespace {

constexpr int kMostColumns = 1000, kMostClasses = 100;

// Counts are written as texts. -1 for what is none.
int countOf(const Json& value) {
    const std::string& text = value.toText();
    // Stays -1 when from_chars finds no number or one too large for an int. "12" gives 12 and
    // "12x" gives -1, as the whole text must be used up. A minus sign is accepted, so callers
    // still check the lower bound.
    int count = -1;
    const char* end = text.data() + text.size();
    return std::from_chars(text.data(), end, count).ptr == end ? count : -1;
}

// `end` itself is excluded. The comparison is made in doubles, so a number beyond the range of int
// is turned away before anyone converts it.
bool isIndex(const Json& value, int first, int end) {
    return value.isNumber() && value.toDouble() >= first && value.toDouble() < end;
}

// Each way leads to later nodes only, so it ends in a leaf; and no two ways meet.
bool isTree(const Json& tree, int columns) {
    const int nodes = countOf(tree["tree_param"]["num_nodes"]);
    const Json &left = tree["left_children"], &right = tree["right_children"], &parents = tree["parents"];
    // Every list is read at each node's index below, so one that is shorter or longer than the
    // node count rules the tree out.
    const auto hasAllNodes = [&](const char* list) { return int(tree[list].size()) == nodes; };
    const auto lists = {"left_children", "right_children",   "parents",
                        "split_indices", "split_conditions", "default_left"};
    if (nodes < 1 || !std::ranges::all_of(lists, hasAllNodes)) return false;
    if (tree.has("split_type") && !hasAllNodes("split_type")) return false;
    if (tree["categories_nodes"].size() > 0) return false;   // all columns are numbers

    for (int node = 0; node < nodes; ++node) {
        const size_t at = size_t(node);
        if (tree["split_type"][at].toDouble() != 0) return false;
        if (node > 0 && !isIndex(parents[at], 0, node)) return false;
        // A node with -1 on both sides is a leaf. With -1 on one side only it goes on to the next
        // check and fails there.
        if (left[at].toDouble() == -1 && right[at].toDouble() == -1) continue;
        // The right child directly follows the left one, which must therefore stop one short of
        // the last node. In a tree of 7 nodes, node 2 may have its left child at 3 to 5 and its
        // right one at 4 to 6.
        if (!isIndex(left[at], node + 1, nodes - 1) || right[at].toDouble() != left[at].toDouble() + 1) return false;
        const size_t child = size_t(left[at].toInt());
        // A node names a single parent, so two nodes can't both claim the same child.
        if (parents[child].toInt() != node || parents[child + 1].toInt() != node) return false;
        if (!isIndex(tree["split_indices"][at], 0, columns)) return false;
    }
    return true;
}

}   // namespace

std::string findFault(std::string_view file) {
    // xgboost takes what begins otherwise for a binary form, and decodes no names: one could hide a second list.
    if (!file.starts_with('{') || file.find('\\') != file.npos) return "no model in plain JSON";
    const Json json = Json::parse(file);
    const Json& sizes = json["learner"]["learner_model_param"];
    // No classes at all is a valid count, unlike no columns. The trees then all belong to class 0,
    // which is why std::max(classes, 1) bounds the class below.
    const int columns = countOf(sizes["num_feature"]), classes = countOf(sizes["num_class"]);
    if (columns < 1 || columns > kMostColumns || classes < 0 || classes > kMostClasses) return "no model";

    const Json& booster = json["learner"]["gradient_booster"];
    const std::string& kind = booster["name"].toText();
    const bool isWeighted = kind == "dart";   // the same trees, with a weight for each
    if (!isWeighted && kind != "gbtree") return "the model has no trees";
    // The weighted kind keeps its trees one level deeper.
    const Json& model = isWeighted ? booster["gbtree"]["model"] : booster["model"];
    const Json::List &trees = model["trees"].toList(), &treeClasses = model["tree_info"].toList();
    if (countOf(model["gbtree_model_param"]["num_trees"]) != int(trees.size()) || treeClasses.size() != trees.size())
        return "the model's trees are miscounted";
    if (isWeighted && booster["weight_drop"].size() != trees.size()) return "the model's weights are miscounted";
    for (size_t i = 0; i < trees.size(); ++i) {
        // A tree's id must equal its place in the list.
        const bool isInPlace =
            trees[i]["id"].toDouble() == double(i) && isIndex(treeClasses[i], 0, std::max(classes, 1));
        if (!isInPlace || !isTree(trees[i], columns)) return "tree " + std::to_string(i) + " of the model is damaged";
    }
    return {};
}

}   // namespace ad::modelfile
