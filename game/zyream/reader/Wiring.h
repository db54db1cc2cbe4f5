#pragma once

#include "engine/base/Value.h"
#include "engine/nodes/Node.h"

#include <string>
#include <vector>

// Which nodes an object knows by name (outlets), and which nodes call functions of its by name (callbacks).
//
// Reading a file ties both at once and leaves these lists empty: they hold what code adds. Lists of one kind run side
// by side. The nodes aren't kept.
namespace zyream {

struct Wiring {
    using Nodes = std::vector<engine::WeakPtr<engine::Node>>;
    engine::ValueList outletNames, callbackNames, callbackControlEvents;
    Nodes outletNodes, callbackNodes;
};

// Of the file's root.
class DocumentWiring {
public:
    void addDocumentOutletName(const std::string& name) { _document.outletNames.push_back(name); }
    void addDocumentOutletNode(engine::Node* node) { _document.outletNodes.push_back(node); }
    void addDocumentCallbackName(const std::string& name) { _document.callbackNames.push_back(name); }
    void addDocumentCallbackNode(engine::Node* node) { _document.callbackNodes.push_back(node); }
    void addDocumentCallbackControlEvents(int events) { _document.callbackControlEvents.push_back(events); }

    const engine::ValueList& getDocumentOutletNames() const { return _document.outletNames; }
    const Wiring::Nodes& getDocumentOutletNodes() const { return _document.outletNodes; }
    const engine::ValueList& getDocumentCallbackNames() const { return _document.callbackNames; }
    const Wiring::Nodes& getDocumentCallbackNodes() const { return _document.callbackNodes; }
    const engine::ValueList& getDocumentCallbackControlEvents() const { return _document.callbackControlEvents; }

private:
    Wiring _document;
};

// Of the object that the file was read for.
class OwnerWiring {
public:
    void addOwnerOutletName(const std::string& name) { _owner.outletNames.push_back(name); }
    void addOwnerOutletNode(engine::Node* node) { _owner.outletNodes.push_back(node); }
    void addOwnerCallbackName(const std::string& name) { _owner.callbackNames.push_back(name); }
    void addOwnerCallbackNode(engine::Node* node) { _owner.callbackNodes.push_back(node); }
    void addOwnerCallbackControlEvents(int events) { _owner.callbackControlEvents.push_back(events); }

    const engine::ValueList& getOwnerOutletNames() const { return _owner.outletNames; }
    const Wiring::Nodes& getOwnerOutletNodes() const { return _owner.outletNodes; }
    const engine::ValueList& getOwnerCallbackNames() const { return _owner.callbackNames; }
    const Wiring::Nodes& getOwnerCallbackNodes() const { return _owner.callbackNodes; }
    const engine::ValueList& getOwnerCallbackControlEvents() const { return _owner.callbackControlEvents; }

private:
    Wiring _owner;
};

}   // namespace zyream
