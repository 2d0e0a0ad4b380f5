import { readFile } from 'node:fs/promises'
import { strFromU8, unzipSync } from 'fflate'
import { expect, test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'
import { pdfText } from '#tests/pdfText.ts'

test('a response arrives in the open inbox of whoever made the form, and opens from there', async () => {
  const bea = await visit('/FormsInbox', { person: 'bea' })
  await bea.getByText('No responses to your forms yet.').waitFor()
  expect(new URL(bea.url()).search).toBe('?tab=correspondence')

  const list = { name: 'Surveys', space_id: 'studio', list_type: 'form' }
  const { id: target_list_id } = await ask(bea, 'ada', '/entities/List', list)
  const elements = [{ id: 'name', type: 'TEXT', label: 'Full name' }]
  const schema_json = { title: 'Feedback', pages: [{ id: 'page', title: 'Page', elements }], settings: {} }
  const { id: formId } = await ask(bea, 'bea', '/entities/Form', { name: 'Feedback', target_list_id, schema_json })
  const published = await ask(bea, 'bea', '/functions/publishForm', { formId, makePublic: false })
  const { current_version_id: versionId } = published.data ?? published
  await ask(bea, 'ada', '/functions/submitFormResponse', { formId, versionId, answers: { name: 'Leila Karimi' } })

  const response = bea.getByRole('link', { name: 'Feedback' })
  await response.waitFor()
  if (process.env.SHOTS) await bea.screenshot({ path: '/tmp/w-inbox.png' })
  const [file] = await Promise.all([
    bea.waitForEvent('download'),
    bea.getByRole('button', { name: 'Export to Excel' }).click(),
  ])
  const parts = unzipSync(await readFile(await file.path()))
  expect(strFromU8(parts['xl/worksheets/sheet1.xml']!)).toContain('Leila Karimi')
  if (process.env.SHOTS) await file.saveAs('/tmp/w.xlsx')

  await response.click()
  await bea.getByText('Leila Karimi').waitFor()
  await bea.getByRole('main').getByText('Ada').first().waitFor()
  const [pdf] = await Promise.all([
    bea.waitForEvent('download'),
    bea.getByRole('button', { name: 'Download PDF' }).click(),
  ])
  expect(await pdfText(pdf)).toMatch(/Feedback.*Ada.*Leila Karimi/)

  await bea.getByRole('button', { name: 'Create task' }).click()
  await bea.getByRole('link', { name: 'Open task' }).waitFor()
  await bea.getByRole('button', { name: 'Back' }).click()
  await response.click()
  await bea.getByRole('link', { name: 'Open task' }).click()
  await bea.getByRole('link', { name: 'View form response' }).click()
  await bea.getByRole('button', { name: 'Download PDF' }).waitFor()
})

test('responses are referred together, and whoever sent them sees what comes of it', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const call = async (path: string, data: object) => {
    const answer = await ask(ada, 'ada', path, data)
    expect(answer).toBeTypeOf('object')
    return answer.data ?? answer
  }
  const { id: target_list_id } = await call('/entities/List', {
    name: 'Letters',
    space_id: 'studio',
    list_type: 'form',
  })
  const elements = [{ id: 'sum', type: 'NUMBER', label: 'Sum' }]
  const schema_json = { title: 'Invoice', pages: [{ id: 'page', title: 'Page', elements }], settings: {} }
  const { id: formId } = await call('/entities/Form', { name: 'Invoice', target_list_id, schema_json })
  const { current_version_id: versionId } = await call('/functions/publishForm', { formId, makePublic: false })
  for (const sum of [12, 13]) await call('/functions/submitFormResponse', { formId, versionId, answers: { sum } })

  await ada.goto(`/FormsInbox?formId=${formId}`)
  await ada.getByRole('button', { name: 'Office routing settings' }).click()
  const routing = ada.getByRole('dialog', { name: 'Office routing settings' })
  await routing.getByRole('button', { name: 'Add position' }).click()
  await ada.keyboard.press('Escape')
  await ada.getByRole('button', { name: 'Go back' }).click()
  await routing.getByLabel('Position title').fill('Cashier')
  await ada.keyboard.press('Escape')
  await ada.getByRole('button', { name: 'Discard' }).click()
  await routing.waitFor({ state: 'detached' })

  await ada.getByRole('checkbox', { name: 'Select all responses' }).check()
  await ada.getByRole('button', { name: 'Refer selected (2)' }).click()
  const dialog = ada.getByRole('dialog', { name: 'Refer selected responses (2)' })
  await dialog.getByLabel('Instruction').fill('Please pay')
  await dialog.getByText('Select people').click()
  await ada.getByRole('option', { name: 'Bea' }).click()
  await ada.keyboard.press('Escape')
  await dialog.getByRole('button', { name: 'Refer selected' }).click()
  await dialog.waitFor({ state: 'detached' })
  await ada.getByRole('link', { name: 'Invoice' }).first().click()
  await ada.getByText('Please pay').waitFor()

  const bea = await visit('/FormsInbox', { person: 'bea', width: 390 })
  const waiting = bea.getByRole('region', { name: 'Forms assigned to me' }).getByRole('link', { name: 'Invoice' })
  await expect.poll(() => waiting.count()).toBe(2)
  await bea.goto(new URL(ada.url()).pathname + new URL(ada.url()).search)
  await bea.getByRole('button', { name: 'Record result' }).click()
  await bea.getByRole('dialog').getByLabel('Result').fill('Paid on Monday')
  await bea.getByRole('dialog').getByRole('button', { name: 'Record result' }).click()
  await ada.getByText('Paid on Monday').waitFor()
})
