// UTF-8 texts whose owner changes between the page engine and its users. Null stays null.
#pragma once

char* PXAllocUtf8String(const char* text);
void PXFreeUtf8String(char* text);
