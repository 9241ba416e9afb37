#pragma once

// How a request names what it plays.
enum class OpenType { None = 0, LiveProgram = 1, Video = 8, Cover = 9, LocalFile = 10 };
