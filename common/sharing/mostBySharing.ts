import { hasAnyPermission } from '#common/access/permissions.ts'
import type { Level } from '#common/access/reach.ts'
import type { Standing } from '#common/access/standing.ts'

/**
 * How far sharing gets somebody at most, if there is a limit. Guests read and comment, and edit only if their role lets them.
 * Interns do a part of that, and members have their rights from elsewhere.
 */
export const mostBySharing = ({ standing, permissions }: Pick<Standing, 'standing' | 'permissions'>) =>
  standing || hasAnyPermission(permissions, ['tasks.edit', 'intern.restricted'])
    ? undefined
    : ('COMMENT' satisfies Level)
