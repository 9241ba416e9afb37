/*
 * Logs the failed expression with its place and returns 0.
 */
#include "Client/Fundus/Assert.h"

#include "Client/Scribo/Log.h"

int QKAssert(const wchar_t* expression, const wchar_t* file, int line) {
    LogError(L"{} does not hold at {}:{}", expression, file, line);
    return 0;
}
