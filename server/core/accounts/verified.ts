import type { Rule } from '#server/core/access.ts'
import { stepUpRequired } from '#server/core/accounts/errors.ts'
import { hashToken } from '#server/core/accounts/links.ts'
import type { Queries } from '#server/core/database/database.ts'

/** The person has entered a code in this session. */
export const noteVerified = ({ query }: Queries, token: string) =>
  query('update session set verified = now() where token = $1', [hashToken(token)])

/**
 * Everyone who has lately entered a code that was sent to them: for what a stranger at an open screen must not do. The
 * browser asks for the code by itself, and then repeats the call.
 */
export const verified: Rule<unknown> = {
  needs: 'session',
  async check(_, { queries, origin }) {
    const sql = `select from session where token = $1 and verified > now() - interval '10 minutes'`
    if (!(await queries.query(sql, [hashToken(origin.token)])).length) throw stepUpRequired()
  },
}
