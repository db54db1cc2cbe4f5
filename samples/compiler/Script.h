#pragma once

#include "game/proto/ZyrFile.pb.h"
#include "samples/compiler/Names.h"

#include <map>
#include <string>

namespace samples {

// Turns a scene's "script" into behaviour trees and enters them, with what starts each, into the script part of
// the scene file. The result holds the trees by file name.
//
//   "script": {"func 关闭面板": ["play out wait", "notify 成功关闭面板"],
//              "btn closeBtn": ["do 关闭面板"],
//              "msg 语言": [["if {arg 消息参数} = en", ["show english"], ["hide english"]]]}
//
// Values may hold {arg X}, a text given with the function, {var X} and {global X}, which code sets, and the
// places {x KEY} and {y KEY} of nodes on the screen. {flag X} is a condition of its own. samples/README.md
// lists the lines.
std::map<std::string, std::string> compileScript(const std::string& scene, const Value& script, const SceneNames& own,
                                                 const Names& names, ZyreamInfo::Vorbel& part);

}   // namespace samples
