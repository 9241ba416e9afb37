// Writes pictures to files. Any thread.
#pragma once

#include "Windows/Graphics.h"

enum class PictureFormat { Jpeg, Png };

// Alpha is dropped. The file is written beside its place first, so an older one stays unless the answer is true.
bool SaveBitmapFile(const Picture& picture, PictureFormat format, const wchar_t* path);
