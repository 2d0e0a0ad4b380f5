import { fillVariables } from '#common/crm/messaging/templates/messageTemplateVariables.ts'
import { readWriter } from '#server/crm/messaging/campaigns/readWriter.ts'
import type { CampaignReads } from '#server/crm/messaging/campaigns/shared/offerCampaignChannel.ts'

/** A published text for each reader, in the name of whoever sends it. Nothing if there is none. */
export async function openText(id: string, agent: string, c: CampaignReads) {
  const [[version], writer] = await Promise.all([
    c.asSystem.list('CrmMessageTemplateVersion', { query: { id } }),
    readWriter(agent, c),
  ])
  if (!version?.version) return
  const valuesFor = (name: string, title?: string) => ({ ...writer, 'customer.name': name, 'record.title': title })
  return {
    ...version,
    valuesFor,
    write: (name: string, title?: string) => fillVariables(version.body, valuesFor(name, title)),
  }
}
