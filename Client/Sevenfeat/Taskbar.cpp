/*
 * Registers one shared object for the class; `ITaskbar` already defines its methods.
 */
#include "Client/Sevenfeat/Taskbar.h"

#include "Client/SharedObject.h"

namespace {

class Taskbar final : public IUnknownImpl<ITaskbar> {};

const bool registered = (Standin::RegisterModule(ITaskbar::Library, {}, {{ITaskbar::ClassId, GiveSharedObject<Taskbar>}}), true);

}  // namespace
