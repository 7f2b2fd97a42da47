/** Printers on this very device, held open for the life of the page. */
export function hasDeviceLink(_protocol: string): boolean {
  return false;
}
