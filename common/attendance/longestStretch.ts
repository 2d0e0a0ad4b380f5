/** Nobody works longer at a stretch, unless a shift says so: whatever still runs was forgotten. */
export const LONGEST_STRETCH_MS = 16 * 3_600_000
