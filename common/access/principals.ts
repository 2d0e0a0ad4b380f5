export const normalizeEmail = (email: unknown) => (typeof email === 'string' ? email.trim().toLowerCase() : '')

/** USER, TEAM, ROLE or WORKSPACE; MEMBER is an older word for USER. */
export const normalizePrincipalType = (type: string | null | undefined) => (type ?? '').trim().toUpperCase() || 'USER'

/** The name by which grants mean somebody, such as USER:ada@example.com or TEAM:7. */
export const principalKey = (type: string | null | undefined, id: string | null | undefined) =>
  `${normalizePrincipalType(type)}:${(id ?? '').trim().toLowerCase()}`
