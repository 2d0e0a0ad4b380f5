import { findAccount } from '#server/core/accounts/accounts.ts'
import type { CampaignReads } from '#server/crm/messaging/campaigns/shared/offerCampaignChannel.ts'

/** What a text can say of who has written it. */
export async function readWriter(email: string, c: CampaignReads) {
  const [[workspace], person] = await Promise.all([
    c.asSystem.list('Workspace', { query: { id: c.caller.workspace } }),
    findAccount(c.queries, email),
  ])
  return { 'workspace.name': workspace?.name, 'agent.name': person?.full_name || email }
}
