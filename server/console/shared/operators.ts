import { mayOperate, type OperatorRight, operatorRoleOf } from '#common/access/operators.ts'
import { CONSOLE_NEWS } from '#common/console/news.ts'
import { operatorsOnly } from '#server/console/errors.ts'
import type { Rule } from '#server/core/access.ts'
import { readOwnAccount } from '#server/core/accounts/readOwnAccount.ts'
import { readSignedOn } from '#server/core/accounts/sessions.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { PLATFORM } from '#server/core/platform.ts'
import type { Settings } from '#server/core/settings.ts'

/**
 * What the caller does for the platform now, or nothing. A customer's own sign-on says who their people are, and must not make
 * anybody run the platform.
 */
export async function readOperatorRole(
  { caller, queries, origin }: Pick<Reading, 'caller' | 'queries' | 'origin'>,
  settings: Settings,
) {
  const [user, signedOn] = await Promise.all([
    readOwnAccount(queries, caller.account, settings),
    readSignedOn(queries, origin.token),
  ])
  const isForeign = !!signedOn && signedOn !== settings.STAFF_WORKSPACE
  return isForeign ? null : operatorRoleOf(user, user.access_settings)
}

/**
 * Those who run the platform, if their role has this right:
 * `f.function('getBugReports', { input: {}, access: operator(f.settings, 'bugs') }, …)`. They are in no workspace then:
 * what a function does there stands out as `c.systemIn(workspace)`.
 */
export const operator = (settings: Settings, right: OperatorRight): Rule<unknown> => ({
  needs: 'session',
  evenClosed: true,
  async check(_, c) {
    if (!mayOperate(await readOperatorRole(c, settings), right)) throw operatorsOnly()
  },
})

interface Operation {
  /** Such as workspace.suspended. */
  action: string
  /** An English sentence that `defineCopy` of a `copy.ts` on the server knows in the other languages too. */
  summary: string
  target: { type: string; id: string; name: string }
  /** What is different now. Never a secret. */
  changes?: Record<string, unknown>
}

/** Every change that an operator makes ends with this: the log keeps it together with the change, or neither. */
export function logOperation(c: Changing, { action, summary, target, changes = {} }: Operation) {
  c.say({ channel: CONSOLE_NEWS, room: PLATFORM, event: 'console:changed', words: {} })
  return c.systemIn(PLATFORM).create('OperatorAction', {
    action,
    summary,
    target_type: target.type,
    target_id: target.id,
    target_name: target.name,
    actor_email: c.caller.email,
    changes,
  })
}
