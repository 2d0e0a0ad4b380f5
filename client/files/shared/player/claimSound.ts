let pausePlaying: (() => void) | undefined

/** Two at once are noise: whoever makes a sound, or records one, ends the other. `pause` ends it in turn. */
export function claimSound(pause?: () => void) {
  if (pause && pause === pausePlaying) return
  pausePlaying?.()
  pausePlaying = pause
}
