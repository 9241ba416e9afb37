/*
 * Keeps one count for the whole program, starting at 0.
 */
#include "Windows/Cursor.h"

int ShowCursor(BOOL show) {
    static int count = 0;
    return count += show ? 1 : -1;
}
