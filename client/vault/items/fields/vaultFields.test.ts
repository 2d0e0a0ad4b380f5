import { expect, test } from 'vitest'
import { attachedFilesOf, attachFiles, blobOf } from '#client/vault/items/fields/attachedFiles.ts'
import { optionsOf, vaultCustomFieldText } from '#client/vault/items/fields/vaultFieldKinds.ts'
import { websiteAddress } from '#client/vault/items/vaultFields.ts'

test.each([
  ['rating', 3, '★★★☆☆'],
  ['money', { amount: '12.50', currency: 'EUR' }, '12.50 EUR'],
  ['money', 12, '12'],
  ['voting', { up: 2, down: -1 }, 'Up: 2 · Down: 0'],
  ['checkbox', false, 'No'],
  ['labels', ['North', 'South'], 'North, South'],
  ['files', [{ file_name: 'plan.pdf' }], 'plan.pdf'],
  ['signature', { imageDataUrl: 'data:image/png;base64,AA==' }, 'Signature saved'],
  // Whoever shares an item may have written anything in it.
  ['signature', { typedName: { no: 'text' }, imageDataUrl: 'https://spy.example/pixel' }, ''],
  ['constructor', { no: 'text' }, ''],
])('a field of the kind %s that holds %o reads as %o', (type, value, text) => {
  expect(vaultCustomFieldText({ type, label: '', value }, 'en')).toBe(text)
})

test('options come one a line, without empty ones', () => {
  expect(optionsOf({ options: 'North\n \n South ' })).toEqual(['North', 'South'])
})

test.each([
  ['bank.example', 'https://bank.example/'],
  [' http://bank.example/a ', 'http://bank.example/a'],
  ['javascript:alert(1)', undefined],
  ['javascript://bank.example/%0aalert(1)', undefined],
])('the website %o leads to %o', (typed, address) => {
  expect(websiteAddress(typed)?.href).toBe(address)
})

const file = (size: number) => new File([new Uint8Array(size)], 'plan.pdf', { type: 'application/pdf' })

test('files are taken together or not at all, and come out as they went in', async () => {
  const two = await attachFiles([], [file(1_000_000), file(1_000_000)])
  await expect(attachFiles(two, [file(1_000_000)])).rejects.toThrow('Total files in this field must stay under 3 MB.')
  await expect(attachFiles([], [file(1), file(1_000_001)])).rejects.toThrow('Each file must be under 1 MB.')
  const blob = blobOf(attachedFilesOf(two)[0]!)
  expect([blob.size, blob.type]).toEqual([1_000_000, 'application/pdf'])
})
