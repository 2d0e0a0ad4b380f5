import { authService } from '#client/core/session/authService.ts'

const EVERY_MS = 60_000

/**
 * Whoever talks or shows their screen is there, though they touch nothing for an hour, or work in another program: no rule about
 * idle sessions ends that. Answers how to stop.
 */
export function keepSession() {
  const timer = setInterval(() => void authService.recordActivity().catch(() => {}), EVERY_MS)
  return () => clearInterval(timer)
}
