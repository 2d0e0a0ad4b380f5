/*
 * Takes customers through the portal, from an invitation to a running conversation, with a staff
 * page open beside them. The first test covers joining by mail, finding the way back to the page,
 * and losing access. The second covers a support request sent over a broken connection, the public
 * answer and a private note that must stay private. Each test starts its own server, because
 * sign-up is closed in the first. Pages left open are expected to follow changes made on the other
 * side without a reload.
 */
import { expect, onTestFinished, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'
import { readMail } from '#tests/mails.ts'
import { password } from '#tests/people.ts'

test('a customer is invited where nobody signs up alone, makes an account by mail, and joins their page', async () => {
  // With sign-up switched off, an account can come about here through the invitation, which is
  // what the test is to show.
  const server = await openCrmServer({ SIGN_UP: '0' })
  onTestFinished(() => server.stop())
  const ada = await visit('/CRM?section=companies&customer=linden', { person: 'ada' }, server)
  const access = ada.getByRole('region', { name: 'Customer portal access' })
  await access.getByRole('button', { name: 'Invite customer' }).click()
  const dialog = ada.getByRole('dialog')
  await dialog.getByLabel('Intended account email').fill('sara@linden.example')
  await dialog.getByRole('checkbox').check()
  await dialog.getByRole('button', { name: 'Create customer invitation' }).click()
  // The invitation link is read from the page and opened by a visitor who is nobody yet.
  const link = await access.getByRole('link', { name: 'Open customer invitation' }).getAttribute('href')
  await access.getByText('Waiting for account verification').waitFor()

  const sara = await visit(link!, {}, server)
  await sara.getByText('Join Example').waitFor()
  await sara.getByRole('button', { name: 'Set up an account by email' }).click()
  await sara.getByRole('button', { name: 'Send the link' }).click()
  const { text } = await readMail(server.DATA_DIR, 'sara@linden.example')
  // Only path and query are taken from the mailed link, so the browser stays on the address it
  // already uses for this server.
  const address = new URL(/https?:\S+email_signup=\S+/.exec(text)![0])
  await sara.goto(address.pathname + address.search)
  await sara.getByLabel('Full name').fill('Sara')
  for (const name of ['New password', 'Repeat the password']) await sara.getByLabel(name).fill('Dock-street-4')
  await sara.getByRole('button', { name: 'Create account' }).click()
  await sara.getByRole('button', { name: 'Join' }).click()
  await sara.getByText('Nothing is shared with you at the moment.').waitFor()
  // Ada's page has been open since the invitation and must change from waiting to joined by
  // itself.
  await access.getByText('Customer account joined').waitFor()

  // The mail that tells of something new leads there, and so does a short address, though she is in no workspace.
  const { id: queue_id } = (await ask(ada, 'ada', '/functions/configureQueue', { name: 'Support', timezone: 'UTC' }))
    .data
  const ticket = { kind: 'TICKET', title: 'Gate', customer_id: 'linden', queue_id }
  const { id: record_id } = (await ask(ada, 'ada', '/functions/saveRecord', ticket)).data
  // Sharing is addressed to a portal account and not to a customer, so the account's id is looked
  // up first. Sara's is the one expected at the front of the list.
  const [{ id: principal_id }] = (await ask(ada, 'ada', '/functions/listPortalAccounts', { record_id })).data
  const share = { record_id, principal_id, label: 'Your gate', can_reply: true, hours: 24 }
  await ask(ada, 'ada', '/functions/sharePortalCase', share)
  const news = await readMail(server.DATA_DIR, 'sara@linden.example')
  // The pattern asks for CustomerPortal in the link, which tells this mail from the sign-up mail
  // sent to the same address.
  const place = new URL(/https?:\S+CustomerPortal\S+/.exec(news.text)![0])
  await sara.goto(place.pathname + place.search)
  await sara.getByRole('heading', { name: 'Your gate' }).waitFor()
  // A short address that leads nowhere must say so to her as well, instead of turning her away for
  // having no workspace.
  await sara.goto('/n/gone')
  await sara.getByText('Could not open link').waitFor()
  await sara.goto('/')
  await sara.getByRole('link', { name: 'Open your page at Example' }).click()
  await sara.getByText('Your gate').waitFor()
  await sara.goto('/CustomerPortal')
  await sara.getByText('Your gate').waitFor()

  // What her page has asked before her access ends says nothing of it, and may be long in coming.
  await sara.route('**/functions/enterPortal', () => {}, { times: 1 })
  // Listening starts before the sharing below, which is what makes her page ask again. Started
  // afterwards, it could miss the request and wait in vain.
  const asked = sara.waitForRequest('**/functions/enterPortal')
  await ask(ada, 'ada', '/functions/sharePortalCase', share)
  await asked
  // The button in the region opens a dialog whose confirming button has the same name, so the
  // second click is limited to the dialog.
  await access.getByRole('button', { name: 'Revoke this customer access' }).click()
  await ada.getByRole('dialog').getByRole('button', { name: 'Revoke this customer access' }).click()
  // Her page has to learn of the lost access although its earlier request is still unanswered, and
  // the workspace's name must be gone with the rest.
  await sara.getByText('Nothing is open to you here').waitFor()
  expect(await sara.getByText('Example', { exact: true }).count()).toBe(0)
})

test('a customer opens a request on a phone in Persian, and reads the answer at once, but no private note', async () => {
  const server = await openCrmServer()
  onTestFinished(() => server.stop())
  const ada = await visit('about:blank', {}, server)
  await ask(ada, 'ada', '/functions/configureQueue', { name: 'Support', timezone: 'UTC' })
  const invite = { customer_id: 'linden', email: 'gil@example.com', label: 'Linden', hours: 24 }
  await ask(ada, 'ada', '/functions/invitePortalCustomer', invite)

  const staff = await visit('/CRM?section=companies&customer=linden', { person: 'ada' }, server)
  // New requests from this customer have to be allowed by staff first. The button to stop them
  // appears once that is saved, so it serves as the sign to go on.
  const intake = staff.getByRole('region', { name: 'Customer portal intake' })
  await intake.getByRole('button', { name: 'Edit' }).click()
  const dialog = staff.getByRole('dialog')
  await dialog.getByRole('checkbox', { name: 'This customer can create new support requests.' }).check()
  await dialog.getByRole('checkbox', { name: 'I reviewed the original customer' }).check()
  await dialog.getByRole('button', { name: 'Save request intake' }).click()
  await intake.getByRole('button', { name: 'Stop new requests for this customer' }).waitFor()

  const gil = await visit('/CustomerPortal/workspace', { person: 'gil', language: 'fa', width: 390 }, server)
  await gil.getByLabel('رمز عبور').fill(password) // nobody has shown yet that the address is theirs
  await gil.getByRole('button', { name: 'کد را برایم ایمیل کنید' }).click()
  // The password alone is not enough here: the code mailed to the invited address completes the
  // proof before he can join.
  await gil.getByLabel('کد').fill((await readMail(server.DATA_DIR, 'gil@example.com')).code)
  await gil.getByRole('button', { name: 'تأیید' }).click()
  await gil.getByRole('button', { name: 'پیوستن' }).click()
  await gil.getByRole('button', { name: 'درخواست پشتیبانی جدید' }).click()
  await gil.getByLabel('عنوان درخواست').fill('کارت گم شد')
  await gil.getByLabel('شرح درخواست').fill('در آب افتاد.')
  await gil.getByRole('dialog').getByRole('checkbox').check()
  // The first time the connection breaks.
  await gil.route('**/functions/openPortalCase', route => route.abort(), { times: 1 })
  await gil.getByRole('button', { name: 'ثبت درخواست پشتیبانی' }).click()
  await gil.getByText('نخست ببینید درخواست قبلی شما رسیده است یا نه.').waitFor()
  // After cancelling, the request is sent again without filling anything in, so his text must have
  // survived the failure.
  await gil.getByRole('button', { name: 'لغو درخواست قبلی' }).click()
  await gil.getByRole('button', { name: 'ثبت درخواست پشتیبانی' }).click()
  await gil.getByRole('heading', { name: 'کارت گم شد' }).waitFor()

  const [ticket] = await ask(ada, 'ada', '/entities/CrmRecord/filter', { query: { title: 'کارت گم شد' } })
  // The private note is written before the public answer. Once the answer shows on his page, a
  // leaked note would have had its chance to show too.
  await ask(ada, 'ada', '/functions/addRecordNote', { record_id: ticket.id, body: 'Charge him' })
  await staff.goto('/CRM?section=agent-queue')
  await staff.getByRole('link', { name: 'Open Customer portal' }).click()
  const talk = staff.getByRole('region', { name: 'Customer portal conversation' })
  await talk.getByText('در آب افتاد.').waitFor()
  await talk.getByLabel('Customer-facing message').fill('A new one is at pier 3.')
  await talk.getByRole('checkbox', { name: 'I reviewed the case, audience and outward response.' }).check()
  await talk.getByRole('button', { name: 'Publish portal response' }).click()
  // The match is limited to paragraphs, so the message is found as text in the conversation and
  // not in some other element.
  await gil.locator('p', { hasText: 'A new one is at pier 3.' }).waitFor()
  await gil.getByLabel('پیام شما').fill('ممنون!')
  await gil.getByRole('checkbox').check()
  await gil.getByRole('button', { name: 'ارسال پاسخ' }).click()
  await talk.getByText('ممنون!').waitFor()
  // Checked last, after messages have gone both ways, because a count looks at the page as it is
  // and does not wait.
  expect(await gil.getByText('Charge him').count()).toBe(0)
})
