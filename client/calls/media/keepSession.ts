import { authService } from '#client/core/session/authService.ts'

const EVERY_MS = 60_000

/**
 * Whoever talks is there, though they touch nothing for an hour, or show the others another program: no rule about idle
 * sessions ends their call. Answers how to stop.
 */
export function keepSession() {
  const timer = setInterval(() => void authService.recordActivity().catch(() => {}), EVERY_MS)
  return () => clearInterval(timer)
}
