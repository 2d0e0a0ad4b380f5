import { expect, test } from 'vitest'
import { openVisitJournal, sealVisitJournal, validateJournalEntries } from '#client/crm/visits/journalFile.ts'

const now = Date.parse('2026-12-26T08:00:00Z')
const day = 24 * 3_600_000
const passphrase = 'seven boats on a green lake'
const at = (time: number) => new Date(time).toISOString()
const entry = {
  entryId: '7f3c2f0e-0000-4000-8000-000000000001',
  title: 'بازدید کارگاه',
  notes: 'They want\tblue\nsails',
  capturedAt: at(now),
}
const refused = 'Invalid, expired or foreign visit journal'

test('a journal opens for whoever has saved it, there and for a day, and tells others nothing', async () => {
  const text = await sealVisitJournal([entry], passphrase, 'ada', 'north', now)
  expect(text).not.toContain('blue')
  expect(await openVisitJournal(text, passphrase, 'ada', 'north', now + 1000)).toEqual([entry])
  for (const wrong of [
    [text, passphrase, 'bea', 'north', now],
    [text, passphrase, 'ada', 'south', now],
    [text, `${passphrase}s`, 'ada', 'north', now],
    [text, passphrase, 'ada', 'north', now + day],
    [text, passphrase, 'ada', 'north', now - 31_000],
    [text.replace('{', '{"more":1,'), passphrase, 'ada', 'north', now],
    ['boats', passphrase, 'ada', 'north', now],
  ] satisfies Parameters<typeof openVisitJournal>[])
    await expect(openVisitJournal(...wrong)).rejects.toThrow(refused)
  await expect(sealVisitJournal([entry], 'short', 'ada', 'north', now)).rejects.toThrow('16 characters')
})

test.each<[string, number | undefined, object[]]>([
  ['a title with spaces around it', 1, [{ ...entry, title: ' Workshop ' }]],
  ['spaces alone', undefined, [{ ...entry, title: ' ' }]],
  ['a form feed', undefined, [{ ...entry, notes: 'a\fb' }]],
  ['a day ago', 1, [{ ...entry, capturedAt: at(now - day) }]],
  [
    'more than a day ago, beside another',
    1,
    [
      { ...entry, capturedAt: at(now - day - 1) },
      { ...entry, entryId: entry.entryId.replace('1', '2') },
    ],
  ],
  ['soon', 1, [{ ...entry, capturedAt: at(now + 30_000) }]],
  ['later', undefined, [{ ...entry, capturedAt: at(now + 30_001) }]],
  ['never', undefined, [{ ...entry, capturedAt: 'never' }]],
  ['the same twice', undefined, [entry, entry]],
  ['a field too many', undefined, [{ ...entry, customer: 'Linden' }]],
  [
    '51 entries',
    undefined,
    Array.from({ length: 51 }, (_, at) => ({ ...entry, entryId: entry.entryId.slice(0, -2) + (at + 10) })),
  ],
])('%s: %s', (_, kept, entries) => {
  const read = () => {
    try {
      return validateJournalEntries(entries, now).length
    } catch {
      return undefined
    }
  }
  expect(read()).toBe(kept)
})
