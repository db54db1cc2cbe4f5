// What scripts do with the variables and lists that outlive a run.

#include "game/zyream/script/BTManger.h"
#include "game/zyream/script/ScriptNumbers.h"
#include "game/zyream/script/VorbelZyrManager.h"
#include "game/zyream/script/ZyrBehaviacTree.h"

#include <algorithm>
#include <cmath>

using zyream::readNumber;

namespace zyr {

float ZyrBehaviacTree::getCoderFloat(Text name) {
    return readNumber(getCoderString(name));
}

std::string ZyrBehaviacTree::getCoderString(Text name) {
    return ask([&](VorbelErrorInfo& error) { return _manager->getCoderString(name, error); });
}

void ZyrBehaviacTree::setCoderDataVar(Text block, Text name, Text value) {
    onTreeStepStart(block);
    _manager->setCoderDataVar(name, value);
}

float ZyrBehaviacTree::getCustomFloat(Text name) {
    return readNumber(getCustomString(name));
}

std::string ZyrBehaviacTree::getCustomString(Text name) {
    return ask([&](VorbelErrorInfo& error) { return _manager->getCustomString(name, error); });
}

void ZyrBehaviacTree::setCustomDataVar(Text block, Text name, Text value) {
    onTreeStepStart(block);
    _manager->setCustomDataVar(name, value);
}

void ZyrBehaviacTree::addCustomDataVar(Text block, Text name, float amount) {
    onTreeStepStart(block);
    VorbelErrorInfo error;
    const float sum = readNumber(_manager->getCustomString(name, error)) + amount;
    processError(block, error);
    const float cut = float(std::trunc(double(sum * 1000000)) / 1000000);
    _manager->setCustomDataVar(name, zyream::numberText(cut));
}

float ZyrBehaviacTree::getGlobalFloat(Text name) {
    return readNumber(getGlobalString(name));
}

std::string ZyrBehaviacTree::getGlobalString(Text name) {
    return ask([&](VorbelErrorInfo& error) { return BTManger::getInstance()->getGlobalDataVar(name, error); });
}

void ZyrBehaviacTree::setGlobalDataVar(Text block, Text name, Text value) {
    onTreeStepStart(block);
    BTManger::getInstance()->setGlobalDataVar(name, value);
}

void ZyrBehaviacTree::globalListVarAdd(Text block, Text list, Text value) {
    onTreeStepStart(block);
    _manager->listVarAdd(list, value);
}

float ZyrBehaviacTree::globalListVarCount(Text list) {
    return float(_manager->getList(list).size());
}

void ZyrBehaviacTree::globalListVarDeleteAll(Text block, Text list) {
    onTreeStepStart(block);
    _manager->listVarDeleteAll(list);
}

void ZyrBehaviacTree::globalListVarDeleteOne(Text block, Text list, int index) {
    onTreeStepStart(block);
    VorbelErrorInfo error;
    _manager->listVarDeleteOne(list, index, error);
    processError(block, error);
}

float ZyrBehaviacTree::globalListVarFindValueID(Text list, Text value) {
    return float(ask([&](VorbelErrorInfo& error) { return _manager->listVarFindValueID(list, value, error); }));
}

bool ZyrBehaviacTree::globalListVarHasValue(Text list, Text value) {
    return _manager->listVarHasValue(list, value);
}

std::string ZyrBehaviacTree::globalListVarIndexValue(Text list, int index) {
    return ask([&](VorbelErrorInfo& error) { return _manager->listVarIndexValue(list, index, error); });
}

void ZyrBehaviacTree::globalListVarInsertBefore(Text block, Text list, int index, Text value) {
    onTreeStepStart(block);
    VorbelErrorInfo error;
    _manager->listVarInsertBefore(list, index, value, error);
    processError(block, error);
}

void ZyrBehaviacTree::globalListVarReplace(Text block, Text list, int index, Text value) {
    onTreeStepStart(block);
    VorbelErrorInfo error;
    _manager->listVarReplace(list, index, value, error);
    processError(block, error);
}

}   // namespace zyr
