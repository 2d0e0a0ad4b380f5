/*
 * Seals and opens packs with a fixed time, owner and passphrase, then tries variations that have
 * to be refused. The time is handed in as an argument, so no faked clock is needed. The first test
 * covers the whole round trip through encryption, while the table calls `validateOfflinePack`
 * directly to probe its limits.
 */
import { expect, test } from 'vitest'
import {
  openOfflinePack,
  sealOfflinePack,
  validateOfflinePack,
} from '#client/crm/foundation/offline/offlinePackFile.ts'
import type { OfflineEdit, OfflineRecordPack } from '#common/crm/foundation/offline/offlinePack.ts'

const now = Date.parse('2026-12-26T08:00:00Z')
const minutes = 60_000
const passphrase = 'seven boats on a green lake'
const deal = {
  id: 'deal',
  revision: 1,
  kind: 'DEAL' as const,
  title: 'سفارش بهار',
  customerName: 'Linden',
  canEdit: true,
  edit: { operation: 'NOTE', body: 'They want blue' } satisfies OfflineEdit,
}
/**
 * Valid as it stands: 200 minutes lie within the four hours allowed. The table below replaces one
 * field of it at a time.
 */
const pack: OfflineRecordPack = {
  format: 'RIRIDA_OFFLINE_RECORDS_V1',
  packId: 'pack',
  expiresAt: now + 200 * minutes,
  items: [deal],
}
const seal = (of = pack) => sealOfflinePack(of, passphrase, 'ada', 'north', now)
const refused = 'Invalid, foreign or expired offline pack'

test('a file opens for its owner, with what was changed, and tells others nothing', async () => {
  const [text, again] = await Promise.all([seal(), seal()])
  expect(await openOfflinePack(text, passphrase, 'ada', 'north', now)).toEqual(pack)
  expect(text).not.toContain('Linden')
  // Sealing the same pack twice must yield different salts.
  expect(JSON.parse(text).kdf.salt).not.toBe(JSON.parse(again).kdf.salt)
  // Only these three fields are readable without the passphrase; account, workspace and pack all
  // lie inside the encrypted part.
  expect(Object.keys(JSON.parse(text))).toEqual(['format', 'kdf', 'encrypted'])

  // Another account, another workspace, a wrong passphrase, the very moment of expiry, a changed
  // number, JSON without the needed fields and text that is no JSON all have to end in the same
  // message.
  for (const wrong of [
    [text, passphrase, 'bea', 'north', now],
    [text, passphrase, 'ada', 'south', now],
    [text, `${passphrase}s`, 'ada', 'north', now],
    [text, passphrase, 'ada', 'north', pack.expiresAt],
    [text.replace('600000', '900000000'), passphrase, 'ada', 'north', now], // it would keep the device busy
    ['{"format":1}', passphrase, 'ada', 'north', now],
    ['boats', passphrase, 'ada', 'north', now],
  ] satisfies Parameters<typeof openOfflinePack>[])
    await expect(openOfflinePack(...wrong)).rejects.toThrow(refused)
})

// The first two rows stand on either side of the 30 seconds of tolerance: 14,420,000 ms is within
// the limit of 14,430,000 ms, and 14,460,000 ms is beyond it.
test.each<[string, boolean, object]>([
  ['four hours and 20 seconds', true, { expiresAt: now + 240 * minutes + 20_000 }],
  ['four hours and a minute', false, { expiresAt: now + 241 * minutes }],
  ['20 records', true, { items: Array.from({ length: 20 }, (_, at) => ({ ...deal, id: `${at}` })) }],
  ['21 records', false, { items: Array.from({ length: 21 }, (_, at) => ({ ...deal, id: `${at}` })) }],
  ['the same record twice', false, { items: [deal, deal] }],
  ['a field too many', false, { items: [{ ...deal, amount: '100' }] }],
  ['a title of 201 letters', false, { items: [{ ...deal, edit: { operation: 'RENAME', body: 'a'.repeat(201) } }] }],
  ['a note of 12,001 letters', false, { items: [{ ...deal, edit: { operation: 'NOTE', body: 'a'.repeat(12_001) } }] }],
])('a pack with %s: %s', (_, isValid, change) => {
  // Validation throws instead of answering false, so a throw is turned into false for the
  // comparison.
  const isAccepted = () => {
    try {
      return !!validateOfflinePack({ ...pack, ...change }, now)
    } catch {
      return false
    }
  }
  expect(isAccepted()).toBe(isValid)
})
