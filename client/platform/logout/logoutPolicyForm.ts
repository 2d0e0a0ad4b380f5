import type { Language } from '#common/core/text/language.ts'
import { parseLocalizedNumber, typedNumber } from '#common/fields/localNumbers.ts'
import {
  defaultLogoutPolicy,
  type LogoutPolicy,
  type LogoutUnit,
  LONGEST_LOGOUT_MINUTES,
  LOGOUT_UNITS,
} from '#common/platform/logoutPolicy.ts'

const MINUTE_MS = 60_000

/** A time as somebody types it in their language. */
export interface TypedTime {
  value: string
  unit: LogoutUnit
}
export type LogoutForm = Record<'desktop' | 'mobile', TypedTime>

const isUnit = (unit: string): unit is LogoutUnit => unit in LOGOUT_UNITS

function typeTime(minutes: number, unit: LogoutUnit, language: Language): TypedTime {
  const ms = Math.round(minutes * MINUTE_MS)
  return { value: typedNumber(ms / (LOGOUT_UNITS[unit] * MINUTE_MS), language), unit }
}

/** The policy as it stands in the form. A unit that nobody knows any more gives way to the usual one. */
export function logoutPolicyForm(policy: LogoutPolicy, language: Language): LogoutForm {
  const { desktopMinutes, desktopUnit, mobileDays, mobileUnit } = policy
  return {
    desktop: typeTime(desktopMinutes, isUnit(desktopUnit) ? desktopUnit : 'minutes', language),
    mobile: typeTime(
      mobileDays * LOGOUT_UNITS.days,
      isUnit(mobileUnit) ? mobileUnit : defaultLogoutPolicy.mobileUnit,
      language,
    ),
  }
}

/** Nothing for what is no time from a minute to 30 days. */
export function readMinutes({ value, unit }: TypedTime, language: Language) {
  const number = parseLocalizedNumber(value, language)
  if (number === undefined) return
  const minutes = Math.round(number * LOGOUT_UNITS[unit] * MINUTE_MS) / MINUTE_MS
  return minutes >= 1 && minutes <= LONGEST_LOGOUT_MINUTES ? minutes : undefined
}

/** The same time in another unit. What is no number stays as it was typed. */
export function changeUnit({ value, unit }: TypedTime, next: LogoutUnit, language: Language): TypedTime {
  const number = parseLocalizedNumber(value, language)
  return number === undefined ? { value, unit: next } : typeTime(number * LOGOUT_UNITS[unit], next, language)
}
