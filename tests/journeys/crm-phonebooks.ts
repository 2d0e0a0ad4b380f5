/*
 * Follows one phone number from a vault item into the CRM and on to a provider's phone book. The
 * number already belongs to a customer, so the import needs a reason; later the provider's entry
 * is changed from outside, so the second write must give way. The channel host plays the provider
 * and keeps the phone book that the last assertion reads.
 */
import { expect, onTestFinished, test } from 'vitest'
import { startChannelHost } from '#tests/channelHost.ts'
import { openCrmServer } from '#tests/crmServer.ts'
import { openVault } from '#tests/openVault.ts'
import { phonebookPlace } from '#tests/phonebookHost.ts'
import { smsKeys } from '#tests/smsHost.ts'

test('a number from the vault belongs to a customer already, and its phone book entry is never overwritten', async () => {
  const host = await startChannelHost()
  // Each stop is registered right after its start, so a failure further down still cleans up.
  // Vitest runs these in reverse order, which stops the CRM server before the host it talks to.
  onTestFinished(() => void host.stop())
  const server = await openCrmServer(host.settings)
  onTestFinished(() => server.stop())
  const contact_points = [{ kind: 'PHONE', value: '+989121110000' }]
  const sara = await server.call('saveCustomer', { kind: 'PERSON', name: 'Sara', contact_points })
  await server.call('connectPanel', { provider: 'TWILIO', credentials: smsKeys.TWILIO })

  const ada = await openVault('ada', undefined, server)
  await ada.getByRole('button', { name: 'New item' }).click()
  const editor = ada.getByRole('dialog', { name: 'New item' })
  await editor.getByRole('tab', { name: 'Phone number' }).click()
  await editor.getByLabel(/^Title/).fill('The shop')
  // This is Sara's number written with spaces. The import must see it as the same as
  // +989121110000, or no conflict would come up.
  await editor.getByLabel('Phone number', { exact: true }).fill('+98 912 111 0000')
  await editor.getByRole('button', { name: 'Save' }).click()
  await ada.getByRole('button', { name: 'Add to the phone book' }).click()
  const importing = ada.getByRole('dialog', { name: 'Import a Vault phone contact' })
  await importing.getByRole('checkbox').check()
  await importing.getByRole('button', { name: 'Import selected contact' }).click()
  // The first import does not go through but names Sara as the holder. Only with a reason for a
  // separate identity does the second press succeed.
  await importing.getByText('Sara').waitFor()
  await importing.getByLabel('Reason for a separate identity').fill('Her shop has the same line.')
  await importing.getByRole('button', { name: 'Import selected contact' }).click()
  await ada.getByText('“The shop” is in the phone book').waitFor()

  await ada.goto('/CRM?section=panels')
  await ada.getByRole('button', { name: 'Phonebook groups' }).click()
  const groups = ada.getByRole('dialog', { name: 'Provider phonebook groups' })
  await groups.getByLabel('Existing Sync service SID').fill(phonebookPlace.serviceSid)
  await groups.getByLabel('Existing Sync map SID').fill(phonebookPlace.mapSid)
  await groups.getByRole('button', { name: 'Verify and save group' }).click()
  await groups.waitFor({ state: 'detached' })

  await ada.goto(`/CRM?section=contacts&customer=${sara.id}`)
  const book = ada.getByRole('region', { name: 'Reviewed provider phonebook' })
  const review = ada.getByRole('dialog', { name: 'Review phonebook projection' })
  // Performs one reviewed write, with an optional change slipped in after the review is ticked and
  // before it is sent. That gap is where an outside edit makes the review out of date.
  const write = async (meanwhile?: () => void) => {
    await book.getByRole('button', { name: 'Review phonebook write' }).click()
    await review.getByRole('checkbox').check()
    meanwhile?.()
    await review.getByRole('button', { name: 'Write reviewed phonebook projection' }).click()
  }
  await write()
  await book.getByText('Provider projection confirmed').waitFor()
  // The first write created the entry, so this rename at the provider is an edit the CRM has not
  // seen.
  await write(() => host.phonebook.change({ name: 'Sara of the shop' }))
  await book.getByText('External edit conflict; review again').waitFor()
  // The outside name survives, and there is still a single entry for the number: the refused write
  // neither replaced it nor added another.
  expect(host.phonebook.all()).toEqual([{ name: 'Sara of the shop', phone: '+989121110000' }])
})
