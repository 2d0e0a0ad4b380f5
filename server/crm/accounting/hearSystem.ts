import type { AccountingResourceType } from '#common/crm/accounting/records.ts'
import { forbidden, notFound } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { openColleagues } from '#server/core/reach/colleagues.ts'
import { openMachineKey } from '#server/core/reach/machineKeys.ts'
import { otherMode } from '#server/crm/accounting/errors.ts'
import { acceptRows } from '#server/crm/accounting/importRows.ts'
import { resourceId } from '#server/crm/accounting/resourceId.ts'
import { grantsOf } from '#server/crm/accounting/shared/financialAccess.ts'
import { observe } from '#server/crm/accounting/shared/observe.ts'

export const INGEST_SCOPE = 'crm.accounting:ingest'

interface Place {
  workspace_id: string
  connection_id: string
}

/** An accounting program works in the name of whoever has made its key, with the rights that they have now. */
async function enter({ workspace_id: workspace, connection_id }: Place, c: Changing) {
  const { author } = await openMachineKey(c.queries, { token: c.origin.token, workspace, scope: INGEST_SCOPE })
  const maker = await (await openColleagues(c.queries, workspace)).find(author)
  if (!maker) throw forbidden()
  const inside = c.as(maker)
  const connection = await inside.get('CrmAccountingConnection', connection_id)
  if (!grantsOf(connection, maker).includes('INGEST')) throw notFound()
  if (connection.mode !== 'AUTHENTICATED_BRIDGE') throw otherMode()
  return inside
}

/** Keeps what an accounting program says. What it has said before changes nothing, so it may say it again. */
export async function hearSystem(
  { sourceScope, rows, ...place }: Place & { sourceScope: string; rows: unknown[] },
  c: Changing,
) {
  const inside = await enter(place, c)
  const origin = 'AUTHENTICATED_BRIDGE'
  const reviewed = await observe(place.connection_id, acceptRows(rows), { sourceScope, origin }, inside)
  return { rows: reviewed.map(({ line, classification }) => ({ line, classification })) }
}

/** What is known last of some records, so that a program need not say it again. */
export async function readHeads(
  { resources, ...place }: Place & { resources: { resourceType: AccountingResourceType; externalId: string }[] },
  c: Changing,
) {
  const inside = await enter(place, c)
  const ids = resources.map(({ resourceType, externalId }) => resourceId(place.connection_id, resourceType, externalId))
  const known = ids.length ? await inside.list('CrmAccountingResource', { query: { id: ids }, limit: ids.length }) : []
  return {
    heads: known.map(({ resourceType, externalId, sourceGeneration, sourceVersion, asOf, observation }) => ({
      resourceType,
      externalId,
      sourceGeneration,
      sourceVersion,
      asOf,
      resourceRevision: observation,
    })),
  }
}
