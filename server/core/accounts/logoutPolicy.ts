import type { LogoutPolicy } from '#common/platform/logoutPolicy.ts'
import type { Queries } from '#server/core/database/database.ts'

/** After how long without doing anything a session ends. The workspaces of a person can want less. */
export const longestIdle = `(select case when is_mobile then mobile_days * interval '1 day'
  else desktop_minutes * interval '1 minute' end from logout_policy)`

export async function readLogoutPolicy({ query }: Queries) {
  const [policy] = await query<LogoutPolicy>(
    `select desktop_minutes "desktopMinutes", mobile_days "mobileDays", desktop_unit "desktopUnit",
      mobile_unit "mobileUnit" from logout_policy`,
  )
  return policy!
}

/** It holds at once, for those too who are signed in. */
export const saveLogoutPolicy = (
  { query }: Queries,
  { desktopMinutes, mobileDays, desktopUnit, mobileUnit }: LogoutPolicy,
) =>
  query('update logout_policy set desktop_minutes = $1, mobile_days = $2, desktop_unit = $3, mobile_unit = $4', [
    desktopMinutes,
    mobileDays,
    desktopUnit,
    mobileUnit,
  ])
