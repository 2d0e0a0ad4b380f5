import { hasPermission } from '#common/access/permissions.ts'
import type { Standing } from '#common/access/standing.ts'
import { may, type Rule } from '#server/core/access.ts'
import type { Caller } from '#server/core/reach/callers.ts'

/** Those who use the CRM, and may bring data into it. */
export const importsToCrm: [Rule<unknown>, Rule<unknown>] = [may('crm.access'), may('importing')]

/** Those who use it, and may take data out of it: as files, or by programs that read it in their name. */
export const exportsFromCrm: [Rule<unknown>, Rule<unknown>] = [may('crm.access'), may('data.export')]

/** The same, for what goes on in somebody's name while they are not there. */
export const mayExport = ({ permissions, isPartner }: Pick<Standing, 'permissions' | 'isPartner'>) =>
  !isPartner && ['crm.access', 'data.export'].every(key => hasPermission(permissions, key))
export const isExporter = (person: Caller | undefined): person is Caller => !!person && mayExport(person)
