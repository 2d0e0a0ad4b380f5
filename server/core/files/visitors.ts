import { randomUUID } from 'node:crypto'
import { makeLink, openLink } from '#server/core/accounts/links.ts'
import type { Queries } from '#server/core/database/database.ts'
import type { Allowance } from '#server/core/files/room.ts'

const purpose = 'visitor-files'
const LIFETIME_MS = 7 * 24 * 3_600_000 // what nothing has named goes after that, too

/** The photographs of a report, or an application with its certificates. */
export const visitorAllowance: Allowance = { bytes: 100 * 2 ** 20, files: 20 }

/** Lets somebody who is not signed in send a few files. Whoever then stores something for them names the grant again. */
export const grantFiles = (queries: Queries) =>
  makeLink(queries, purpose, `visitor ${randomUUID()}`, new Date(Date.now() + LIFETIME_MS))

/** Under which name the files of a grant are kept: no account is called so. */
export const findVisitor = (queries: Queries, grant: string) => openLink(queries, purpose, grant)
