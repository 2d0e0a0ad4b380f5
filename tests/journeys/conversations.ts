import { test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'

test('somebody writes to a person of another workspace, who accepts it, blocks them, and takes that back', async () => {
  const blank = await visit('about:blank', { person: 'una' })
  const { id: workspace } = await ask(blank, 'una', '/workspaces', { name: 'Elsewhere' })
  const una = await visit('/Chat', { person: 'una', workspace })
  await una.getByRole('button', { name: 'Start new direct message' }).click()
  await una.getByRole('button', { name: 'Somebody from another workspace' }).click()
  await una.getByRole('textbox', { name: '@ID or email' }).fill('bea@example.com')
  await una.getByRole('button', { name: 'Find' }).click()
  await una.getByRole('button', { name: 'Message', exact: true }).click()
  await una.getByText('Waiting for acceptance').waitFor()
  const write = async (text: string) => {
    await una.getByRole('textbox', { name: /^Message / }).fill(text)
    await una.keyboard.press('Enter')
  }
  await write('Is this the sailing club?')

  const bea = await visit('/Chat', { person: 'bea', language: 'en' })
  await bea.getByRole('link', { name: 'Una' }).click()
  await bea.getByText('Is this the sailing club?').waitFor()
  await bea.getByRole('button', { name: 'Accept' }).click()
  await una.getByText('Waiting for acceptance').waitFor({ state: 'detached' })
  await write('May I come on Sunday?')
  await bea.getByText('May I come on Sunday?').waitFor()

  await bea.getByRole('link', { name: 'Una' }).click({ button: 'right' })
  await bea.getByRole('menuitem', { name: 'Block' }).click()
  await bea.getByRole('button', { name: 'Block' }).click()
  await una.getByText('Messaging is blocked').waitFor()
  await una.getByRole('textbox', { name: /^Message / }).waitFor({ state: 'detached' })
  await bea.getByRole('button', { name: 'Unblock' }).click()
  await una.getByRole('textbox', { name: /^Message / }).waitFor()
})
