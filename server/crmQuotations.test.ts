import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import sharp from 'sharp'
import { beforeAll, expect, test } from 'vitest'
import type { RecordOf } from '#common/core/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { storeFile } from '#server/core/files/files.ts'
import invoices from '#server/crm/accounting/invoices/feature.ts'
import approval from '#server/crm/commercial/approval/feature.ts'
import commercial from '#server/crm/commercial/feature.ts'
import { quotePage } from '#server/crm/commercial/quotePage.ts'
import customers from '#server/crm/customers/feature.ts'
import records from '#server/crm/records/feature.ts'
import roles from '#server/roles/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { seedPerson } from '#tests/people.ts'

const { call, database, door, folder } = await openTestDoor([
  customers,
  records,
  approval,
  commercial,
  invoices,
  roles,
  workspaces,
])
const mail = (name: string) => `${name}@example.com`

// Ada owns the workspace. Bea and Cem use the CRM, and the deal is Bea's.
beforeAll(async () => {
  await seedPerson(database, 'cem')
  await door.change({ account: 'ada', email: mail('ada') }, async outside => {
    const c = outside.systemIn('workspace') as unknown as Changing
    const sells = { permissions: ['crm.access'] }
    await c.update('WorkspaceMembership', 'member-bea', sells)
    const cem = { role_id: 'workspace-user', status: 'active', user_id: 'cem', user_email: mail('cem') } as const
    await c.create('WorkspaceMembership', { ...cem, ...sells })
    const linden = { kind: 'COMPANY' as const, name: 'Linden & <b>Sons', contact_points: [], contact_keys: [] }
    await c.create('CrmCustomer', { id: 'linden', ...linden, owner_email: mail('ada') })
    const deal = { kind: 'DEAL', title: 'Spring', customer_id: 'linden', status: 'OPEN' } as const
    await c.create('CrmRecord', { id: 'deal', ...deal, owner_email: mail('bea') })
  })
})

const line = { name: 'Pass', unit: 'item', quantity: '2', unitPrice: '10.50', discountBps: 0, taxBps: 900 }
const document = { currency: 'EUR', terms: '', validUntil: null, lines: [line] }
const run = (person: string, name: string, input: object) =>
  call(person, `POST /functions/${name}`, input, { 'idempotency-key': `key-${crypto.randomUUID()}` })
const save = (person: string, input: object) => run(person, 'saveQuoteVersion', { document, ...input })

test('an amendment belongs to the deal of what it amends, also if nobody has said so', async () => {
  const { data: first } = await save('bea', { deal_id: 'deal' })
  const { record_id: amendsQuoteId } = first as RecordOf<'CrmQuoteVersion'>
  await door.change({ account: 'ada', email: mail('ada') }, c =>
    c.systemIn('workspace').update('CrmRecord', amendsQuoteId, { status: 'ACCEPTED' }),
  )
  const amendment = { title: 'More', customer_id: 'linden', document: { ...document, amendsQuoteId } }
  const { data: second } = await save('ada', amendment)
  expect(await call('bea', `GET /entities/CrmRecord/${second.record_id}`)).toMatchObject({
    deal_id: 'deal',
    owner_email: mail('bea'),
  })
})

test('an offer for a deal has its customer and its people, and each version stays as it was', async () => {
  const { data: first } = await save('ada', { deal_id: 'deal' })
  const { record_id } = first as RecordOf<'CrmQuoteVersion'>
  const dearer = { ...document, lines: [{ ...line, unitPrice: '20' }] }
  await save('bea', { record_id, version: 1, document: dearer })
  const quote = await call('bea', `GET /entities/CrmRecord/${record_id}`)
  expect(quote).toMatchObject({
    title: 'Spring',
    customer_id: 'linden',
    owner_email: mail('bea'),
    status: 'DRAFT',
    quote_version: 2,
    amount: '43.60',
  })
  const versions = await call('bea', 'POST /entities/CrmQuoteVersion/filter', { query: { record_id }, sort: 'version' })
  expect(versions.map((each: RecordOf<'CrmQuoteVersion'>) => each.snapshot.total)).toEqual(['22.89', '43.60'])
  expect(await save('ada', { record_id, version: 1 })).toMatch(/^409 CRM_QUOTE_VERSION_CHANGED/)
  const moved = { record_id, title: 'Another', customer_id: 'linden' }
  expect(await call('bea', 'POST /functions/saveRecord', moved)).toBe('400 CRM_QUOTE_NOT_TYPED')
})

test('only those who may change a deal or a quotation write versions, and none comes to more than the CRM holds', async () => {
  const { data: first } = await save('bea', { deal_id: 'deal', title: 'Autumn' })
  const { record_id } = first as RecordOf<'CrmQuoteVersion'>
  const next = { record_id, version: 1 }
  const huge = { ...line, quantity: '999999999', unitPrice: '999999999' }
  expect({
    'a stranger to the deal': await save('cem', { deal_id: 'deal' }),
    'a stranger to the quotation': await save('cem', next),
    'who prints what is closed': await run('cem', 'getQuoteOutput', { ...next, language: 'en' }),
    'a version of a deal': await save('bea', { record_id: 'deal', version: 0 }),
    'no customer': await save('bea', { title: 'Boats' }),
    'nothing offered': await save('bea', { ...next, document: { ...document, lines: [] } }),
    'a negative price': await save('bea', {
      ...next,
      document: { ...document, lines: [{ ...line, unitPrice: '-1' }] },
    }),
    'too much': await save('bea', { ...next, document: { ...document, lines: [huge] } }),
    'a version that is not there': await run('bea', 'getQuoteOutput', { record_id, version: 7, language: 'en' }),
  }).toEqual({
    'a stranger to the deal': '404 NOT_FOUND',
    'a stranger to the quotation': '404 NOT_FOUND',
    'who prints what is closed': '404 NOT_FOUND',
    'a version of a deal': '400 WRONG_INPUT',
    'no customer': '400 WRONG_INPUT',
    'nothing offered': '400 WRONG_INPUT',
    'a negative price': '400 WRONG_INPUT',
    'too much': '400 CRM_QUOTE_TOO_LARGE',
    'a version that is not there': '404 NOT_FOUND',
  })
})

test('shipping and a discount of the whole are kept with what they come to, and none takes more than there is', async () => {
  const whole = {
    ...document,
    documentDiscount: { kind: 'PERCENT', value: '10' },
    charges: [{ label: 'Shipping', basis: 'LINE_NET', rateBps: 1000 }],
  }
  const { data: version } = await save('bea', { deal_id: 'deal', document: whole })
  const { snapshot, pricingSelections } = version as RecordOf<'CrmQuoteVersion'>
  expect(snapshot).toMatchObject({
    calculationVersion: 3,
    lines: [{ documentDiscount: '2.10', total: '20.60' }],
    charges: [{ label: 'Shipping', total: '2.10' }],
    total: '22.70',
  })
  expect(pricingSelections).toEqual([{ sourceKind: 'MANUAL' }])
  const off = (patch: object) => save('bea', { deal_id: 'deal', document: { ...document, ...patch } })
  expect([
    await off({ documentDiscount: { kind: 'AMOUNT', value: '21.01' } }),
    await off({ lines: [{ ...line, discountAmount: '21.01' }] }),
    await off({ charges: [{ label: 'Shipping', basis: 'FIXED' }] }),
    await save('bea', { deal_id: 'deal', pricingSelections: [] }),
  ]).toEqual([
    '400 CRM_QUOTE_DOCUMENT_DISCOUNT_TOO_LARGE',
    '400 CRM_QUOTE_DISCOUNT_TOO_LARGE',
    '400 WRONG_INPUT',
    '400 WRONG_INPUT',
  ])
})

test('a page to print shows what people have typed as text, and nothing that would run', async () => {
  const evil = '</style><script>alert(1)</script>'
  const lines = [{ ...line, name: evil, unit: '"><img src=x>' }]
  const { data: first } = await save('bea', {
    deal_id: 'deal',
    title: evil,
    document: { ...document, terms: evil, lines },
  })
  const { record_id } = first as RecordOf<'CrmQuoteVersion'>
  const { data } = await run('bea', 'getQuoteOutput', { record_id, version: 1, language: 'tr' })
  expect(data.filename).toBe('quotation-v1-tr.html')
  expect(data.html).toContain('Linden &#38; &#60;b&#62;Sons')
  expect(data.html).not.toMatch(/<script|<img/)
})

test('a page to print has the date that its author had', async () => {
  const { data: first } = await save('bea', { deal_id: 'deal' })
  const author = { full_name: 'Bea', email: mail('bea') }
  const late = { ...(first as RecordOf<'CrmQuoteVersion'>), created_date: '2026-03-20T22:30:00.000Z' }
  expect(quotePage(late, { language: 'en', author, timeZone: 'Asia/Tehran' })).toContain('21 March 2026')
})

test('a page to print has the logo that the workspace has uploaded', async () => {
  const key = 'a'.repeat(64)
  const logo = await sharp({ create: { width: 9, height: 9, channels: 3, background: 'red' } })
    .png()
    .toBuffer()
  writeFileSync(join(folder, 'files', key), logo)
  await storeFile(database, { key, account: 'ada', name: '', type: 'image/png', size: 9, sha256: '', isOpen: true })
  await call('ada', 'PATCH /workspaces/workspace', { logo_url: `/uploads/${key}` })
  const { data: first } = await save('bea', { deal_id: 'deal', document })
  const { data } = await run('bea', 'getQuoteOutput', { record_id: first.record_id, version: 1, language: 'en' })
  expect(data.html).toContain('<img src="data:image/png')
})
