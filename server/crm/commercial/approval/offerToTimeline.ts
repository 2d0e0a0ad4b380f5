import type { TimelinePart } from '#server/crm/records/shared/offerActivity.ts'
import { offerActivity } from '#server/crm/records/shared/offerActivity.ts'

const quotationsOf = ({ records }: TimelinePart) => records.flatMap(({ kind, id }) => (kind === 'QUOTE' ? id : []))
/** More than anybody asks for one quotation. */
const all = { limit: 1000 } as const

offerActivity<'QUOTE_APPROVAL'>({
  async read(part, c) {
    const record_id = quotationsOf(part)
    if (!record_id.length) return []
    const requests = await c.list('CrmQuoteApproval', { query: { record_id }, sort: '-created_date', ...all })
    const events = requests.flatMap(({ id, created_date, created_by, record_id: about, version, decisions }) => {
      const told = { kind: 'QUOTE_APPROVAL' as const, about, version }
      return [
        { ...told, id, created_date, created_by, state: 'PENDING' as const },
        ...decisions.map(({ email, decision: state, evidence, decided_at }) => ({
          ...told,
          id: `${id} ${email}`,
          created_date: decided_at,
          created_by: email,
          state,
          evidence,
        })),
      ]
    })
    return events.filter(({ created_date }) => !part.until || created_date <= part.until)
  },
})

offerActivity<'QUOTE_OUTCOME'>({
  async read(part, c) {
    const record_id = quotationsOf(part)
    if (!record_id.length) return []
    const versions = await c.list('CrmQuoteVersion', { query: { record_id }, sort: '-created_date', ...all })
    return versions.flatMap(({ id, record_id: about, version, outcome }) => {
      if (!outcome || (part.until && outcome.noted_at > part.until)) return []
      const { status, evidence, email: created_by = '', noted_at: created_date } = outcome
      return {
        kind: 'QUOTE_OUTCOME' as const,
        id: `${id} outcome`,
        about,
        version,
        status,
        evidence,
        created_by,
        created_date,
      }
    })
  },
})
