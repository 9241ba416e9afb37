#pragma once

// Records a broken precondition in the log and goes on.
int QKAssert(const wchar_t* expression, const wchar_t* file, int line);

#define QK_FAIL(expression) QKAssert(expression, L"" __FILE__, __LINE__)
