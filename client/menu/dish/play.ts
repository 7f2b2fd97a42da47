/** Browsers play on their own only what is muted; the promise fails when one refuses. */
export async function playFromStart(video: HTMLVideoElement | null) {
  if (!video) return;
  video.muted = true;
  video.playsInline = true;
  video.currentTime = 0;
  await video.play();
}
