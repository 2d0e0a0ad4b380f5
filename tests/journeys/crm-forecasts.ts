import { expect, onTestFinished, test } from 'vitest'
import type { AssociationReview } from '#common/crm/accounting/functions.ts'
import { openCrmServer } from '#tests/crmServer.ts'
import { visit } from '#tests/journey.ts'
import { addSampleInvoices, importRows, sampleRow } from '#tests/sampleInvoices.ts'

const day = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10)
const period = { startsOn: day(-30), endsOn: day(30), timezone: 'UTC' }

test('a forecast stays as it was when Bea wins a deal, and her target rises, and her commission once it is paid', async () => {
  const server = await openCrmServer()
  onTestFinished(() => server.stop())
  const asAda = (name: string, input: object) => server.call(name, input)
  const stage = (name: string, category = 'OPEN') => ({ key: name.toLowerCase(), name, category, probability: 50 })
  const { stages } = await server.call('configurePipeline', {
    name: 'Sales',
    stages: [stage('Offer'), stage('Won', 'WON')],
  })
  const deal = { kind: 'DEAL', title: 'Spring order', customer_id: 'linden', stage_id: stages[0].id, amount: '2500' }
  const { id: record_id } = await server.call('saveRecord', deal, 'bea')

  const ada = await visit('/CRM?section=forecasts', { person: 'ada' }, server)
  await ada.getByRole('button', { name: 'New forecast' }).click()
  await ada.getByRole('textbox', { name: 'Forecast name' }).fill('This quarter')
  await ada.getByRole('button', { name: 'Save historical forecast' }).click()
  const report = ada.getByRole('complementary', { name: 'This quarter' })
  await report.getByText('1250 IRR').first().waitFor() // half of such deals are won

  const { id: target } = await server.call('saveSalesTarget', {
    ...period,
    label: 'Spring',
    scope: 'REP',
    scopeId: 'bea@example.com',
    measure: 'WON_VALUE',
    target: '10000',
    currency: 'IRR',
  })
  const bea = await visit(`/CRM?section=sales-targets&record=${target}`, { person: 'bea' }, server)
  await bea.getByText('10,000 IRR').first().waitFor()
  await server.call('saveRecord', { record_id, stage_id: stages[1].id }, 'bea')
  await bea.getByText('25%').waitFor()
  expect(await bea.getByRole('button', { name: 'Edit target' }).count()).toBe(0)
  await ada.reload()
  await report.getByText('1250 IRR').first().waitFor()

  const { id: team_id } = await server.call('createTeam', { name: 'Sales', member_emails: ['bea@example.com'] })
  const records = async (kind: string) => {
    const headers = { authorization: 'Bearer ada', 'x-workspace-id': 'workspace' }
    return (await ada.request.get(`/api/entities/${kind}`, { headers })).json()
  }
  const { connection, open } = await addSampleInvoices(asAda, 'linden', () => records('CrmAccountingResource'))
  const link = { record_id, resource_id: open.id }
  const { reviewHash }: AssociationReview = await server.call('reviewLink', link)
  await server.call('saveLink', { ...link, reviewHash })
  const access = [{ team_id, grants: ['READ'] }]
  const [{ record_revision: revision }] = await records('CrmAccountingConnection')
  await server.call('saveAccess', { connection_id: connection.id, revision, access })
  await server.call('saveCommissionRule', {
    ...period,
    label: 'A tenth',
    credited_email: 'bea@example.com',
    currency: 'EUR',
    amountUnit: 'EUR',
    ratePercent: '10',
    basis: 'OBSERVED_COLLECTED',
    reviewed: true,
  })

  // Linden has promised to pay the rest, and has not.
  await bea.goto('/CRM?section=revenue-work')
  await bea.getByRole('button', { name: 'Note a promise' }).click()
  await bea.getByRole('button', { name: 'Promise date; Gregorian, UTC' }).click()
  await bea.getByRole('button', { name: 'Previous month' }).click()
  await bea.getByRole('gridcell', { name: '15' }).first().click()
  await bea.getByRole('textbox', { name: 'Promise note' }).fill('After the board has met.')
  await bea.getByRole('checkbox', { name: 'I reviewed the original balance and promise.' }).check()
  await bea.getByRole('button', { name: 'Save promise' }).click()
  await bea.getByText('Promise date has passed.').waitFor()
  await bea.goto('/CRM?section=my-work')
  await bea.getByRole('link', { name: 'Spring order' }).first().waitFor()
  await bea.getByText('Promise date has passed.').waitFor()

  await bea.goto('/CRM?section=revenue-work&view=commissions')
  const commission = bea.getByRole('region', { name: 'Current preview' })
  await commission.getByText('6 EUR', { exact: true }).waitFor() // of the 60 euros that were paid
  const [books] = await records('CrmAccountingConnection')
  const paid = { currency: 'EUR', amountUnit: 'EUR', total: '100', paid: '100', outstanding: '0', status: 'PAID' }
  const row = { externalId: 'I-1', version: '2', asOf: '2026-03-09T09:00:00.000Z', accountExternalId: 'C-1', ...paid }
  await importRows(asAda, books, [sampleRow(row)])
  await commission.getByText('10 EUR', { exact: true }).waitFor()
})
