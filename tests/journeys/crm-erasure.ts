import { execFileSync } from 'node:child_process'
import { readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { visit } from '#tests/journey.ts'

const apart = join(tmpdir(), `erasure-${crypto.randomUUID()}`)
const ERASURE_ANCHORS = `${apart}-anchors`
let server: Awaited<ReturnType<typeof openCrmServer>>
let marek = ''

beforeAll(async () => {
  server = await openCrmServer({ ERASURE_ANCHORS })
  const contact_points = [{ kind: 'PHONE', value: '+48 601 234 567' }]
  marek = (await server.call('saveCustomer', { kind: 'PERSON', name: 'Marek Nowak', contact_points })).id
  await server.call('saveRecord', { kind: 'LEAD', title: 'Twelve desks', customer_id: marek }, 'bea')
  await server.call('archiveCustomer', { customer_id: marek, archived: true })
})
afterAll(async () => {
  await server.stop()
  for (const path of [apart, ERASURE_ANCHORS, `${apart}-journal.json`]) rmSync(path, { recursive: true, force: true })
})

const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last().click()
const type = (page: Page, label: string, text: string) => page.getByRole('dialog').getByLabel(label).fill(text)
const ended = (page: Page) => page.getByRole('dialog').waitFor({ state: 'detached' })

test('a hold keeps an archived customer; once it is released he is erased, and stays so after a restore', async () => {
  await server.restart(folder => execFileSync('cp', ['-a', folder, apart]))
  const ada = await visit('/CRM?section=data-lifecycle', { person: 'ada' }, server)
  await press(ada, 'Review policy')
  await type(ada, 'Minimum retention days after the latest identity change or archive', '0')
  await type(ada, 'Business policy approval reference', 'DPO-1')
  await type(ada, 'Protected evidence policy reference', 'DPO-2')
  await type(ada, 'Independent protected backup journal reference', 'Safe 4')
  await ada.getByLabel('I reviewed the approved policy and its exact boundaries').check()
  await press(ada, 'Publish policy version')
  await ended(ada)

  await press(ada, 'Create legal hold')
  await ada.getByRole('dialog').getByLabel('Hold scope').click()
  await ada.getByRole('option', { name: 'Marek Nowak' }).click()
  await type(ada, 'Hold approval reference', 'Case 7')
  await press(ada, 'Place hold')
  await ended(ada)
  await press(ada, 'Marek Nowak')
  await ada.getByText('A current legal hold prevents erasure.').waitFor()
  expect(await ada.getByRole('button', { name: 'Erase reviewed identity' }).isDisabled()).toBe(true)
  await press(ada, 'Cancel')

  await press(ada, 'Release the hold: Marek Nowak')
  await type(ada, 'Hold approval reference', 'Case 7 is over')
  await press(ada, 'Release reviewed hold')
  await ended(ada)
  await press(ada, 'Marek Nowak')
  await ada.getByLabel('I reviewed this permanent erasure and retained evidence').check()
  await press(ada, 'Erase reviewed identity')
  await ended(ada)
  await ada.getByText('Nobody is archived. Only archived customers can be erased.').waitFor()

  const download = ada.waitForEvent('download')
  await press(ada, 'Export journal')
  const file = `${apart}-journal.json`
  await (await download).saveAs(file)
  expect(readFileSync(file, 'utf8')).not.toMatch(/Marek|601 ?234/)

  const search = { scope: 'account', limit: 20 }
  const find = async (query: string) =>
    JSON.stringify(await server.call('universalSearch', { ...search, query }, 'bea'))
  expect(await find('Marek')).not.toContain(marek)
  const bea = await visit('/CRM?section=leads', { person: 'bea' }, server)
  await bea.getByRole('link', { name: 'Twelve desks' }).waitFor()
  expect(await bea.getByText('Marek Nowak').count()).toBe(0)
  await bea.close()

  await ada.close()
  await server.restart(folder => {
    rmSync(folder, { recursive: true })
    execFileSync('cp', ['-a', apart, folder])
  })
  expect(await find('Marek')).toContain(marek)
  const again = await visit('/CRM?section=data-lifecycle', { person: 'ada' }, server)
  await again
    .getByText('This database is older than the journal: erased customers may be back. Apply the journal again.')
    .waitFor()
  await press(again, 'Apply journal again')
  await again.getByLabel('Signed original journal page').setInputFiles(file)
  await press(again, 'Review restore reapplication')
  await again.getByText('This is the final page of the configured retained checkpoint.').waitFor()
  await again.getByLabel('I reviewed this original signed restore page').check()
  await press(again, 'Reapply reviewed erasures')
  await ended(again)
  expect(await find('Marek')).not.toContain(marek)
})
