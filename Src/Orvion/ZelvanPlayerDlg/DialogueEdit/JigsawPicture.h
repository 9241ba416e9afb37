// The jigsaw as one picture: screenshots one below the other, whole or only their subtitle band.
#pragma once

#include "Client/Larder/Dialogue.h"
#include "Windows/Graphics.h"

#include <span>

namespace Dialogue {

struct JigsawPiece {
    Line line;
    bool expanded = false;
};

// The height is that of tiles of `tileSize`, scaled to the picture's width. No pixels when no line has a picture.
Picture ComposeJigsaw(std::span<const JigsawPiece> pieces, SIZE tileSize, double subtitleRatio);

}  // namespace Dialogue
