import { useSyncExternalStore } from 'react'
import { downloadBlob } from '#client/core/files/downloads.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'
import { createFleetingState } from '#client/crm/foundation/shared/createFleetingState.ts'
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

/** One visit, as somebody has noted it. */
export type NotedVisit = OpenJournal['entries'][number]

const nothing: readonly JournalEntry[] = []
const empty: OpenJournal = { entries: nothing, saved: nothing, title: '', notes: '', passphrase: '', isBusy: false }
let expiry: ReturnType<typeof setTimeout> | undefined
const { subscribe, getSnapshot, show, reset, begin, work } = createFleetingState(empty, () => clearTimeout(expiry))

function keep(entries: readonly JournalEntry[], change: Partial<OpenJournal> = {}) {
  clearTimeout(expiry)
  const next = Math.min(...entries.map(expiryOf))
  if (entries.length) expiry = setTimeout(dropOld, next + 1 - Date.now())
  show({ ...change, entries })
}
const dropOld = () => keep(getSnapshot().entries.filter(entry => expiryOf(entry) >= Date.now()))

/**
 * What somebody notes of their visits on the way. It lies in the memory of this page alone, and only for as long as they look at it: they
 * keep it in a file.
 */
export const visitJournal = {
  subscribe,
  getSnapshot,
  type: (typed: Partial<Pick<OpenJournal, 'title' | 'notes' | 'passphrase'>>) => show(typed),

  add() {
    const { title, notes, entries } = getSnapshot()
    const now = Date.now()
    const entry = { entryId: crypto.randomUUID(), title, notes, capturedAt: new Date(now).toISOString() }
    try {
      const next = validateJournalEntries([...entries, entry], now)
      keep(next, { title: '', notes: '', problem: undefined, hasClosed: false })
    } catch (problem) {
      show({ problem })
    }
  },
  /** Something would be lost with the page. */
  isUnsaved: ({ entries, saved, title, notes } = getSnapshot()) =>
    (entries.length > 0 && entries !== saved) || !!title || !!notes,
  clear: () => reset(),
  remove: (id: string) => keep(getSnapshot().entries.filter(({ entryId }) => entryId !== id)),

  save: () =>
    work(
      async () => {
        const isStill = begin()
        const { entries, passphrase } = getSnapshot()
        const owner = [getAccountId(), getActiveWorkspaceId()] as const
        const text = await sealVisitJournal(entries, passphrase, ...owner, Date.now())
        if (!isStill()) return undefined
        expectFileDialog({ isSaving: true })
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
        return openVisitJournal(await file.text(), getSnapshot().passphrase, ...owner, Date.now())
      },
      entries => keep(entries, { saved: entries, passphrase: '', hasClosed: false }),
    ),
}

export const useVisitJournal = () => useSyncExternalStore(visitJournal.subscribe, visitJournal.getSnapshot)

followLeaving(() => {
  const { hasClosed, entries } = getSnapshot()
  reset({ hasClosed: hasClosed || entries.length > 0 || visitJournal.isUnsaved() })
})
registerAccountCleanup(() => reset(), { onWorkspaceSwitch: true })
