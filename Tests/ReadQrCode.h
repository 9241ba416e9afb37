// What a common reader sees in a square picture; empty when it finds no code.
#pragma once

#include <zbar.h>

#include <functional>
#include <string>

inline std::string ReadQrCode(int side, const std::function<bool(int x, int y)>& isDark) {
    std::string grey;
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) grey += isDark(x, y) ? '\0' : '\xFF';
    zbar::ImageScanner scanner;
    scanner.set_config(zbar::ZBAR_NONE, zbar::ZBAR_CFG_ENABLE, 0);
    scanner.set_config(zbar::ZBAR_QRCODE, zbar::ZBAR_CFG_ENABLE, 1);
    zbar::Image image(side, side, "Y800", grey.data(), grey.size());
    scanner.scan(image);
    return image.symbol_begin() == image.symbol_end() ? "" : image.symbol_begin()->get_data();
}
