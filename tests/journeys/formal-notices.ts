import { expect, test } from 'vitest'
import { visit } from '#tests/journey.ts'

test('a formal notice covers the page of a colleague until they acknowledge it, and counts them', async () => {
  const ada = await visit('/OfficeAutomation?tab=settings', { person: 'ada' })
  const bea = await visit('/Spaces', { person: 'bea' })
  const hasAsked = () => performance.getEntriesByType('resource').some(({ name }) => name.endsWith('pendingNotice'))
  await bea.waitForFunction(hasAsked) // so that it comes while she works
  const notices = ada.getByRole('region', { name: 'Formal notices' })
  await notices.getByRole('button', { name: 'New notice' }).click()
  const writing = ada.getByRole('dialog', { name: 'New formal notice' })
  await writing.getByRole('textbox', { name: 'Title' }).fill('Fire drill')
  await writing.getByRole('textbox', { name: 'Message' }).fill('On Monday at ten.')
  await writing.getByRole('button', { name: 'Send notice' }).click()
  await notices.getByText('Acknowledged 0/1').waitFor()

  const notice = bea.getByRole('dialog', { name: 'Fire drill' })
  await notice.getByText('On Monday at ten.').waitFor()
  for (const key of ['Escape', 'Control+K', 'Space']) await bea.keyboard.press(key)
  await bea.mouse.click(5, 5)
  await bea.keyboard.press('Control+K')
  expect(await bea.getByRole('dialog').count()).toBe(1)
  const acknowledge = notice.getByRole('button', { name: 'Acknowledge and continue' })
  expect(await acknowledge.isDisabled()).toBe(true)
  await notice.getByRole('checkbox', { name: 'I have read and understood this notice.' }).check()
  await acknowledge.click()
  await notice.waitFor({ state: 'detached' })
  await notices.getByText('Acknowledged 1/1').waitFor()
})
