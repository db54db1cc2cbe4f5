// What scripts do with the variables and lists that outlive a run.

#include "game/zyream/script/BTManger.h"
#include "game/zyream/script/ScriptNumbers.h"
#include "game/zyream/script/VorbelZyrManager.h"
#include "game/zyream/script/ZyrBehaviacTree.h"

#include <algorithm>
#include <cmath>

namespace zyr {

float ZyrBehaviacTree::getCoderFloat(Text name) {
    // ask supplies the error that the manager fills when it has no such variable, and passes the
    // value through.
    return ask([&](VorbelErrorInfo& error) { return _manager->getCoderFloat(name, error); });
}

std::string ZyrBehaviacTree::getCoderString(Text name) {
    return ask([&](VorbelErrorInfo& error) { return _manager->getCoderString(name, error); });
}

void ZyrBehaviacTree::setCoderDataVar(Text block, Text name, Text value) {
    // Setting a variable has no error to fill, so this needs no step; the other setters here do
    // the same.
    onTreeStepStart(block);
    _manager->setCoderDataVar(name, value);
}

float ZyrBehaviacTree::getCustomFloat(Text name) {
    return ask([&](VorbelErrorInfo& error) { return _manager->getCustomFloat(name, error); });
}

std::string ZyrBehaviacTree::getCustomString(Text name) {
    return ask([&](VorbelErrorInfo& error) { return _manager->getCustomString(name, error); });
}

void ZyrBehaviacTree::setCustomDataVar(Text block, Text name, Text value) {
    onTreeStepStart(block);
    _manager->setCustomDataVar(name, value);
}

void ZyrBehaviacTree::addCustomDataVar(Text block, Text name, float amount) {
    step(block, [&](VorbelErrorInfo& error) {
        // An error doesn't end the step: the sum is still stored, built on whatever number came
        // back with it.
        const float sum = _manager->getCustomFloat(name, error) + amount;
        // Cuts to six decimals, as many as numberText writes. A sum of -0.0000001 becomes -0.1,
        // then -0 by trunc; adding 0.f makes that a plain 0, so that "0.000000" is stored and not
        // "-0.000000".
        const float cut = float(std::trunc(double(sum * 1000000)) / 1000000) + 0.f;   // never "-0"
        _manager->setCustomDataVar(name, zyream::numberText(cut));
    });
}

float ZyrBehaviacTree::getGlobalFloat(Text name) {
    // Global variables are read as text, so the number is parsed here. A missing one is noted on
    // the way through getGlobalString.
    return zyream::readNumber(getGlobalString(name));
}

std::string ZyrBehaviacTree::getGlobalString(Text name) {
    // Global variables live in the BTManger instance, not in this tree's manager, so trees with
    // different managers share them.
    return ask([&](VorbelErrorInfo& error) { return BTManger::getInstance()->getGlobalDataVar(name, error); });
}

void ZyrBehaviacTree::setGlobalDataVar(Text block, Text name, Text value) {
    onTreeStepStart(block);
    BTManger::getInstance()->setGlobalDataVar(name, value);
}

void ZyrBehaviacTree::globalListVarAdd(Text block, Text list, Text value) {
    // Despite the word global in their names, the list calls all go to this tree's manager and not
    // to BTManger.
    onTreeStepStart(block);
    _manager->listVarAdd(list, value);
}

float ZyrBehaviacTree::globalListVarCount(Text list) {
    return _manager->listVarCount(list);
}

void ZyrBehaviacTree::globalListVarDeleteAll(Text block, Text list) {
    onTreeStepStart(block);
    _manager->listVarDeleteAll(list);
}

void ZyrBehaviacTree::globalListVarDeleteOne(Text block, Text list, int index) {
    // The calls that take an index go through step or ask, because the index can lie outside the
    // list; adding, counting and clearing can't fail that way.
    step(block, [&](VorbelErrorInfo& error) { _manager->listVarDeleteOne(list, index, error); });
}

float ZyrBehaviacTree::globalListVarFindValueID(Text list, Text value) {
    // The index is a whole number and becomes a float for the script, exact up to 16777216.
    return float(ask([&](VorbelErrorInfo& error) { return _manager->listVarFindValueID(list, value, error); }));
}

bool ZyrBehaviacTree::globalListVarHasValue(Text list, Text value) {
    // The sure way to ask whether a value is there, since an index of 0 also stands for the first
    // entry.
    return _manager->listVarHasValue(list, value);
}

std::string ZyrBehaviacTree::globalListVarIndexValue(Text list, int index) {
    return ask([&](VorbelErrorInfo& error) { return _manager->listVarIndexValue(list, index, error); });
}

void ZyrBehaviacTree::globalListVarInsertBefore(Text block, Text list, int index, Text value) {
    // The entry at index and those after it move up by one, so indexes that a script has kept may
    // then point elsewhere.
    step(block, [&](VorbelErrorInfo& error) { _manager->listVarInsertBefore(list, index, value, error); });
}

void ZyrBehaviacTree::globalListVarReplace(Text block, Text list, int index, Text value) {
    step(block, [&](VorbelErrorInfo& error) { _manager->listVarReplace(list, index, value, error); });
}

}   // namespace zyr
