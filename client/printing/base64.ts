export function bytesToBase64(bytes: Uint8Array): string {
  let text = "";
  // A call takes a limited number of arguments, and a page image is larger than that.
  for (let start = 0; start < bytes.length; start += 0x8000) {
    text += String.fromCharCode(...bytes.subarray(start, start + 0x8000));
  }
  return btoa(text);
}
