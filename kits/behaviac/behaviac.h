#pragma once

// Behaviour trees: small programs in files that tell a character, a button or a gesture what to do.
//
// The game derives its classes from Agent, describes their fields and methods with AgentMeta, and
// runs their trees a tick at a time. Everything happens on the engine's thread.

#include "kits/behaviac/Agent.h"
#include "kits/behaviac/AgentMeta.h"
#include "kits/behaviac/Context.h"
#include "kits/behaviac/Files.h"
#include "kits/behaviac/Log.h"
#include "kits/behaviac/TreeReader.h"
#include "kits/behaviac/Workspace.h"
