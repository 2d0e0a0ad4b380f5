import { hasPermission, type Permissions } from '#common/access/permissions.ts'

export const normalizeEmail = (email: unknown) => (typeof email === 'string' ? email.trim().toLowerCase() : '')

/** At these addresses is nobody: an erased account keeps one. */
export const ERASED_DOMAIN = '@deleted.invalid'
export const isErased = (email: string) => email.endsWith(ERASED_DOMAIN)

/** Each address once, in the order in which they first appear. */
export const normalizeEmails = (emails: readonly unknown[] | null | undefined) => [
  ...new Set((emails ?? []).map(normalizeEmail).filter(Boolean)),
]

/** USER, TEAM, ROLE or WORKSPACE. Some grants to a person say MEMBER, which is the same. */
export function normalizePrincipalType(type: string | null | undefined) {
  const upper = (type ?? '').trim().toUpperCase()
  return upper === 'MEMBER' ? 'USER' : upper || 'USER'
}

/** The name by which grants mean somebody, such as USER:ada@example.com or TEAM:7. */
export const principalKey = (type: string | null | undefined, id: string | null | undefined) =>
  `${normalizePrincipalType(type)}:${(id ?? '').trim().toLowerCase()}`

/** Permissions that a record can name among its people, as it names a team: whoever has one of them is meant. */
const NAMED_PERMISSIONS = ['crm.revenue'] as const
export const mayKey = (permission: (typeof NAMED_PERMISSIONS)[number]) => `MAY:${permission}`
export const permissionPrincipals = (permissions: Permissions) =>
  NAMED_PERMISSIONS.flatMap(key => (hasPermission(permissions, key) ? mayKey(key) : []))

/** Everybody in the workspace of a grant. With the id of another one it means the people there: see `grantOf`. */
export const EVERYONE = 'WORKSPACE'
