import { readFile } from 'node:fs/promises'
import { strFromU8, unzipSync } from 'fflate'
import { expect, test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'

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
})
