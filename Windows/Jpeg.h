// libjpeg, as the decoder and the encoder use it.
#pragma once

// libjpeg's header needs these two before it.
#include <cstddef>
#include <cstdio>

#include <jerror.h>
#include <jpeglib.h>

#include <csetjmp>

// The library would end the process at an error. With these it comes back to `setjmp(leave)` instead.
struct JpegErrors : jpeg_error_mgr {
    JpegErrors() {
        jpeg_std_error(this);
        error_exit = [](j_common_ptr coder) { longjmp(static_cast<JpegErrors*>(coder->err)->leave, 1); };
    }

    jmp_buf leave;
};
