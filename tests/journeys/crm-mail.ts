/*
 * Sends mail from a deal and a ticket, and takes in what customers answer, with a mail host that
 * the tests run themselves. `connectMailbox` and `addCustomer` prepare a sender and those to whom
 * it may write, through `call`, which uses the one `page` of the whole file. The letters are then
 * written, reviewed and sent in the browser, and `host` shows what went out and delivers what
 * comes back. Both tests share host and server, so each has a mailbox and customers of its own.
 */
import { setTimeout } from 'node:timers/promises'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, openVisit, visit } from '#tests/journey.ts'
import { mailPassword, startMailHost } from '#tests/mailHost.ts'
import { readMail } from '#tests/mails.ts'

let host: Awaited<ReturnType<typeof startMailHost>>
let server: Awaited<ReturnType<typeof openCrmServer>>
let page: Awaited<ReturnType<typeof openVisit>>
const call = async (name: string, input: object) => (await ask(page, 'ada', `/functions/${name}`, input)).data

beforeAll(async () => {
  // The host comes first because the server is started with its settings.
  host = await startMailHost()
  server = await openCrmServer(host.settings)
  page = await openVisit({}, server)
})
afterAll(async () => {
  // Taken down in the opposite order of the start. The `?.` covers a start that failed halfway,
  // where the later ones are still undefined.
  await page?.close()
  await server?.stop()
  await host?.stop()
})

/** Ada gets a mailbox from which she writes. */
async function connectMailbox(name: string) {
  const address = `${name.toLowerCase()}@mail.test`
  const account = await host.endpointsOf(address)
  const password = mailPassword
  const { connection_id, revision } = await call('saveMailboxConnection', {
    name,
    kind: 'SHARED',
    account: {
      address: address,
      imap: { ...account.imap, password },
      smtp: { ...account.smtp, password },
    },
    allowedUserIds: ['ada'],
    allowedTeamIds: [],
  })
  // The folders are known only after the connection was verified, so the mailbox is saved a second
  // time with them. That save names the revision of the first one, and the steps for the sender
  // use the revision that it returns.
  const { verifiedFolders: selectedFolders } = await call('verifyMailboxConnection', { connection_id, revision })
  const historySince = '2020-01-01T00:00:00.000Z'
  const chosen = { id: connection_id, revision, name, kind: 'SHARED', selectedFolders, historySince }
  // Ada alone is allowed to use the mailbox. The first test relies on this when it expects that
  // Bea finds none of its mail.
  const mailbox = await call('saveMailboxConnection', { ...chosen, allowedUserIds: ['ada'], allowedTeamIds: [] })
  await call('requestSender', { connection_id, revision: mailbox.revision })
  // The code is a line of exactly 32 letters, digits, underscores or hyphens; `m` lets `^` and `$`
  // match at each line. Without such a line, `exec` gives null and the test stops here.
  const [code] = /^[\w-]{32}$/m.exec((await readMail(server.DATA_DIR, address)).text)!
  await call('confirmSender', { connection_id, revision: mailbox.revision, code })
}

async function addCustomer(name: string) {
  // The address serves both as contact point and as key of the consent, so the two must be written
  // alike.
  const value = `${name.toLowerCase()}@mail.test`
  const { id } = await call('saveCustomer', { kind: 'PERSON', name, contact_points: [{ kind: 'EMAIL', value }] })
  const asked = { customer_id: id, contact_key: value, channel: 'EMAIL', purpose: 'SERVICE' }
  // The consent covers mail for service, and is stored before any letter is written to this
  // customer.
  await call('saveConsent', { ...asked, status: 'OPTED_IN', evidence: 'At the fair' })
  return id as string
}

test('a customer and a participant get a file about a deal, and the answer stands there for who reads the mailbox', async () => {
  await connectMailbox('Sales')
  const customer_id = await addCustomer('Sara')
  await addCustomer('Mina')
  const stages = [{ key: 'offer', name: 'Offer', category: 'OPEN', probability: 50 }]
  const pipeline = await call('configurePipeline', { name: 'Sales', stages })
  const deal = await call('saveRecord', {
    kind: 'DEAL',
    title: 'Forty lamps',
    customer_id,
    stage_id: pipeline.stages[0].id,
  })
  // Bea may read the deal but was not allowed to use the mailbox, which is the difference that the
  // end of this test looks at.
  await call('shareRecord', { record_id: deal.id, reader_emails: ['bea@example.com'], editor_emails: [] })

  const ada = await visit(`/CRM?section=deals&record=${deal.id}`, { person: 'ada' }, server)
  await ada.getByRole('button', { name: 'Add participant' }).click()
  const participant = ada.getByRole('dialog', { name: 'Add participant' })
  await participant.getByRole('combobox', { name: 'Customer' }).click()
  await ada.getByRole('option', { name: 'Mina' }).click()
  await participant.getByRole('button', { name: 'Save' }).click()
  // Mina has to be a participant before the letter is opened, since she is chosen from its
  // recipients.
  await participant.waitFor({ state: 'detached' })

  const emails = ada.getByRole('region', { name: 'Connected email' })
  await emails.getByRole('button', { name: 'New email' }).click()
  const letter = ada.getByRole('dialog', { name: 'New email' })
  // Sara, the customer of the deal, is in the letter from the start; the menu adds Mina alone.
  await letter.getByText('Sara').waitFor()
  await letter.getByRole('button', { name: 'To: Choose recipients' }).click()
  await ada.getByRole('menuitemcheckbox', { name: 'Mina' }).click()
  // Closes the menu of recipients, which stays open after a choice, so that the fields of the
  // letter can be reached.
  await ada.keyboard.press('Escape')
  await letter.getByRole('textbox', { name: 'Email subject' }).fill('Second offer')
  await letter.getByRole('textbox', { name: 'Email message' }).click()
  await ada.keyboard.type('All forty by January.')
  const offer = { name: 'offer.txt', mimeType: 'text/plain', buffer: Buffer.from('7560 EUR') }
  await letter.locator('input[type=file]').first().setInputFiles(offer)
  await letter.getByRole('button', { name: 'Review' }).click()
  await letter.getByRole('checkbox', { name: 'I reviewed the recipients' }).check()
  await letter.getByRole('button', { name: 'Send', exact: true }).click()
  await emails.getByRole('button', { name: 'Second offer' }).waitFor()
  // Counts all that the host has sent since it was started, so this holds while no earlier test in
  // the file sends a letter.
  await expect.poll(() => host.sent.length, { timeout: 30_000 }).toBe(1)
  // The poll has just proved that there is one entry, which the type of an array cannot tell;
  // hence the tuple.
  const [{ to, message }] = host.sent as [(typeof host.sent)[number]]
  // One message goes to both. They are sorted because the order of recipients does not matter.
  expect(to.toSorted()).toEqual(['mina@mail.test', 'sara@mail.test'])
  expect(message).toContain('offer.txt')

  // The inner expression finds the header line, in whatever case it is written, and the outer one
  // takes the id with its angle brackets out of it. The answer names this id in both of its
  // reference fields, as a mail program would, and so can be matched with the letter.
  const [messageId] = /<[^<>\s]+@mail\.test>/.exec(/^message-id:.*$/im.exec(message)![0])!
  const answer = { from: 'Sara <sara@mail.test>', subject: 'Re: Second offer', text: 'Then we sign this week.' }
  await host.deliver('sales@mail.test', {
    ...answer,
    to: 'sales@mail.test',
    inReplyTo: messageId,
    references: messageId,
  })
  await emails.getByText('Then we sign this week.').waitFor()

  const bea = await visit(`/CRM?section=deals&record=${deal.id}`, { person: 'bea' }, server)
  // Waits until the deal stands on Bea's page; `count` does not wait, and on an empty page it
  // would be 0 for the wrong reason.
  await bea.getByRole('region', { name: 'Case participants' }).getByRole('link', { name: 'Mina' }).waitFor()
  expect(await bea.getByText('Second offer').count()).toBe(0)
  // Asks the server as well, since a page could merely leave out what it was sent.
  expect(await ask(bea, 'bea', '/entities/CrmEmailConnection/filter', { query: { record_id: deal.id } })).toEqual([])
})

test('time stands still while a customer is asked by mail, and goes on from the new mail that answers', async () => {
  await connectMailbox('Help')
  const customer_id = await addCustomer('Lena')
  // The calendar is open at all hours, so the time of a goal runs at whatever hour the test does.
  const service_goals = {
    serviceCalendar: { mode: 'ALWAYS', timezone: 'UTC' },
    responseGoalMinutes: 60,
    resolutionGoalMinutes: 600,
    escalationSteps: [],
  }
  const { id: queue_id } = await call('configureQueue', { name: 'Help', timezone: 'UTC', service_goals })
  const ticket = await call('saveRecord', { kind: 'TICKET', title: 'The lamp is dark', customer_id, queue_id })
  const ada = await visit(`/CRM?section=tickets&record=${ticket.id}`, { person: 'ada' }, server)
  await ada.getByRole('button', { name: 'New email' }).click()
  const letter = ada.getByRole('dialog', { name: 'New email' })
  await letter.getByText('Lena').waitFor()
  await letter.getByRole('textbox', { name: 'Email subject' }).fill('Your lamp')
  await letter.getByRole('textbox', { name: 'Email message' }).click()
  await ada.keyboard.type('Which number is on it?')
  // This mark makes the ticket wait for its customer, and brings the button that confirms the
  // reply.
  await letter.getByRole('checkbox', { name: 'This response asks the customer' }).check()
  await letter.getByRole('button', { name: 'Review' }).click()
  await letter.getByRole('checkbox', { name: 'I reviewed the recipients' }).check()
  await letter.getByRole('button', { name: 'Send', exact: true }).click()
  // Looked up anew at each use, so it still works after the page has gone to the mail and back.
  const confirm = ada.getByRole('button', { name: 'Confirm customer reply' })
  await confirm.waitFor()

  await setTimeout(1000) // mail servers note the second only in which a mail arrived
  // The mail has a subject of its own and refers to no earlier one, so nothing in it leads to the
  // ticket; Ada connects it by hand.
  await host.deliver('help@mail.test', { from: 'Lena <lena@mail.test>', subject: 'The lamp', text: 'It is 7-411.' })
  await ada.goto('/CRM?section=email')
  await ada.getByRole('button', { name: /It is 7-411/ }).click()
  await ada.getByRole('button', { name: 'Connect existing case' }).click()
  const connecting = ada.getByRole('dialog', { name: 'Connect existing case' })
  await connecting.getByRole('combobox', { name: 'Original record', exact: true }).click()
  await ada.getByRole('option', { name: 'The lamp is dark' }).click()
  await connecting.getByRole('button', { name: 'Connect record' }).click()
  await ada.getByRole('link', { name: 'The lamp is dark' }).first().waitFor()

  await ada.goto(`/CRM?section=tickets&record=${ticket.id}`)
  await confirm.click()
  const deciding = ada.getByRole('dialog', { name: 'Confirm customer reply' })
  await deciding.getByRole('combobox', { name: 'Received message' }).click()
  await ada.getByRole('option', { name: /It is 7-411/ }).click()
  await deciding.getByRole('textbox', { name: 'Evidence and reason' }).fill('The number')
  await deciding.getByRole('button', { name: 'Save decision' }).click()
  await deciding.waitFor({ state: 'detached' })
  // The button goes away once the reply is confirmed, and with that the decision is stored and can
  // be asked for.
  await confirm.waitFor({ state: 'detached' })
  const [{ runs }] = await ask(ada, 'ada', '/entities/CrmServiceCommitment/filter', { query: { record_id: ticket.id } })
  // Sorted with the newest first, so the first entry is Lena's mail and not one that the test
  // before received.
  const [mail] = await ask(ada, 'ada', '/entities/RetrievedMessage/filter', { query: {}, sort: '-created_date' })
  // The last run starts when the mail came in, not when Ada confirmed it, which was several steps
  // later.
  expect(runs.at(-1).from).toBe(mail.created_date)

  // Whoever is no customer yet becomes one with what their mail says of them.
  await host.deliver('help@mail.test', { from: 'Nora <nora@mail.test>', subject: 'A chair', text: 'It wobbles.' })
  await ada.goto('/CRM?section=agent-queue')
  await ada.getByRole('button', { name: 'Customer email' }).click()
  await ada.getByRole('button', { name: /It wobbles/ }).click()
  await ada.getByRole('button', { name: 'New ticket' }).click()
  await ada.getByRole('dialog', { name: 'Add ticket' }).getByRole('combobox', { name: 'Customer' }).click()
  await ada.getByRole('option', { name: 'Add a contact' }).click()
  const customer = ada.getByRole('dialog', { name: 'Add contact' })
  // `evaluateAll` takes the fields that are there at that moment and does not wait for more, so
  // the dialog has to be open first.
  await customer.getByRole('textbox', { name: 'Name' }).waitFor()
  const typed = await customer
    .getByRole('textbox')
    .evaluateAll(fields => fields.map(field => (field as HTMLInputElement).value))
  // Other fields may hold anything; it matters that name and address were both taken from the
  // sender of the mail.
  expect(typed).toEqual(expect.arrayContaining(['Nora', 'nora@mail.test']))
})
