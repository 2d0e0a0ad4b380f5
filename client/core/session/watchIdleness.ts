import {
  idleLimitFrom,
  isIdleExpired,
  lastActivityOf,
  readLastActivity,
  writeLastActivity,
} from '#client/core/session/sessionActivity.ts'
import type { SessionActivity } from '#common/account/session.ts'

const ACTIVITY_EVENTS = ['pointerdown', 'pointermove', 'keydown', 'touchstart', 'wheel']
const PRESENCE_EVENTS = ['focus', 'blur', 'visibilitychange', 'ririda:native-app-state']
const MIN_ACTIVITY_REPORT_INTERVAL_MS = 60_000
const MAX_IDLE_CHECK_INTERVAL_MS = 300_000
/** A browser's timer that is set for longer rings at once. */
const LONGEST_TIMER_MS = 2 ** 31 - 1

interface Service {
  activity: () => Promise<SessionActivity>
  recordActivity: () => Promise<SessionActivity>
}

/**
 * Calls `onIdle` when nobody has done anything for too long: in no tab of this browser and, as far as the server knows, on
 * no other way into the same session. Answers how to stop.
 */
export function watchIdleness(idleLimitMs: number, service: Service, onIdle: () => void) {
  let limit = idleLimitMs
  let isStopped = false
  let isAsking = false
  let isReporting = false
  let reportedAt = 0
  let wasPresent = false
  let timer: ReturnType<typeof setTimeout>
  let interval: ReturnType<typeof setInterval>
  if (!readLastActivity()) writeLastActivity()

  const isExpired = () => isIdleExpired(readLastActivity(), Date.now(), limit)

  function schedule() {
    clearTimeout(timer)
    const rest = (readLastActivity() || Date.now()) + limit - Date.now()
    timer = setTimeout(() => (isExpired() ? void ask() : schedule()), Math.min(Math.max(rest, 0), LONGEST_TIMER_MS))
  }

  function heed(activity: SessionActivity) {
    if (isStopped) return
    const earlier = limit
    limit = idleLimitFrom(activity, limit)
    if (limit !== earlier) lookAtIntervals() // whoever reads on must count before a shorter limit is over
    writeLastActivity(lastActivityOf(activity))
    schedule()
  }

  async function ask() {
    if (isAsking) return
    isAsking = true
    await service.activity().then(heed, () => {})
    isAsking = false
    if (isStopped) return
    if (isExpired()) onIdle()
    else schedule()
  }

  async function count() {
    if (isReporting || Date.now() - reportedAt < Math.min(MIN_ACTIVITY_REPORT_INTERVAL_MS, limit / 3)) return
    if (isExpired()) return ask()
    reportedAt = Date.now()
    writeLastActivity()
    isReporting = true
    await service.recordActivity().then(heed, () => {})
    isReporting = false
  }

  const isVisible = () =>
    document.visibilityState === 'visible' && document.documentElement.dataset.nativeActive !== 'false'
  const onActivity = (event: Event) => {
    if (event.isTrusted && isVisible()) void count()
  }
  /** Who reads is there as well, and so is who has just left. */
  const notePresence = () => {
    const isPresent = isVisible() && document.hasFocus()
    if (isPresent || wasPresent) void count()
    wasPresent = isPresent
  }

  function lookAtIntervals() {
    clearInterval(interval)
    interval = setInterval(notePresence, Math.min(Math.max(limit / 3, 5000), MAX_IDLE_CHECK_INTERVAL_MS))
  }

  const options = { capture: true, passive: true }
  for (const name of ACTIVITY_EVENTS) window.addEventListener(name, onActivity, options)
  for (const name of PRESENCE_EVENTS) window.addEventListener(name, notePresence, options)
  lookAtIntervals()
  schedule()

  return () => {
    isStopped = true
    clearTimeout(timer)
    clearInterval(interval)
    for (const name of ACTIVITY_EVENTS) window.removeEventListener(name, onActivity, options)
    for (const name of PRESENCE_EVENTS) window.removeEventListener(name, notePresence, options)
  }
}
