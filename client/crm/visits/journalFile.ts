import { isPassphrase, openSealedFile, sealFile } from '#client/crm/foundation/shared/sealedFile.ts'
import { isRecord } from '#common/core/isRecord.ts'

const FORMAT = 'RIRIDA_VISIT_JOURNAL_V1'
/** Of a file, and of each entry. */
const JOURNAL_LIFETIME_MS = 24 * 3_600_000
/** Clocks differ. */
const TOLERANCE_MS = 30_000
export const MOST_ENTRIES = 50
export const LARGEST_JOURNAL_FILE = 1024 * 1024
export const ENTRY_LENGTHS = { title: 300, notes: 6000 }

export interface JournalEntry {
  entryId: string
  title: string
  notes: string
  /** An instant. */
  capturedAt: string
}

/** Whatever is wrong: nobody is to learn which guess came close. */
const invalid = () => new Error('Invalid, expired or foreign visit journal')

const hasOnly = (value: object, fields: readonly string[]) => Object.keys(value).every(field => fields.includes(field))
const isText = (value: unknown, most: number): value is string =>
  typeof value === 'string' &&
  value.length <= most &&
  // oxlint-disable-next-line no-control-regex -- these are what may not be there
  !/[\u0000-\u0008\u000B\u000C\u000E-\u001F]/.test(value)

export const expiryOf = ({ capturedAt }: JournalEntry) => Date.parse(capturedAt) + JOURNAL_LIFETIME_MS

function readEntry(entry: unknown, now: number): JournalEntry {
  if (!isRecord(entry) || !hasOnly(entry, ['entryId', 'title', 'notes', 'capturedAt'])) throw invalid()
  const { entryId, title, notes, capturedAt } = entry
  const captured = typeof capturedAt === 'string' ? Date.parse(capturedAt) : Number.NaN
  const isValid =
    typeof entryId === 'string' &&
    /^[\da-fA-F-]{36}$/.test(entryId) &&
    isText(title, ENTRY_LENGTHS.title) &&
    title.trim() &&
    isText(notes, ENTRY_LENGTHS.notes) &&
    captured <= now + TOLERANCE_MS
  if (!isValid) throw invalid()
  return { entryId, title: title.trim(), notes, capturedAt: new Date(captured).toISOString() }
}

/** The entries with nothing but what belongs to them, but for those whose time is over. */
export function validateJournalEntries(entries: unknown, now: number): JournalEntry[] {
  if (!Array.isArray(entries) || entries.length > MOST_ENTRIES) throw invalid()
  const valid = entries.map(entry => readEntry(entry, now))
  if (new Set(valid.map(({ entryId }) => entryId)).size < valid.length) throw invalid()
  return valid.filter(entry => expiryOf(entry) >= now)
}

/** The text of a file that only this person can open, in this workspace and for a day. */
export async function sealVisitJournal(
  entries: readonly JournalEntry[],
  passphrase: string,
  accountId: string,
  workspaceId: string,
  now: number,
) {
  if (!isPassphrase(passphrase)) throw new Error('Use a passphrase of at least 16 characters')
  const content = {
    format: FORMAT,
    accountId,
    workspaceId,
    createdAt: now,
    expiresAt: now + JOURNAL_LIFETIME_MS,
    entries: validateJournalEntries(entries, now),
  }
  return sealFile(FORMAT, content, passphrase)
}

export async function openVisitJournal(
  text: string,
  passphrase: string,
  accountId: string,
  workspaceId: string,
  now: number,
) {
  if (text.length > LARGEST_JOURNAL_FILE || !isPassphrase(passphrase)) throw invalid()
  const content = await openSealedFile(FORMAT, text, passphrase).catch(() => undefined)
  if (!isRecord(content)) throw invalid()
  const { format, createdAt, expiresAt, entries, ...owner } = content
  const isValid =
    format === FORMAT &&
    hasOnly(owner, ['accountId', 'workspaceId']) &&
    owner.accountId === accountId &&
    owner.workspaceId === workspaceId &&
    Number.isSafeInteger(createdAt) &&
    Number(createdAt) <= now + TOLERANCE_MS &&
    Number(expiresAt) > now &&
    Number(expiresAt) - Number(createdAt) === JOURNAL_LIFETIME_MS
  if (!isValid) throw invalid()
  return validateJournalEntries(entries, now)
}
