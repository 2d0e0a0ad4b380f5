import type { Stored } from '#common/core/records.ts'
import { fieldsOf } from '#common/crm/records/fields.ts'
import { isTold } from '#common/crm/records/timeline.ts'
import { type Activity, offerActivity } from '#server/crm/records/shared/offerActivity.ts'

const happened = ({ id, created_date, created_by }: Pick<Stored, 'id' | 'created_date' | 'created_by'>) => ({
  id,
  created_date,
  created_by,
})

offerActivity<'CREATED' | 'UPDATED'>({
  async read({ records, customers, until, limit }, c) {
    const idsOf = (all: readonly Stored[]) => ({ query: { id: all.map(({ id }) => id) }, until, limit })
    const changes = await Promise.all([
      c.histories('CrmRecord', idsOf(records)),
      c.histories('CrmCustomer', idsOf(customers)),
    ])
    return [
      ...[...records, ...customers].map(each => ({ ...happened(each), kind: 'CREATED' as const, about: each.id })),
      ...changes.flat().map(({ changed, ...each }) => ({
        ...happened(each),
        kind: 'UPDATED' as const,
        about: each.record_id,
        changed,
      })),
    ]
  },
  /** It is told what a record began with, not what has become of that since. */
  async complete(shown, { records, customers }, c) {
    const created = shown.filter((event): event is Activity<'CREATED'> => event.kind === 'CREATED')
    if (!created.length) return
    const query = { id: created.map(({ about }) => about) }
    const begun = await Promise.all([c.beginnings('CrmRecord', { query }), c.beginnings('CrmCustomer', { query })])
    const fieldsById = new Map([
      ...records.map(({ id, kind }) => [id, fieldsOf(kind)] as const),
      ...customers.map(({ id }) => [id, fieldsOf('CUSTOMER')] as const),
    ])
    const now = new Map<string, object>([...records, ...customers].map(each => [each.id, each]))
    for (const event of created) {
      const { about } = event
      const first: Record<string, unknown> = Object.assign({}, now.get(about), ...begun.map(of => of.get(about)))
      if (!Number(first.amount)) first.amount = first.currency = null
      const filled = fieldsById.get(about)!.filter(field => isTold(field) && first[field.name] != null)
      event.changed = Object.fromEntries(filled.map(({ name }) => [name, { from: null, to: first[name] }]))
    }
  },
})

offerActivity<'NOTE_ADDED'>({
  async read({ records, newest }, c) {
    const notes = await c.list('CrmNote', { query: { record_id: records.map(({ id }) => id) }, ...newest })
    return notes.map(({ body, record_id, ...note }) => ({
      ...happened(note),
      kind: 'NOTE_ADDED',
      about: record_id,
      body,
    }))
  },
})
