// Objects that the modules of the process share without knowing each other.
#pragma once

#include "Client/DataReport/DataReport.h"

// Four places; the first module that asks makes them and all later ones find the same.
void** GetProcessObjectRegistry();

// The object in place 1, or null. Whoever publishes it stores an IDataReport*.
IDataReport* GetDataReport();
