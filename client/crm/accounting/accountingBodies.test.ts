/*
 * Checks how a JSON import is built: spacing must not change its digest, and input of the wrong
 * shape must be refused before it is sent.
 */
import { expect, test } from 'vitest'
import { buildAccountingImportBody } from '#client/crm/accounting/accountingBodies.ts'

const row = { resourceType: 'INVOICE', externalId: '1', sourceGeneration: '1', sourceVersion: '1', asOf: '2026-01-01' }
/**
 * Three of the rows below come to about 355 bytes, well under 600, so that case is refused for its
 * number of rows and not for its size.
 */
const bounds = { inputBytes: 600, batchRows: 2 }
const build = (text: string) =>
  buildAccountingImportBody({
    text,
    format: 'JSON',
    columns: {},
    sourceScope: ' Main ',
    connection: { record_revision: 'now', sourceGeneration: 1 },
    bounds,
  })

test('the same rows have the same digest, however they are spaced', async () => {
  const rows = [{ ...row, facts: { status: 'PAID', total: null } }]
  // The second text has line breaks and indents, yet both parse to the same rows.
  const [one, other] = [await build(JSON.stringify(rows)), await build(JSON.stringify(rows, undefined, 1))]
  expect(one).toMatchObject({ sourceScope: 'Main', evidence: other.evidence })
})

// Each case departs from an acceptable import in one point, so a failure shows which check was
// lost.
test.for([
  ['an amount that is a number', [{ ...row, facts: { total: 100 } }]],
  ['an id that is a number, and could have lost digits', [{ ...row, externalId: 12, facts: {} }]],
  ['something that we do not know', [{ ...row, facts: {}, note: '' }]],
  ['no facts', [row]],
  ['too many rows', [1, 2, 3].map(() => ({ ...row, facts: {} }))],
  ['no list', { ...row, facts: {} }],
])('%s is not sent', async ([, sent]) => {
  await expect(build(JSON.stringify(sent))).rejects.toThrow('ACCOUNTING_INPUT')
})
