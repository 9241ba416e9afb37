/*
 * Copies with `strdup`, whose memory must go back through `free`.
 */
#include "Client/Plexa/Texts.h"

#include <cstdlib>
#include <cstring>

char* PXAllocUtf8String(const char* text) {
    return text ? strdup(text) : nullptr;
}

void PXFreeUtf8String(char* text) {
    std::free(text);
}
