// Addresses of pictures that the example world draws when they are fetched. The same text always gives the same picture.
#pragma once

#include "Windows/Graphics.h"

#include <functional>

std::wstring CoverUrl(const std::wstring& title, SIZE size = {320, 180});  // a landscape with the title
std::wstring PortraitUrl(const std::wstring& name, SIZE size = {96, 96});
std::wstring BadgeUrl(const std::wstring& text, SIZE size = {72, 36});  // a word or a sign on a coloured plate

// The bytes of a PNG file, for servers with pictures of their own.
std::string DrawPng(SIZE size, const std::function<void(cairo_t* context)>& draw);
