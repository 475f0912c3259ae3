"""Paints SVG as PNG, inside this process: for most pictures a program of their own would take longer to start."""

import ctypes
import functools
import locale
import math
import os

from job import MediaError

RSVG, CAIRO, GOBJECT = "librsvg-2.so.2", "libcairo.so.2", "libgobject-2.0.so.0"
ARGB32 = 0


class Handle(ctypes.c_void_p):
    """Something that a library made."""


class Rectangle(ctypes.Structure):
    _fields_ = [(name, ctypes.c_double) for name in ("x", "y", "width", "height")]


class Fault(ctypes.Structure):
    _fields_ = [("domain", ctypes.c_uint32), ("code", ctypes.c_int), ("message", ctypes.c_char_p)]


@functools.cache
def libraries() -> tuple:
    locale.setlocale(locale.LC_CTYPE, "C.UTF-8")  # or words would get the signs of the player's country
    try:
        rsvg, cairo, gobject = (ctypes.CDLL(name) for name in (RSVG, CAIRO, GOBJECT))
    except OSError as error:
        raise MediaError(f"{error} (tools/packages.txt lists what to install)") from None
    for make in (rsvg.rsvg_handle_new_from_data, cairo.cairo_image_surface_create, cairo.cairo_create):
        make.restype = Handle
    return rsvg, cairo, gobject


def paint(source: str) -> bytes:
    rsvg, cairo, gobject = libraries()
    fault = ctypes.POINTER(Fault)()

    def check(result):
        if not result:
            raise MediaError(fault.contents.message.decode("utf-8", "replace") if fault else "no message")
        return result

    text = source.encode()
    drawing = check(rsvg.rsvg_handle_new_from_data(text, ctypes.c_size_t(len(text)), ctypes.byref(fault)))
    width, height = ctypes.c_double(), ctypes.c_double()
    rsvg.rsvg_handle_get_intrinsic_size_in_pixels(drawing, ctypes.byref(width), ctypes.byref(height))
    surface = cairo.cairo_image_surface_create(ARGB32, math.ceil(width.value), math.ceil(height.value))
    canvas = cairo.cairo_create(surface)
    try:
        window = Rectangle(0, 0, width, height)
        check(rsvg.rsvg_handle_render_document(drawing, canvas, ctypes.byref(window), ctypes.byref(fault)))
        # Not through a function of ours, which the library would call: Ctrl+C would be lost in it.
        with open(os.memfd_create("picture"), "rb") as png:
            if cairo.cairo_surface_write_to_png(surface, f"/proc/self/fd/{png.fileno()}".encode()) != 0:
                raise MediaError("the picture cannot be written")
            return png.read()
    finally:
        cairo.cairo_destroy(canvas)
        cairo.cairo_surface_destroy(surface)
        gobject.g_object_unref(drawing)
