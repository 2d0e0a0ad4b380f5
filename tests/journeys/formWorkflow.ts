import { expect, test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'

const name = { id: 'name', type: 'TEXT', label: 'Name' }
const sign = { id: 'sign', type: 'SIGNATURE', label: 'Harbour master' }

test('what a response asks of people arrives in their inbox, and is done there', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const call = async (person: string, path: string, data: object) => {
    const answer = await ask(ada, person, path, data)
    expect(answer).toBeTypeOf('object')
    return answer
  }
  await call('ada', '/entities/List', { id: 'surveys', name: 'Surveys', space_id: 'studio', list_type: 'form' })
  const elements = [name, { ...sign, assigneeEmail: 'bea@example.com' }]
  const settings = { workflow: { approvers: ['bea@example.com'] } }
  const schema_json = { title: 'Damage', pages: [{ id: 'page', title: 'Page', elements }], settings }
  await call('ada', '/entities/Form', { id: 'damage', name: 'Damage', target_list_id: 'surveys', schema_json })
  const { data: form } = await call('ada', '/functions/publishForm', { formId: 'damage', makePublic: false })
  const filled = { formId: 'damage', versionId: form.current_version_id, answers: { name: 'Pier 4' } }
  await call('ada', '/functions/submitFormResponse', filled)

  const bea = await visit('/Inbox', { person: 'bea' })
  await bea.getByText('Your approval is needed').click()
  await bea.getByRole('button', { name: 'Approve' }).click()
  await bea.getByText('Approved', { exact: true }).waitFor() // beside the news that she has
  await bea.getByText('Please sign “Harbour master”').click()
  await bea.getByRole('button', { name: 'Click to Sign' }).click()
  await bea.getByRole('button', { name: 'Type it' }).click()
  await bea.getByRole('textbox', { name: 'Type your name as signature' }).fill('Bea')
  await bea.getByRole('button', { name: 'Save signature' }).click()
  const open = bea.getByRole('complementary', { name: 'Notification' })
  for (const slip of [bea.getByText('Bea has approved this'), open.getByLabel('Clear', { exact: true })]) {
    await slip.click()
    await bea.getByRole('button', { name: 'Stay here' }).click()
  }
  await bea.getByRole('button', { name: 'Sign', exact: true }).click()
  await bea.getByText('Signed by Bea').waitFor()

  await ada.goto('/Inbox')
  await ada.getByText('Bea has signed “Harbour master”').click()
  await ada.getByRole('button', { name: 'Refer' }).click()
  const dialog = ada.getByRole('dialog')
  await dialog.getByLabel('Instruction').fill('Is the pier safe?')
  await dialog.getByText('Select people').click()
  await ada.getByRole('option', { name: 'Bea' }).click()
  await ada.keyboard.press('Escape')
  await dialog.getByRole('button', { name: 'Refer' }).click()
  await ada.getByText('Is the pier safe?').waitFor()
  await ada.getByRole('button', { name: 'Revise' }).click()
  await ada.getByRole('menuitem', { name: 'Revise answers' }).click()
  await dialog.getByLabel('Name').fill('Pier 5')
  await dialog.getByLabel('Reason').fill('It was the next one.')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await ada.getByText('Postscript 1').waitFor()
  await ada.getByText('View prior answers and signatures').click()
  await ada.getByText('Pier 4', { exact: true }).waitFor()

  const phone = await visit('/Inbox', { person: 'bea', language: 'fa', width: 390, theme: 'dark' })
  await phone.getByText('پاسخی را به شما ارجاع داد').click()
  await phone.getByText('Is the pier safe?').waitFor()
  await phone.getByRole('button', { name: 'ثبت نتیجه اقدام' }).click()
  await phone.getByRole('dialog').getByLabel('نتیجه').fill('بله')
  await phone.getByRole('dialog').getByRole('button', { name: 'ثبت نتیجه اقدام' }).click()
  await ada.getByText('بله').waitFor()
  await ada.getByRole('button', { name: 'Open', exact: true }).click()
  await ada.waitForURL('**/FormResponseViewer?*')
  await ada.getByText('Postscript 1').waitFor()
})

test('a colleague and somebody outside sign one response, and who approves sees each change first', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const call = async (path: string, data: object) => {
    const answer = await ask(ada, 'ada', path, data)
    expect(answer).toBeTypeOf('object')
    return answer.data ?? answer
  }
  const { id: target_list_id } = await call('/entities/List', { name: 'Deals', space_id: 'studio', list_type: 'form' })
  const elements = [name, { ...sign, id: 'host', label: 'Host' }, { ...sign, id: 'guest', label: 'Guest' }]
  const settings = { workflow: { approvers: ['bea@example.com'] } }
  const schema_json = { title: 'Berth', pages: [{ id: 'page', title: 'Page', elements }], settings }
  const { id: formId } = await call('/entities/Form', { name: 'Berth', target_list_id, schema_json })
  const { current_version_id: versionId } = await call('/functions/publishForm', { formId, makePublic: false })
  const { id } = await call('/functions/submitFormResponse', { formId, versionId, answers: { name: 'Pier 4' } })

  const address = `/FormResponseViewer?response_id=${id}`
  await ada.goto(address)
  await ada.getByRole('combobox', { name: 'Assign signer: Host' }).click()
  await ada.getByRole('option', { name: 'Bea' }).click()
  await ada.getByText('Signature requested').waitFor()
  await ada.getByRole('button', { name: 'Revise' }).click()
  await ada.getByRole('menuitem', { name: 'Invite signer' }).click()
  const dialog = ada.getByRole('dialog', { name: 'Invite signer' })
  await dialog.getByRole('combobox', { name: 'Signature' }).click()
  await ada.getByRole('option', { name: 'Guest' }).click()
  await dialog.getByLabel('Name').fill('Sara')
  await dialog.getByLabel('Email').fill('sara@example.com')
  await dialog.getByRole('button', { name: 'Invite signer' }).click()
  const link = new URL(await dialog.getByLabel('Signing link').inputValue())

  const bea = await visit(address, { person: 'bea', language: 'en', width: 390 })
  for (const who of ['Bea', 'Sara']) {
    const page = who === 'Bea' ? bea : await visit(link.pathname + link.search)
    await page.getByRole('button', { name: 'Click to Sign' }).click()
    await page.getByRole('button', { name: 'Type it' }).click()
    await page.getByRole('textbox', { name: 'Type your name as signature' }).fill(who)
    await page.getByRole('button', { name: 'Save signature' }).click()
    await page.getByRole('button', { name: 'Sign', exact: true }).click()
    await ada.getByText(`Signed by ${who}`).waitFor()
  }

  // Her page does not hear of it any more, as with a lost connection.
  await bea.getByText('Signed by Sara').waitFor()
  await bea.route('**/getFormResponse', route => route.abort())
  const revision = { responseId: id, expected_revision: 1, reason: 'Typo', answers: { name: 'Pier 5' } }
  await call('/functions/reviseFormResponse', revision)
  await bea.getByRole('button', { name: 'Approve' }).click()
  await bea.getByText('Your decision was not saved').first().waitFor()
  await bea.unroute('**/getFormResponse')
  await bea.reload()
  await bea.getByText('Pier 5').first().waitFor()
  await bea.getByRole('button', { name: 'Approve' }).click()
  await ada.getByText('Approved', { exact: true }).waitFor()
})
