/*
 * Follows one support permission through three browsers at once: Ada connects the customer's
 * panel, Bea asks to read it, and Una, the customer, grants part of that and later withdraws it. A
 * channel host stands in for the SMS provider and must start first, because the CRM server is
 * opened with its settings. The pages of Ada and Bea are not reloaded between the steps, so the
 * test also shows that decisions reach pages that are already open.
 */
import { expect, onTestFinished, test } from 'vitest'
import { startChannelHost } from '#tests/channelHost.ts'
import { openCrmServer } from '#tests/crmServer.ts'
import { visit } from '#tests/journey.ts'
import { smsKeys } from '#tests/smsHost.ts'

test('a customer lets one colleague read the balance of her own SMS account, until she ends that', async () => {
  const host = await startChannelHost()
  // Registered right after the start, so the host is stopped even if opening the server fails.
  // `void` drops the result, so nobody waits for it.
  onTestFinished(() => void host.stop())
  const server = await openCrmServer(host.settings)
  onTestFinished(() => server.stop())
  const invite = { customer_id: 'linden', email: 'una@example.com', label: 'Una', hours: 24 }
  const { id: invite_id } = await server.call('invitePortalCustomer', invite)
  // Una accepts the invitation herself, hence the third argument; her portal page further down
  // depends on it.
  await server.call('joinPortal', { workspace_id: 'workspace', invite_id }, 'una')
  const { id: product_id } = await server.call('saveProduct', { name: 'Text messages' })
  const about = { name: 'Their texts', reference: '', customer_id: 'linden', product_id, evidence: '' }
  const account = await server.call('createServiceAccount', { ...about, kind: 'EXTERNAL' })
  // Bea has to be an editor here to open the account and ask for access.
  const people = {
    owner_email: 'ada@example.com',
    team_id: null,
    reader_emails: [],
    editor_emails: ['bea@example.com'],
  }
  await server.call('shareServiceAccount', { account_id: account.id, evidence: '', ...people })

  const place = `/CRM?section=service-accounts&record=${account.id}`
  const ada = await visit(place, { person: 'ada' }, server)
  await ada.getByRole('button', { name: 'Connect panel' }).click()
  const binding = ada.getByRole('dialog', { name: 'Connect panel' })
  // These credentials come from the test host's own keys, so that 'Check and connect' can succeed.
  await binding.getByLabel('Panel username').fill(smsKeys.FARAPAYAMAK.username)
  await binding.getByLabel('Panel API key').fill(smsKeys.FARAPAYAMAK.apiKey)
  await binding.getByLabel('How do you know that this panel is theirs?').fill('She has shown us its page.')
  await binding.getByRole('checkbox').check()
  await binding.getByRole('button', { name: 'Check and connect' }).click()
  await binding.waitFor({ state: 'detached' })

  const bea = await visit(place, { person: 'bea' }, server)
  await bea.getByRole('button', { name: 'Ask for support access' }).click()
  const asking = bea.getByRole('dialog', { name: 'Ask for support access' })
  await asking.getByLabel('Reason').fill('Texts do not arrive.')
  // Bea asks for two rights, so that the customer has one to refuse.
  await asking.getByLabel('Allow sender-line reading').check()
  await asking.getByLabel('Allow balance reading').check()
  await asking.getByLabel('I reviewed').check()
  await asking.getByRole('button', { name: 'Ask the customer' }).click()

  const una = await visit('/CustomerPortal/workspace', { person: 'una', language: 'fa', width: 390 }, server)
  await una.getByRole('button', { name: 'بررسی درخواست' }).click()
  const decision = una.getByRole('dialog')
  // Una unticks the sender lines and thereby grants the balance alone.
  await decision.getByLabel('دیدن خطوط ارسال').uncheck()
  await decision.getByLabel('می‌دانم چه کسی').check()
  await decision.getByRole('button', { name: 'اجازهٔ دسترسی' }).click()

  await bea.getByRole('button', { name: 'Read approved panel data' }).click()
  await bea.getByText('Balance: 1,250').waitFor()
  // Counted only after the balance has appeared, since before that nothing would have been read
  // yet.
  expect(await bea.getByText('30001').count()).toBe(0)
  await ada.getByText('Active').first().waitFor()
  // Ada owns the account and connected the panel, yet the permission is Bea's and gives Ada no
  // button.
  expect(await ada.getByRole('button', { name: 'Read approved panel data' }).count()).toBe(0)

  await una.getByRole('button', { name: 'بررسی درخواست' }).click()
  // The same button now opens the withdrawal, whose dialog has a single box to confirm.
  await decision.getByRole('checkbox').check()
  await decision.getByRole('button', { name: 'پس گرفتن دسترسی' }).click()
  // The balance already shown must vanish from Bea's open page, not just be refused at her next
  // reading.
  await bea.getByText('Balance: 1,250').waitFor({ state: 'detached' })
  await bea.getByText('Withdrawn').waitFor()
  await una.getByText('پس‌گرفته‌شده').waitFor()
})
