/*
 * Feeds pixelsOf the first bytes of several formats and checks its answer: a number, infinity
 * where the bytes break off before the size, or undefined for what browsers don't draw.
 */
import { expect, test } from "vitest";
import { pixelsOf } from "./picture";

const bytes = (text: string) => Uint8Array.from(text, (letter) => letter.charCodeAt(0));
/**
 * The two bytes of 0x55f0, or 22,000, high byte first as PNG and JPEG store them. GIF wants them
 * swapped, and the WebP row holds 0x55ef because that header stores one less than the side.
 */
const [width, height] = ["\x55\xf0", "\x55\xf0"];
const SIDE = 0x55f0;
const avif = `AAAAIGZ0eXBhdmlmAAAAAGF2aWZtaWYxbWlhZk1BMUIAAADybWV0YQAAAAAAAAAoaGRscgAAAAAAAAAAcGljdAAAAAAAAAAAAAAA
AGxpYmF2aWYAAAAADnBpdG0AAAAAAAEAAAAeaWxvYwAAAABEAAABAAEAAAABAAABGgAAAB0AAAAoaWluZgAAAAAAAQAAABppbmZlAgAAAAABAABh
djAxQ29sb3IAAAAAamlwcnAAAABLaXBjbwAAABRpc3BlAAAAAAAAAAIAAAACAAAAEHBpeGkAAAAAAwgICAAAAAxhdjFDgQ0MAAAAABNjb2xybmNs
eAACAAIAAYAAAAAXaXBtYQAAAAAAAAABAAEEAQKDBAAAACVtZGF0EgAKCBgANogQEAwgMg8f8D///8WfhwB8+ErK42A=`;

test.each([
  ["a PNG", `\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0${width}\0\0${height}`, SIDE ** 2],
  [
    "a JPEG, whose camera put a small one before it",
    `\xff\xd8\xff\xe1\0\x0c\xff\xd8\xff\xc0\0\x0b\x08\0\x01\0\xff\xc2\0\x11\x08${height}${width}`,
    SIDE ** 2,
  ],
  [
    "a GIF larger than it says at first",
    `GIF89a\x01\0\x01\0\x80\0\0abcdef\x21\xf9\x04abcd\0\x2c\0\0\0\0\xf0\x55\xf0\x55`,
    SIDE ** 2,
  ],
  ["a WebP", `RIFFsizeWEBPVP8Xsize\0\0\0\0\xef\x55\0\xef\x55\0`, SIDE ** 2],
  ["an AVIF", atob(avif.replace(/\s/g, "")), 4],
  ["a picture that ends too soon", "\x89PNG\r\n\x1a\n", Number.POSITIVE_INFINITY],
  ["a film", "\0\0\0\x18ftypmp42\0\0\0\0mp42isom", undefined],
  ["a PDF", "%PDF-1.7", undefined],
])("%s", (_what, text, pixels) => {
  expect(pixelsOf(bytes(text))).toBe(pixels);
});
