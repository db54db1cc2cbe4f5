/*
 * Builds a scene file's protobuf message in memory and turns it into the bytes that a reader can
 * load. Texts live once in the file's string cache, and nodes and properties refer to them by
 * index, so names go through text() before they are stored. Work starts at root(), hangs children
 * from it with add() or embed(), gives them keys and values, and ends with bytes().
 */
#pragma once

#include "game/proto/SceneProperties.h"
#include "game/proto/ZyrFile.pb.h"

#include <algorithm>
#include <string>

// A scene file in the making: its messages, with texts written out where the file counts them.
struct SceneFile {
    ZyreamInfo::ZyrFile file;

    explicit SceneFile(const std::string& rootClass = "QxNode") {
        text("");
        file.set_autoplaysequenceid(-1);
        root().set_classname(text(rootClass));
    }

    int text(const std::string& words) {
        // A text that is already stored keeps its index, so two nodes of class QxNode share one
        // entry. A new text goes to the end, and its index is the new size less one.
        auto& all = *file.mutable_stringcache();
        const auto found = std::find(all.begin(), all.end(), words);
        if (found != all.end()) return int(found - all.begin());
        file.add_stringcache(words);
        return file.stringcache_size() - 1;
    }

    ZyreamInfo::Node& root() { return *file.mutable_root(); }
    ZyreamInfo::Node& add(ZyreamInfo::Node& parent, const std::string& className) {
        ZyreamInfo::Node& node = *parent.add_children();
        node.set_classname(text(className));
        return node;
    }
    // Known to scripts by this key.
    void key(ZyreamInfo::Node& node, const std::string& key) {
        node.set_nodekey(text(key));
        node.set_vorbelname(text(key));
    }
    // Target 1 is the file's root, 2 the owner.
    void member(ZyreamInfo::Node& node, const std::string& name, int target = 1) {
        node.set_membervarassignmenttype(target);
        node.set_membervarassignmentname(text(name));
    }

    ZyreamInfo::Value& set(ZyreamInfo::Node& node, const std::string& name, zyream::PropertyKind kind) {
        return fill(*node.add_properties(), name, kind);
    }
    ZyreamInfo::Value& custom(ZyreamInfo::Node& node, const std::string& name, zyream::PropertyKind kind) {
        return fill(*node.add_customproperties(), name, kind);
    }
    // A node that stands for another file.
    ZyreamInfo::Node& embed(ZyreamInfo::Node& parent, const std::string& name, const std::string& nodeKey = "") {
        ZyreamInfo::Node& node = add(parent, "ZYRFile");
        set(node, "zyrFile", zyream::PropertyKind::ZYRFile).set_intvalue(text(name));
        if (!nodeKey.empty()) key(node, nodeKey);
        return node;
    }

    std::string bytes() const { return file.SerializeAsString(); }

private:
    // The value comes back unfilled. The caller sets the field that suits the kind, as embed()
    // does with a text index in set_intvalue.
    ZyreamInfo::Value& fill(ZyreamInfo::Property& property, const std::string& name, zyream::PropertyKind kind) {
        property.set_name(text(name));
        property.set_type(int(kind));
        return *property.mutable_value();
    }
};
