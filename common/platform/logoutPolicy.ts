/** How many minutes each has. */
export const LOGOUT_UNITS = { minutes: 1, hours: 60, days: 1440, weeks: 10_080 }
export type LogoutUnit = keyof typeof LOGOUT_UNITS
export const logoutUnits = Object.keys(LOGOUT_UNITS) as LogoutUnit[]

/** After how long without doing anything people are signed out, on every workspace of the platform. */
export interface LogoutPolicy {
  desktopMinutes: number
  mobileDays: number
  /** In which units operators see them. */
  desktopUnit: LogoutUnit
  mobileUnit: LogoutUnit
}

/** What the server says of it to an operator. */
export interface LogoutPolicyAnswer extends LogoutPolicy {
  canEdit: boolean
  defaults: LogoutPolicy
}

/** 30 days. The shortest time is a minute. */
export const LONGEST_LOGOUT_MINUTES = 43_200

export const defaultLogoutPolicy: LogoutPolicy = {
  desktopMinutes: LONGEST_LOGOUT_MINUTES,
  mobileDays: 30,
  desktopUnit: 'days',
  mobileUnit: 'days',
}
