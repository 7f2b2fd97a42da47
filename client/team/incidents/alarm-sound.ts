/** Three pairs of tones, louder than a kitchen. Browsers stay silent until the page was touched once. */
export function soundAlarm() {
  navigator.vibrate?.([400, 150, 400, 150, 400]);
  try {
    const context = new AudioContext();
    const start = context.currentTime + 0.05;
    const gain = context.createGain();
    gain.gain.value = 0.25;
    gain.connect(context.destination);
    for (let pair = 0; pair < 3; pair += 1) {
      for (const [half, hz] of [880, 660].entries()) {
        const tone = context.createOscillator();
        tone.type = "square";
        tone.frequency.value = hz;
        tone.connect(gain);
        tone.start(start + pair * 0.6 + half * 0.25);
        tone.stop(start + pair * 0.6 + half * 0.25 + 0.22);
      }
    }
    setTimeout(() => context.close().catch(() => undefined), 3000);
  } catch {
    // The alarm is on the screen all the same.
  }
}
