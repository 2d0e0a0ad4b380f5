import { readPreference, writePreference } from '#client/core/device/usePreference.ts'

/** How far somebody has watched a clip. */
interface ClipProgressEntry {
  id: string
  seconds: number
  /** In milliseconds since 1970. */
  updated: number
}

const MOST = 80
/** Who has seen less than this, or all but the last second, begins anew. */
const BEGUN_SECONDS = 2
const LEFT_SECONDS = 1

const keyOf = (userId: string, workspaceId: string) =>
  `ririda.clip-progress:${encodeURIComponent(userId)}:${encodeURIComponent(workspaceId)}`

const readEntries = (stored: unknown) =>
  (Array.isArray(stored) ? (stored as Partial<ClipProgressEntry>[]) : []).filter(
    (entry): entry is ClipProgressEntry => typeof entry?.id === 'string' && Number(entry.seconds) > 0,
  )

export const readClipProgress = (userId: string, workspaceId: string) =>
  readPreference(keyOf(userId, workspaceId), readEntries)

export function saveClipProgress(userId: string, workspaceId: string, clipId: string, at: number, duration: number) {
  if (!userId || !workspaceId || !clipId || !Number.isFinite(at) || !Number.isFinite(duration)) return
  const seconds = Math.floor(at)
  const others = readClipProgress(userId, workspaceId).filter(({ id }) => id !== clipId)
  const isHalfWay = seconds >= BEGUN_SECONDS && seconds < duration - LEFT_SECONDS
  const entries = isHalfWay ? [{ id: clipId, seconds, updated: Date.now() }, ...others] : others
  writePreference(keyOf(userId, workspaceId), entries.slice(0, MOST))
}
