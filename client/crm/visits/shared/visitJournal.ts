import { useSyncExternalStore } from 'react'
import { createListeners } from '#client/core/createListeners.ts'
import { downloadBlob } from '#client/core/files/downloads.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'
import { expectFileDialog, followLeaving } from '#client/crm/foundation/shared/followLeaving.ts'
import {
  expiryOf,
  type JournalEntry,
  LARGEST_JOURNAL_FILE,
  openVisitJournal,
  sealVisitJournal,
  validateJournalEntries,
} from '#client/crm/visits/journalFile.ts'

export interface OpenJournal {
  entries: readonly JournalEntry[]
  /** Those that stand in a file. */
  saved: readonly JournalEntry[]
  /** What somebody types. */
  title: string
  notes: string
  passphrase: string
  isBusy: boolean
  problem?: unknown
  /** There was something, until the person turned away. */
  hasClosed?: boolean
}

const nothing: readonly JournalEntry[] = []
const empty: OpenJournal = { entries: nothing, saved: nothing, title: '', notes: '', passphrase: '', isBusy: false }
let journal = empty
let expiry: ReturnType<typeof setTimeout> | undefined
/** When the connection is lost or comes back, another screen goes on with what is open. */
const HANDOVER_MS = 5000
const listeners = createListeners(() => () => {
  setTimeout(() => listeners.isFollowed() || reset(), HANDOVER_MS)
})

function show(change: Partial<OpenJournal>) {
  journal = { ...journal, ...change }
  if (change.entries) {
    clearTimeout(expiry)
    const next = Math.min(...journal.entries.map(expiryOf))
    if (journal.entries.length) expiry = setTimeout(dropOld, next + 1 - Date.now())
  }
  listeners.tell()
}
const dropOld = () => show({ entries: journal.entries.filter(entry => expiryOf(entry) >= Date.now()) })

/** Begins anew with each reset: what was under way before that is too late. */
let generation = 0
function reset(kept: Partial<OpenJournal> = {}) {
  generation += 1
  clearTimeout(expiry)
  journal = { ...empty, ...kept }
  listeners.tell()
}

async function work<Result>(task: () => Promise<Result>, take: (result: Result) => void) {
  if (journal.isBusy) return
  const begun = generation
  show({ isBusy: true, problem: undefined })
  try {
    const result = await task()
    if (begun === generation) take(result)
  } catch (problem) {
    if (begun === generation) show({ problem })
  }
  if (begun === generation) show({ isBusy: false })
}

/**
 * What somebody notes of their visits on the way. It lies in the memory of this page alone, and only for as long as they look at it: they
 * keep it in a file.
 */
export const visitJournal = {
  subscribe: listeners.subscribe,
  getSnapshot: () => journal,
  type: (typed: Partial<Pick<OpenJournal, 'title' | 'notes' | 'passphrase'>>) => show(typed),

  add() {
    const { title, notes, entries } = journal
    const now = Date.now()
    const entry = { entryId: crypto.randomUUID(), title, notes, capturedAt: new Date(now).toISOString() }
    try {
      const next = validateJournalEntries([...entries, entry], now)
      show({ entries: next, title: '', notes: '', problem: undefined, hasClosed: false })
    } catch (problem) {
      show({ problem })
    }
  },
  /** Something would be lost with the page. */
  isUnsaved: ({ entries, saved, title, notes } = journal) =>
    (entries.length > 0 && entries !== saved) || !!title || !!notes,
  clear: () => reset(),
  remove: (id: string) => show({ entries: journal.entries.filter(({ entryId }) => entryId !== id) }),

  save: () =>
    work(
      async () => {
        const begun = generation
        const { entries, passphrase } = journal
        const owner = [getAccountId(), getActiveWorkspaceId()] as const
        const text = await sealVisitJournal(entries, passphrase, ...owner, Date.now())
        if (begun !== generation) return undefined
        expectFileDialog()
        const file = new Blob([text], { type: 'application/json' })
        const { mode } = await downloadBlob(file, 'ririda-visits.encrypted.json')
        return mode === 'cancelled' ? undefined : entries
      },
      saved => saved && show({ saved, passphrase: '' }),
    ),

  openFile: (file: File) =>
    work(
      async () => {
        if (file.size > LARGEST_JOURNAL_FILE) throw new Error('Journal exceeds file limit')
        const owner = [getAccountId(), getActiveWorkspaceId()] as const
        return openVisitJournal(await file.text(), journal.passphrase, ...owner, Date.now())
      },
      entries => show({ entries, saved: entries, passphrase: '', hasClosed: false }),
    ),
}

export const useVisitJournal = () => useSyncExternalStore(visitJournal.subscribe, visitJournal.getSnapshot)

followLeaving(() => {
  reset({ hasClosed: journal.hasClosed || journal.entries.length > 0 || visitJournal.isUnsaved() })
})
registerAccountCleanup(() => reset(), { onWorkspaceSwitch: true })
