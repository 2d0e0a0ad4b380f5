import { canGetMessages, isChannelOf } from '#common/crm/consent/consentStatus.ts'
import type { CampaignChannel, QualificationReason } from '#common/crm/messaging/campaigns/records.ts'
import type { MessageTemplatePurpose } from '#common/crm/messaging/templates/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { findStatuses } from '#server/crm/consent/shared/findPermitted.ts'
import { findCustomersOf } from '#server/crm/customers/shared/findCustomersOf.ts'
import { findAllProfiles } from '#server/crm/customers/shared/findProfiles.ts'
import { findReached, type RecipientRow } from '#server/crm/messaging/campaigns/queries.ts'
import { campaignChannel } from '#server/crm/messaging/campaigns/shared/offerCampaignChannel.ts'

const TOGETHER = 1000

/**
 * What has changed for those of a run who were reviewed: whether each may still be written to there, and what they are called now. Who was combined
 * since gets it once, by whichever of their contacts comes first.
 */
export async function recheck(
  rows: readonly RecipientRow[],
  { channel, purpose }: { channel: CampaignChannel; purpose: MessageTemplatePurpose },
  c: Pick<Reading, 'asSystem' | 'queries' | 'signer'>,
) {
  const { consent } = campaignChannel(channel)
  const checked: { row: RecipientRow; name: string; reason?: QualificationReason }[] = []
  const reached = new Set<string>()
  for (let at = 0; at < rows.length; at += TOGETHER) {
    const part = rows.slice(at, at + TOGETHER)
    const ids = [...new Set(part.flatMap(({ profile }) => profile ?? []))]
    const relationships = part.flatMap(({ relationship }) => relationship ?? [])
    const canonical = await findAllProfiles([...ids, ...part.map(({ customer }) => customer)], c)
    const ownerOf = (id: string) => canonical.get(id) ?? id
    for (const { customer } of await findReached(c.queries, part[0]!.run, [...canonical.keys()]))
      reached.add(ownerOf(customer))
    const [profiles, customers, holding, statuses] = await Promise.all([
      c.asSystem.list('CrmCustomer', { query: { id: ids }, limit: TOGETHER }),
      findCustomersOf(
        ids.map(customer_id => ({ customer_id })),
        c.asSystem,
      ),
      relationships.length
        ? c.asSystem.list('CrmRelationship', { query: { id: relationships, ended_at: null }, limit: TOGETHER })
        : [],
      findStatuses(
        part.map(({ profile, key }) => ({
          customer_id: profile ?? '',
          contact_key: key ?? '',
          channel: consent,
          purpose,
        })),
        c,
      ),
    ])
    const byId = new Map(profiles.map(profile => [profile.id, profile]))
    const isHolding = new Set(holding.map(({ id }) => id))
    const reasonOf = (row: RecipientRow, status: (typeof statuses)[number]): QualificationReason | undefined => {
      const profile = byId.get(row.profile ?? '')
      if (!profile) return 'SOURCE_ACCESS_CHANGED'
      if (profile.archived_at) return 'CUSTOMER_ARCHIVED'
      if (row.relationship && !isHolding.has(row.relationship)) return 'RELATIONSHIP_CHANGED'
      const isThere = profile.contact_points?.some(
        point => isChannelOf(consent, point.kind) && canGetMessages(point) && point.normalized_value === row.key,
      )
      const isTheirs = !!row.relationship || ownerOf(profile.id) === ownerOf(row.customer)
      if (!isThere || !isTheirs || reached.has(ownerOf(row.customer))) return 'CONTACT_CHANGED'
      if (status === 'OPTED_OUT') return 'DESTINATION_OPTED_OUT'
      return status === 'OPTED_IN' ? undefined : 'CONSENT_REQUIRED'
    }
    for (const [index, row] of part.entries()) {
      const reason = reasonOf(row, statuses[index]!)
      if (!reason) reached.add(ownerOf(row.customer))
      checked.push({ row, name: customers.get(row.profile ?? '')?.name ?? row.name, reason })
    }
  }
  return checked
}
