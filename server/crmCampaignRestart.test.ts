import { join } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import { expect, test, vi } from 'vitest'
import { openDatabase } from '#server/core/database/database.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import consent from '#server/crm/consent/feature.ts'
import customers from '#server/crm/customers/feature.ts'
import { startRun } from '#server/crm/messaging/campaigns/controlRun.ts'
import campaigns from '#server/crm/messaging/campaigns/feature.ts'
import { countRecipients, insertRecipients } from '#server/crm/messaging/campaigns/queries.ts'
import { offerCampaignChannel } from '#server/crm/messaging/campaigns/shared/offerCampaignChannel.ts'
import { openTestDoor } from '#tests/door.ts'

test('a server that is restarted knows of everybody in a campaign whether they have got it', async () => {
  const { call, door, folder } = await openTestDoor([campaigns, customers, consent])
  await call('ada', 'GET /entities/CrmCampaign') // jobs begin with the first call
  let begun = 0
  offerCampaignChannel('EMAIL', {
    consent: 'EMAIL',
    open: async () => ({}),
    take: async (_, recipients) => ({ letters: recipients.map(() => ({})) }),
    async send() {
      begun++
      await setTimeout(300)
      return {}
    },
  })
  const addresses = Array.from({ length: 300 }, (_, at) => `reader${at}@post.test`)
  const run_id = await door.change({ account: 'ada', email: 'ada@example.com' }, async system => {
    const c = system.as(systemOf('workspace'))
    const source = { purpose: 'MARKETING', template_version_id: 'text', connection_id: 'mailbox' } as const
    const owner_email = 'ada@example.com'
    const campaign = await c.create('CrmCampaign', {
      ...source,
      channel: 'EMAIL',
      name: 'Winter',
      segment_id: 'all',
      owner_email,
    })
    const run = await c.create('CrmCampaignRun', {
      ...source,
      campaign_id: campaign.id,
      controlState: 'ACTIVE',
      counts: {},
      expires_at: new Date().toISOString(),
      principal_email: owner_email,
      launched_at: new Date().toISOString(),
      turn: 1,
    })
    const rows = []
    for (const [nr, key] of addresses.entries()) {
      const contact_points = [{ kind: 'EMAIL' as const, value: key, normalized_value: key }]
      const named = { kind: 'PERSON', name: key, owner_email } as const
      const { id } = await c.create('CrmCustomer', { ...named, contact_points, contact_keys: [key] })
      await c.create('CrmConsent', {
        customer_id: id,
        contact_key: key,
        channel: 'EMAIL',
        purpose: 'MARKETING',
        status: 'OPTED_IN',
        evidence: 'Said so.',
        permitted_at: new Date().toISOString(),
      })
      const contact = { profile: id, relationship: null, owner: null, key, value: key, reason: null, asks: false }
      rows.push({ ...contact, nr, customer: id, kind: 'PERSON' as const, name: key, variant: null, parts: null })
    }
    await insertRecipients(c.queries, 'workspace', run.id, rows)
    await startRun(c, run)
    return run.id
  })
  await vi.waitFor(() => expect(begun).toBeTruthy(), { timeout: 30_000 })
  await door.close()
  const database = await openDatabase(join(folder, 'database'))
  const { counts } = await countRecipients(database, run_id)
  await database.close()
  expect(counts).toEqual({ ACCEPTED: begun, QUEUED: addresses.length - begun })
})
