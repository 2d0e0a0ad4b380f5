import { useSyncExternalStore } from 'react'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { createPresenceReader, type PresenceMap } from '#client/ui/people/presence.ts'

/** Messages that come into view together are asked about together. */
const GATHER_MS = 300
const REFRESH_MS = 60_000

const shown = new Map<() => void, string>()
let presence: PresenceMap = {}
let asked = ''
let stop = () => {}
let timer: ReturnType<typeof setTimeout> | undefined

/** One question for all who are mentioned on the page, and none while nobody is. */
function ask() {
  timer = undefined
  const emails = [...new Set(shown.values())].toSorted()
  const workspaceId = getActiveWorkspaceId()
  const question = emails.length ? [workspaceId, ...emails].join(' ') : ''
  if (question === asked) return
  asked = question
  stop()
  const reader = createPresenceReader(workspaceId && emails.length ? [workspaceId] : [], emails, REFRESH_MS)
  stop = reader.subscribe(() => {
    presence = reader.getSnapshot()
    for (const tell of shown.keys()) tell()
  })
}

function follow(email: string, listener: () => void) {
  if (!email) return () => {}
  const tell = () => listener()
  shown.set(tell, email)
  timer ??= setTimeout(ask, GATHER_MS)
  return () => {
    shown.delete(tell)
    timer ??= setTimeout(ask, GATHER_MS)
  }
}

/** Whether somebody who is mentioned is here. Without an address nobody is asked about. */
export const useMentionPresence = (email: string) =>
  useSyncExternalStore(
    listener => follow(email, listener),
    () => !!presence[email]?.isOnline,
  )
