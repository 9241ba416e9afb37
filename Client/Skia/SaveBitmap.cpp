/*
 * Encodes a picture as JPEG or PNG and puts the bytes at the given path by way of a neighbouring
 * file that is then renamed.
 */
#include "Client/Skia/SaveBitmap.h"

#include "Windows/Files.h"

#include <fstream>

bool SaveBitmapFile(const Picture& picture, PictureFormat format, const wchar_t* path) {
    constexpr int kJpegQuality = 75;
    const std::string bytes =
        format == PictureFormat::Jpeg ? EncodeJpeg(picture, kJpegQuality) : EncodePng(picture, Transparency::Drop);
    if (bytes.empty()) return false;
    const std::wstring part = std::wstring(path) + L".part";
    std::ofstream file(NativePath(part.c_str()), std::ios::binary);
    file << bytes;
    file.close();
    // The stream keeps the failure of any earlier step, opening, writing or closing, so this one
    // test stops the rename after each of them.
    if (file && MoveFileExW(part.c_str(), path, MOVEFILE_REPLACE_EXISTING)) return true;
    DeleteFileW(part.c_str());
    return false;
}
