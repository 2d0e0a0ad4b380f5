import { z } from 'zod'
import { mayOperate } from '#common/access/operators.ts'
import {
  defaultLogoutPolicy,
  type LogoutPolicyAnswer,
  logoutUnits,
  LONGEST_LOGOUT_MINUTES,
  LOGOUT_UNITS,
} from '#common/platform/logoutPolicy.ts'
import { logOperation, operator, readOperatorRole } from '#server/console/shared/operators.ts'
import { readLogoutPolicy, saveLogoutPolicy } from '#server/core/accounts/logoutPolicy.ts'
import type { Reading, Registry } from '#server/core/feature.ts'

const unit = z.enum(logoutUnits)
const minuteMs = 60_000

/** A time in this unit, from a minute to 30 days. Sums with fractions may miss these by less than a millisecond. */
const time = (unit: 'minutes' | 'days') => {
  const ms = LOGOUT_UNITS[unit] * minuteMs
  return z
    .number()
    .transform(value => Math.round(value * ms) / ms)
    .pipe(
      z
        .number()
        .min(1 / LOGOUT_UNITS[unit])
        .max(LONGEST_LOGOUT_MINUTES / LOGOUT_UNITS[unit]),
    )
}

/** After how long the platform signs people out who do nothing. */
export function serveLogoutPolicy(f: Registry<Record<never, never>>) {
  const { settings } = f
  const path = '/platform-admin/operations/logout-policy'

  async function answer(c: Reading): Promise<LogoutPolicyAnswer> {
    const role = await readOperatorRole(c, settings)
    return {
      ...(await readLogoutPolicy(c.queries)),
      canEdit: mayOperate(role, 'changeLogoutPolicy'),
      defaults: defaultLogoutPolicy,
    }
  }

  f.path(`GET ${path}`, { input: {}, access: operator(settings, 'operations'), changes: false }, (_, c) => answer(c))

  f.path(
    `PATCH ${path}`,
    {
      input: { desktopMinutes: time('minutes'), mobileDays: time('days'), desktopUnit: unit, mobileUnit: unit },
      access: operator(settings, 'changeLogoutPolicy'),
      changes: true,
    },
    async (policy, c) => {
      await saveLogoutPolicy(c.queries, policy)
      await logOperation(c, {
        action: 'logout_policy.updated',
        summary: 'Changed when people are signed out',
        target: { type: 'LogoutPolicy', id: '', name: '' },
        changes: { ...policy },
      })
      return answer(c)
    },
  )
}
