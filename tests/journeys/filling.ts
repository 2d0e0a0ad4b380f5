import { readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { FORM_FIELD_TYPES, isLayoutField } from '#common/forms/schema.ts'
import { ask, visit } from '#tests/journey.ts'
import { measureLoad } from '#tests/measureLoad.ts'

const name = { id: 'name', type: 'TEXT', label: 'Full name', required: true }
const branch = { id: 'branch', type: 'DROPDOWN', label: 'Branch', options: ['North', 'South'] }

type Contents = Record<string, Record<string, number>>

/** Publishes a form with these fields for everybody, and answers its id. */
async function openForm(page: Page, name: string, fields: object[], settings = {}) {
  const list = { name: 'Surveys', space_id: 'studio', list_type: 'form' }
  const { id: target_list_id } = await ask(page, 'ada', '/entities/List', list)
  const elements = [{ id: 'title', type: 'TITLE', label: name }, ...fields]
  const schema_json = { title: name, pages: [{ id: 'page', title: 'Page', elements }], settings }
  const { id } = await ask(page, 'ada', '/entities/Form', { name, target_list_id, schema_json })
  await ask(page, 'ada', '/functions/publishForm', { formId: id, makePublic: true })
  return id as string
}

test('a visitor fills in a public form, and a lost answer makes no second response', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const formId = await openForm(ada, 'Feedback', [name, branch, { id: 'budget', type: 'NUMBER', label: 'Budget' }])
  const visitor = await visit(`/FormPublicResponder?formId=${formId}`)
  const submit = visitor.getByRole('button', { name: 'Submit' })
  await submit.click()
  await visitor.getByText('Please answer this.').waitFor()
  const field = visitor.getByRole('textbox', { name: 'Full name' })
  expect(await field.evaluate(input => input === document.activeElement)).toBe(true)
  await field.fill('Leila Karimi')
  // Written as elsewhere, it would be another number.
  const budget = visitor.getByRole('textbox', { name: 'Budget' })
  await budget.pressSequentially('2.500.000')
  await submit.click()
  await expect.poll(() => budget.evaluate(input => input === document.activeElement)).toBe(true)
  await budget.fill('2,500,000')
  if (process.env.SHOTS) await visitor.screenshot({ path: '/tmp/s-form.png' })

  await visitor.route('**/submitFormResponsePublic', route => route.fetch().then(() => route.abort()), { times: 1 })
  await submit.click()
  await visitor.getByRole('button', { name: 'Try again' }).click()
  await visitor.getByRole('heading', { name: 'Form submitted' }).waitFor()
  if (process.env.SHOTS) await visitor.screenshot({ path: '/tmp/s-sent.png' })
  await visitor.route('**/submitFormResponsePublic', route => route.abort(), { times: 1 }) // this one never arrives
  await visitor.getByRole('button', { name: 'Fill in another' }).click()
  await field.fill('Sara Moradi')
  await submit.click()
  await visitor.getByRole('button', { name: 'Try again' }).click()
  await visitor.getByRole('heading', { name: 'Form submitted' }).waitFor()
  const headers = { authorization: 'Bearer ada', 'x-workspace-id': 'workspace' }
  const stored = await ada.request.get(`/api/entities/FormResponse?form_id=${formId}`, { headers })
  expect(await stored.json()).toMatchObject([
    { submitted_data: { name: 'Sara Moradi' } },
    { submitted_data: { name: 'Leila Karimi', budget: 2_500_000 } },
  ])

  const member = await visit(`/FormSubmission?formId=${formId}`, { person: 'bea' })
  await member.getByRole('textbox', { name: 'Full name' }).fill('Bea')
  if (process.env.SHOTS) await member.screenshot({ path: '/tmp/s-member.png' })
  await member.getByRole('button', { name: 'Submit' }).click()
  await member.getByRole('heading', { name: 'Form submitted' }).waitFor()
})

test('somebody outside opens a mailed link and signs, without an account', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const list = { name: 'Contracts', space_id: 'studio', list_type: 'form' }
  const { id: target_list_id } = await ask(ada, 'ada', '/entities/List', list)
  const elements = [
    { id: 'title', type: 'TITLE', label: 'Charter' },
    name,
    { id: 'sign', type: 'SIGNATURE', label: 'Guest' },
  ]
  const schema_json = { title: 'Charter', pages: [{ id: 'page', title: 'Page', elements }], settings: {} }
  const { id: formId } = await ask(ada, 'ada', '/entities/Form', { name: 'Charter', target_list_id, schema_json })
  const { data: form } = await ask(ada, 'ada', '/functions/publishForm', { formId, makePublic: false })
  const sent = { formId, versionId: form.current_version_id, answers: { name: 'Leila Karimi' } }
  const { data: response } = await ask(ada, 'ada', '/functions/submitFormResponse', sent)
  const signer = { responseId: response.id, field_id: 'sign', email: 'sara@example.com', name: 'Sara' }
  const { data: invitation } = await ask(ada, 'ada', '/functions/inviteExternalFormSigner', signer)

  const letter = {
    kind: 'LETTER',
    direction: 'OUTGOING',
    priority: 'NORMAL',
    classification: 'NORMAL',
    relation: 'NONE',
    subject: 'Berth for the summer',
    sender: 'Harbour office',
    recipient: 'Sara K',
    document_date: '2026-03-02',
    external_reference: '',
    related_reference: '',
    archive_code: '',
  }
  const revision = { responseId: response.id, expected_revision: 1, reason: 'It is a letter.', answers: {} }
  await ask(ada, 'ada', '/functions/reviseFormResponse', { ...revision, correspondence: letter })

  const sara = await visit(invitation.signing_path)
  await sara.getByText('Leila Karimi').waitFor()
  for (const text of ['Berth for the summer', 'Harbour office', '2 Mar 2026'])
    await sara.getByLabel('Letter details').getByText(text).waitFor()
  if (process.env.SHOTS) await sara.screenshot({ path: '/tmp/s-sign.png' })
  await sara.getByRole('button', { name: 'Click to Sign' }).click()
  await sara.getByRole('button', { name: 'Type it' }).click()
  await sara.getByRole('textbox', { name: 'Type your name as signature' }).fill('Sara K')
  await sara.getByRole('button', { name: 'Save signature' }).click()
  await sara.getByRole('button', { name: 'Sign', exact: true }).click()
  await sara.getByText('Your signature has arrived.').waitFor()
  await sara.getByText('Signed by Sara').waitFor()
  if (process.env.SHOTS) await sara.screenshot({ path: '/tmp/s-signed.png' })
})

test('on a phone somebody adds a photo, loses the connection, signs with a finger and submits', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const photo = { id: 'photo', type: 'FILE', label: 'Photo', required: true }
  const formId = await openForm(ada, 'Damage', [name, photo, { id: 'sign', type: 'SIGNATURE', label: 'Signature' }], {
    submitButtonText: 'Submit',
  })
  const persian = await visit(`/FormPublicResponder?formId=${formId}`, { width: 390, language: 'fa', theme: 'dark' })
  await persian.getByRole('button', { name: 'ارسال' }).waitFor()
  if (process.env.SHOTS) await persian.screenshot({ path: '/tmp/s-persian.png' })
  const phone = await visit(`/FormPublicResponder?slug=${formId}`, { width: 390 })
  await phone.getByRole('textbox', { name: 'Full name' }).fill('Leila Karimi')
  await phone.getByRole('button', { name: 'Click to Sign' }).waitFor()
  await phone.waitForLoadState('networkidle') // what may be opened next comes along

  await phone.context().setOffline(true)
  const picture = readFileSync('client/public/branding/ririda-favicon-16.png')
  await phone.locator('input[type=file]').setInputFiles({ name: 'boat.png', mimeType: 'image/png', buffer: picture })
  await phone.getByRole('button', { name: 'Click to Sign' }).click()
  await phone.getByRole('button', { name: 'Write it' }).click()
  const sheet = (await phone.getByLabel('Signature', { exact: true }).last().boundingBox())!
  await phone.mouse.move(sheet.x + 20, sheet.y + 30)
  await phone.mouse.down()
  await phone.mouse.move(sheet.x + 160, sheet.y + 60, { steps: 5 })
  await phone.mouse.up()
  if (process.env.SHOTS) await phone.screenshot({ path: '/tmp/s-phone-sign.png' })
  await phone.getByRole('button', { name: 'Save signature' }).click()
  await phone.getByRole('button', { name: 'Submit' }).click()
  if (process.env.SHOTS) await phone.screenshot({ path: '/tmp/s-phone-offline.png', fullPage: true })
  await phone.context().setOffline(false)
  await phone.getByRole('heading', { name: 'Form submitted' }).waitFor()

  const headers = { authorization: 'Bearer ada', 'x-workspace-id': 'workspace' }
  const [response] = await (await ada.request.get(`/api/entities/FormResponse?form_id=${formId}`, { headers })).json()
  const { photo: sent, sign } = response.submitted_data
  expect([sent[0].file_name, sign.type]).toEqual(['boat.png', 'drawn'])
  const file = await ada.request.get(sent[0].file_url, { headers })
  expect((await file.body()).equals(picture)).toBe(true)
})

test('a visitor waits for little, whatever a form asks', async () => {
  const types = FORM_FIELD_TYPES.filter(type => !isLayoutField(type) && type !== 'REGISTRATION_NUMBER')
  const fields = Array.from({ length: 30 }, (_, at) => {
    const type = types[at % types.length]!
    return { id: `field-${at}`, type, label: `Question ${at}`, options: ['North', 'South'] }
  })
  const formId = await openForm(await visit('about:blank', { person: 'ada' }), 'Everything', fields)
  const visitor = await visit('about:blank')
  // Else what may be opened next comes along, and once the browser is idle, what is needed without a connection.
  await visitor.addInitScript(() => {
    Object.defineProperty(navigator, 'connection', { value: { saveData: true } })
    Object.assign(window, { requestIdleCallback: () => 0 })
  })
  await measureLoad(visitor, `/FormPublicResponder?formId=${formId}`, { latency: 300 })
  await visitor.waitForFunction(() => !document.querySelector('.form-field div.rd-field:empty'))
  const scripts = await visitor.evaluate(() =>
    (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
      .filter(({ name }) => name.endsWith('.js'))
      .map(({ name, encodedBodySize }) => [new URL(name).pathname, encodedBodySize / 1000] as const),
  )
  const contents = JSON.parse(readFileSync(`${process.env.BUILD_FOLDER}/contents.json`, 'utf8')) as Contents
  const isLater = (script: string) => !!contents[script]!['client/boot/later/LaterParts.tsx'] // nobody waits for it
  const sizes = scripts.flatMap(([script, size]) => (isLater(script) ? [] : size))
  expect(sizes.reduce((sum, size) => sum + size)).toBeLessThanOrEqual(183)
})
