#pragma once

constexpr const wchar_t* kQuotePage = L"https://quotes.example/poster";
