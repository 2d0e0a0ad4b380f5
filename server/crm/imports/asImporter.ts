import { hasPermission } from '#common/access/permissions.ts'
import type { Changing } from '#server/core/feature.ts'
import { openColleagues } from '#server/core/reach/colleagues.ts'

/** Goes on in the name of whoever has begun, with their rights of today. Nothing if they may no longer import. */
export async function asImporter(email: string, workspace: string, c: Changing) {
  const person = await (await openColleagues(c.queries, workspace)).find(email)
  const may = person && ['crm.access', 'importing'].every(key => hasPermission(person.permissions, key))
  return may && !person.isPartner ? c.as(person).because({ isQuiet: true }) : undefined
}
