import { hasPermission } from '#common/access/permissions.ts'
import { allows } from '#common/access/reach.ts'
import { ROLE_TEMPLATES } from '#common/access/roleTemplates.ts'
import type { Standing } from '#common/access/standing.ts'

type Able = Pick<Standing, 'standing' | 'permissions'>

/** What people may do who run nothing: whoever manages people gives and takes this without having it themselves. */
const everyday = new Set(ROLE_TEMPLATES.flatMap(({ id, permissions }) => (id === 'admin' ? [] : permissions)))

/** Whether somebody may do more than whoever manages people: these neither let them in, nor change or remove them. */
export const canDoMore = (other: Able, manager: Able) =>
  (!!other.standing && !allows(manager.standing, other.standing)) ||
  Object.entries(other.permissions).some(
    ([key, isGranted]) => isGranted && !everyday.has(key) && !hasPermission(manager.permissions, key),
  )
