import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { ExternalEventType } from '#common/crm/followups/records.ts'
import { MOST_RULES } from '#server/automations/shared/ruleQuota.ts'
import type { Changing, Followed, Writes } from '#server/core/feature.ts'
import type { Working } from '#server/core/jobs/jobs.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { fixedId } from '#server/core/records/fixedId.ts'
import { deliverEvent, type Heard, type Plan, planDeliveries } from '#server/crm/followups/connections/jobs.ts'
import { openExporters } from '#server/crm/followups/connections/openExporters.ts'
import { reachesStatus } from '#server/crm/records/shared/reachesStatus.ts'

type CrmRecord = RecordOf<'CrmRecord'>

const listActive = (inside: Pick<Writes, 'list'>) =>
  inside.list('CrmEventConnection', { query: { active: true }, limit: MOST_RULES })

/** What has happened to a record by such a change. A new one has come to its stage or status too. */
function findTypes({ action, changed }: Followed<'CrmRecord'>): ExternalEventType[] {
  if (action === 'created') return ['crm.record.created', 'crm.deal.stage_changed', 'crm.ticket.status_changed']
  if (action !== 'updated') return []
  return [
    ...(changed.stage_id?.to ? (['crm.deal.stage_changed'] as const) : []),
    ...(reachesStatus(changed) ? (['crm.ticket.status_changed'] as const) : []),
  ]
}

/** Whoever changes a record waits for no more than a look whether anybody listens. */
export async function hearEvents(changes: Followed<'CrmRecord'>[], c: Changing) {
  if (c.caller.cause?.isQuiet) return
  const heard = changes.filter(change => findTypes(change).length)
  for (const [workspace, here] of groupBy(heard, ({ workspaceId }) => workspaceId)) {
    const connections = await listActive(c.systemIn(workspace))
    const wanted = new Set(connections.flatMap(({ eventTypes }) => eventTypes))
    const occurredAt = new Date().toISOString()
    const events = here.flatMap((change): Heard[] => {
      const types = findTypes(change).filter(type => wanted.has(type))
      const state = change.changed.stage_id?.to ?? change.changed.status?.to
      return types.length ? [{ record_id: change.id, types, occurredAt, state }] : []
    })
    if (events.length)
      await c.start(planDeliveries, { workspace, connections: connections.map(({ id }) => id), events })
  }
}

const isAbout: Record<ExternalEventType, (record: CrmRecord) => boolean> = {
  'crm.record.created': () => true,
  'crm.deal.stage_changed': ({ kind }) => kind === 'DEAL',
  'crm.ticket.status_changed': ({ kind }) => kind === 'TICKET',
}

/** Notes with each record which connections are to hear of it: those whose person reads it. */
export const plan = ({ workspace, connections, events }: Plan, { id: job, change }: Working) =>
  change(async system => {
    const c = system.as(systemOf(workspace))
    const findExporter = openExporters(c)
    const ids = [...new Set(events.map(({ record_id }) => record_id))]
    for (const connection of await listActive(c.asSystem)) {
      const { id: connection_id, name, version, eventTypes, recordKinds, expiresAfterMinutes } = connection
      if (connections && !connections.includes(connection_id)) continue // it was switched on later
      if (!events.some(({ types }) => types.some(type => eventTypes.includes(type)))) continue
      const person = await findExporter(connection)
      if (!person) continue
      // Whether somebody who is shut out for now reads it is asked again before it is sent.
      const [reader, account] = person === 'SHUT_OUT' ? [c.asSystem, ''] : [c.as(person), person.account]
      const records = await reader.list('CrmRecord', { query: { id: ids, kind: recordKinds }, limit: ids.length })
      const recordOf = new Map(records.map(record => [record.id, record]))
      for (const { record_id, types, occurredAt, state } of events) {
        const record = recordOf.get(record_id)
        for (const eventType of record ? types : []) {
          if (!eventTypes.includes(eventType) || !isAbout[eventType](record!)) continue
          const { id: delivery_id } = await c.asSystem.create('CrmEventDelivery', {
            id: fixedId(job, connection_id, record_id, eventType),
            record_id,
            connection_id,
            name,
            version,
            eventType,
            occurredAt,
            state: state ?? (record!.kind === 'DEAL' ? record!.stage_id : record!.status) ?? '',
            status: 'PENDING',
            expires_at: new Date(Date.parse(occurredAt) + expiresAfterMinutes * 60_000).toISOString(),
            attempts: 0,
          })
          await c.start(deliverEvent, { workspace, delivery_id }, { of: account })
        }
      }
    }
  })
