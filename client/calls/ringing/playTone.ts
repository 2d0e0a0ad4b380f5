/** Beeps until it is stopped: at whoever is called, and more quietly at whoever calls. */
export function playTone({ volume, everyMs }: { volume: number; everyMs: number }) {
  const context = new AudioContext()
  function beep() {
    // Browsers play nothing before the person has touched the page.
    if (context.state === 'suspended') void context.resume().catch(() => {})
    const now = context.currentTime
    const gain = context.createGain()
    gain.gain.setValueAtTime(0.0001, now)
    gain.gain.exponentialRampToValueAtTime(volume, now + 0.02)
    gain.gain.exponentialRampToValueAtTime(0.0001, now + 0.45)
    gain.connect(context.destination)
    for (const frequency of [660, 880]) {
      const oscillator = new OscillatorNode(context, { frequency })
      oscillator.connect(gain)
      oscillator.start(now)
      oscillator.stop(now + 0.45)
    }
  }
  beep()
  const timer = setInterval(beep, everyMs)
  return () => {
    clearInterval(timer)
    void context.close().catch(() => {})
  }
}
