/*
 * Follows one message from the website until a colleague has answered it by phone. Requests on
 * behalf of several people assign the message, set up a queue and a customer, and turn it into a
 * ticket. The page that is tested opens last, narrow and in Persian, and finds all this in place.
 */
import { test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'
import { startPlatform } from '#tests/platform.ts'

test('whoever has written on the website is called from the queue of colleagues, on a phone and in Persian', async () => {
  const server = await startPlatform({ PREVIEW_ACCOUNTS: '*' })
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const by = async (person: string, name: string, input: object) =>
    (await ask(ada, person, `/functions/${name}`, input)).data
  const message = { name: 'Sara', company: '', email: 'sara@example.com', message: 'The gate is shut.', team_size: '' }
  await ask(ada, 'nobody', '/marketing/site/messages', message)
  const [inquiry] = (await by('una', 'getOriginalInquiries', { place: 'UNASSIGNED' })).rows
  // The revision goes along with the assignment, which thereby names the state of the inquiry it
  // was based on.
  const { id: inquiry_id, revision } = inquiry
  await by('una', 'assignInquiry', { inquiry_id, revision, workspace_id: 'workspace', user_id: 'ada' })

  // A next reply within 60 minutes is the only goal set, and it is the one the row shows below.
  const service_goals = {
    serviceCalendar: { mode: 'ALWAYS', timezone: 'UTC' },
    responseGoalMinutes: null,
    resolutionGoalMinutes: null,
    nextReplyMinutes: 60,
    escalationSteps: [],
  }
  const { id: queue_id } = await by('ada', 'configureQueue', { name: 'Help', timezone: 'UTC', service_goals })
  const contact_points = [{ kind: 'PHONE', value: '0912 345 6789', country: 'IR' }]
  const { id: customer_id } = await by('ada', 'saveCustomer', { kind: 'PERSON', name: 'Sara', contact_points })
  const ticket = { kind: 'TICKET', title: 'The gate is shut', customer_id, queue_id }
  await by('ada', 'intakeInquiry', { inquiry_id, ...ticket })

  const phone = await visit('/CRM?section=agent-queue', { person: 'ada', language: 'fa', width: 390 }, server)
  const row = phone.getByRole('listitem').filter({ hasText: 'The gate is shut' })
  await row.getByText('پاسخ بعدی').waitFor()
  // The number was entered as 0912 345 6789 with the country IR. The link needs the international
  // form, so 98 takes the place of the leading 0.
  await row.locator('a[href="tel:+989123456789"]').waitFor()
  await row.getByRole('button', { name: 'ثبت پاسخ' }).click()
  await phone.getByRole('textbox', { name: 'دلیل' }).fill('زنگ زدم.')
  await phone.getByRole('button', { name: 'ذخیره' }).click()
  // Recording the reply meets the goal, so its label leaves the row.
  await row.getByText('پاسخ بعدی').waitFor({ state: 'detached' })
})
