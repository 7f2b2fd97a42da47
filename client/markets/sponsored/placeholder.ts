/** A plain picture with a caption, where an advertiser's own doesn't load. */
export function placeholderPicture(width: number, height: number, caption: string) {
  const size = Math.round(Math.min(height / 3, (width / Math.max(caption.length, 4)) * 1.4));
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}"><rect width="100%" height="100%" fill="#e2e8f0"/><text x="50%" y="50%" dominant-baseline="central" text-anchor="middle" font-family="sans-serif" font-size="${size}" fill="#475569">${caption}</text></svg>`;
  return `data:image/svg+xml,${encodeURIComponent(svg)}`;
}
