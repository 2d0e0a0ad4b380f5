import type { OptOut } from '#common/crm/messaging/email-campaigns/functions.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { findStatuses } from '#server/crm/consent/shared/findPermitted.ts'
import { optOutByLink } from '#server/crm/consent/shared/optOutByLink.ts'
import { countRecipients, findRecipients, type RecipientRow } from '#server/crm/messaging/campaigns/queries.ts'
import { textIn } from '#server/crm/messaging/email-campaigns/copy.ts'
import { noteOptOut } from '#server/crm/messaging/email-campaigns/queries.ts'
import { languageOf } from '#server/crm/messaging/email-campaigns/writeLetter.ts'
import { openPublicLink } from '#server/sharing/shared/publicLinks.ts'

/** What the links at the end of marketing open. */
export const OPT_OUT = 'campaign opt-out'

async function findReader(token: string, c: Reading) {
  const {
    workspace,
    record: run,
    options,
    own,
  } = await openPublicLink<'CrmCampaignRun', { nr: number }>(c, OPT_OUT, token)
  const [reader] = await findRecipients(c.queries, run.id, { ids: [options.nr], limit: 1 })
  const { name } = await own.get('Workspace', workspace)
  return { workspace, run, reader, sender: run.brand?.name || name }
}

/** Whoever has opted out may have come back since, and then opts out again by the same link. */
async function isOut({ profile, key }: Pick<RecipientRow, 'profile' | 'key'>, c: Pick<Reading, 'asSystem' | 'signer'>) {
  if (!key) return true
  const asked = { customer_id: profile ?? '', contact_key: key, channel: 'EMAIL', purpose: 'MARKETING' } as const
  return (await findStatuses([asked], c))[0] === 'OPTED_OUT'
}

export async function readOptOut({ token }: { token: string }, c: Reading): Promise<OptOut> {
  const { workspace, reader, sender } = await findReader(token, c)
  return { sender, address: reader?.value ?? '', isOut: !!reader && (await isOut(reader, c.as(systemOf(workspace)))) }
}

/** Once is enough: whoever opens the link again hears the same. */
export async function optOutOfCampaigns({ token }: { token: string }, c: Changing): Promise<OptOut> {
  const { workspace, run, reader, sender } = await findReader(token, c)
  const inside = c.as(systemOf(workspace))
  const [version] = await inside.list('CrmEmailTemplateVersion', { query: { id: run.template_version_id } })
  const { name } = await inside.get('CrmCampaign', run.campaign_id)
  const evidence = textIn(languageOf(version?.locale ?? ''))('Unsubscribed by the link in “{0}”.', name)
  await optOutReader(inside, reader, evidence)
  return { sender, address: reader?.value ?? '', isOut: true }
}

/** Whoever has got a mail gets no more of them at that address. `c` stands in the workspace. */
export async function optOutReader(c: Changing, reader: RecipientRow | undefined, evidence: string) {
  if (!reader?.key || (await isOut(reader, c))) return
  await noteOptOut(c.queries, reader.run, reader.nr)
  await optOutByLink(c, { contact_key: reader.key, evidence })
  // Whether it had left may have been unknown until now.
  if (reader.state === 'UNKNOWN')
    await c.update('CrmCampaignRun', reader.run, await countRecipients(c.queries, reader.run))
  else await c.renew('CrmCampaignRun', reader.run)
}
