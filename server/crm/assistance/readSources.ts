import type { InputOf } from '#common/core/functions.ts'
import type { AssistanceSource } from '#common/crm/assistance/assistance.ts'
import type { AssistanceScope, reviewAssistance } from '#common/crm/assistance/functions.ts'
import { closedFields } from '#common/crm/governance/fieldAccess.ts'
import { fieldsOf } from '#common/crm/records/fields.ts'
import type { Reading } from '#server/core/feature.ts'
import { hashOfReview } from '#server/core/hashOfReview.ts'
import { nameCustomers } from '#server/crm/records/shared/nameCustomers.ts'

const MOST_NOTES = 20
const LONGEST = 20_000

/** What the caller may read of a record, and take out of the CRM. */
export async function readSources(
  { record_id, sources: wanted }: InputOf<typeof reviewAssistance>,
  c: Reading,
): Promise<AssistanceScope> {
  const record = await c.get('CrmRecord', record_id)
  const closed = closedFields(c.caller.permissions, 'export')
  const textOf = (names: readonly string[]) =>
    names.flatMap(name => (closed.includes(name) ? [] : (record[name as keyof typeof record] ?? []))).join('\n\n')
  const longFields = fieldsOf(record.kind).flatMap(({ name, type }) => (type === 'textarea' ? name : []))
  const readers: Record<AssistanceSource, () => string | Promise<string>> = {
    title: () => textOf(['title']),
    status: () => textOf(record.kind === 'DEAL' ? ['stage_id'] : ['status']) && record.status,
    description: () => textOf(longFields),
    customer: async () =>
      closed.includes('customer_id') || closed.includes('name')
        ? ''
        : ((await nameCustomers([record], c)).get(record.customer_id) ?? ''),
    notes: async () => {
      const notes = await c.list('CrmNote', { query: { record_id }, sort: '-created_date', limit: MOST_NOTES })
      return notes.map(({ body }) => body).join('\n\n')
    },
  }
  const sources = await Promise.all(
    wanted.map(async source => ({ source, text: (await readers[source]()).slice(0, LONGEST) })),
  )
  const filled = sources.filter(({ text }) => text)
  return { sources: filled, reviewHash: hashOfReview([record.record_revision, filled]) }
}
