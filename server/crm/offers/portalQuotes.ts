import type { InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/crm/offers/functions.ts'
import { closeLinks, openLink } from '#server/core/accounts/links.ts'
import { Answer } from '#server/core/door/answer.ts'
import { linkExpired, notFound, stale } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { openStoredFile } from '#server/core/files/openStoredFile.ts'
import { readQuoteDay } from '#server/crm/commercial/shared/readQuoteDay.ts'
import { otherParty } from '#server/crm/offers/errors.ts'
import { isOffered, purpose, reviewOf, tellKeepers } from '#server/crm/offers/quoteLinks.ts'
import { openPortal } from '#server/crm/portal/shared/openPortal.ts'

type Held = InputOf<typeof functions.reviewPortalQuote>

/** What the link offers to the account for which it was made. To everybody else it looks like one that has ended. */
async function openOffer({ workspace_id, token }: Held, c: Reading) {
  const id = await openLink(c.queries, purpose, token)
  const inside = c.systemIn(workspace_id)
  const [link] = await inside.list('PortalQuoteLink', { query: { id, state: 'WAITING' }, limit: 1 })
  if (!link) throw linkExpired()
  const { record_id, principal_id, version } = link
  const own = { id: principal_id, account_id: c.caller.account }
  if (!(await inside.list('PortalPrincipal', { query: own, limit: 1 })).length) throw linkExpired()
  // It may be for another customer than the one whose page they have open.
  const { customers } = await openPortal({ workspace_id, principal_id }, c)
  const [record] = await inside.list('CrmRecord', { query: { id: record_id }, limit: 1 })
  const [stored] = await inside.list('CrmQuoteVersion', { query: { record_id, version }, limit: 1 })
  const today = await readQuoteDay(workspace_id, c)
  if (!record || !stored || !isOffered(record, version, today) || !customers.includes(record.customer_id))
    throw linkExpired()
  return { link, record, stored, today, seen: reviewOf(stored, link) }
}

export const reviewPortalQuote = async (input: Held, c: Reading) => (await openOffer(input, c)).seen

export async function readPortalQuotePdf(dataFolder: string, input: Held, c: Reading) {
  const { link } = await openOffer(input, c)
  const file = await openStoredFile(dataFolder, link.file_url)
  if (!file) throw notFound()
  const name = link.file_name.replace(/(\.pdf)?$/i, '.pdf')
  return new Answer(Buffer.from(await file.arrayBuffer()), { file: { name, type: 'application/pdf' } })
}

/** All of it, or nothing: the link is used, the quotation accepted, and what was seen is kept. */
export async function acceptPortalQuote(
  { party_name, review, ...input }: InputOf<typeof functions.acceptPortalQuote>,
  c: Changing,
) {
  const { link, record, stored, today, seen } = await openOffer(input, c)
  if (party_name !== link.party_name) throw otherParty()
  if (review !== seen.review) throw stale()
  const inside = c.systemIn(input.workspace_id)
  const accepted = await inside.update('CrmRecord', record.id, now => {
    if (!isOffered(now, link.version, today)) throw linkExpired() // somebody was faster
    return { status: 'ACCEPTED' as const }
  })
  const accepted_at = new Date().toISOString()
  await inside.update('PortalQuoteLink', link.id, { state: 'ACCEPTED', accepted_at, accepted_review: review })
  await inside.update('CrmQuoteVersion', stored.id, {
    outcome: {
      status: 'ACCEPTED',
      evidence: `${party_name} · ${link.file_name} · SHA-256: ${link.sha256}`,
      email: c.caller.email,
      noted_at: accepted_at,
    },
  })
  await closeLinks(c.queries, purpose, link.id)
  await tellKeepers(accepted, 'CRM_QUOTE_ACCEPTED', c)
  return { version: link.version }
}
