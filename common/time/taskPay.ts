import { spokenCurrency } from '#common/core/currencies.ts'
import { compareDecimals, type Decimal, divideDecimal, multiplyDecimals } from '#common/core/decimals.ts'
import type { Language } from '#common/core/text/language.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

export const PAY_CURRENCIES = ['TOMAN', 'RIAL', 'USD', 'EUR'] as const
export type PayCurrency = (typeof PAY_CURRENCIES)[number]

/** What the work on a task earns: so much an hour, or an amount for all of it, which then counts alone. "0" is none. */
export interface Pay {
  hourly_rate: Decimal
  fixed_amount: Decimal
  currency: PayCurrency
}

/** So much money. */
export interface Payout {
  amount: Decimal
  currency: PayCurrency
}

/** Some time on a task, or all of it. */
export interface TimeOn {
  seconds: number
  entries: number
}

const isSet = (amount: Decimal) => compareDecimals(amount, '0') > 0

export const hasTaskPay = ({ hourly_rate, fixed_amount }: Pay) => isSet(hourly_rate) || isSet(fixed_amount)

/** What a part of the time on a task earns. An amount for the whole task is shared by hours, or evenly if nobody has any. */
export function payoutOf({ hourly_rate, fixed_amount }: Pay, part: TimeOn, whole: TimeOn): Decimal {
  if (!isSet(fixed_amount)) return divideDecimal(multiplyDecimals(hourly_rate, String(part.seconds)), 3600)
  const [share, all] = whole.seconds ? [part.seconds, whole.seconds] : [part.entries, whole.entries]
  return all ? divideDecimal(multiplyDecimals(fixed_amount, String(share)), all) : '0'
}

/** Types of tasks that are mostly done for an amount of their own. */
const FREELANCE_TASK_TYPES = ['freelance task', 'freelance', 'checkpoint', 'milestone']

export const isFreelanceTaskType = (type: string | null | undefined) =>
  FREELANCE_TASK_TYPES.includes(type?.trim().toLowerCase() ?? '')

/** "1,250.5 Toman", or "USD 1,250.5". Nothing is "-". */
export function formatPayout({ amount, currency }: Payout, language: Language) {
  const number = Number(amount)
  if (!number) return '-'
  const text = formatNumber(number, language, { maximumFractionDigits: 3 })
  return currency === 'TOMAN' || currency === 'RIAL'
    ? `${text} ${spokenCurrency(currency, language)}`
    : `${currency} ${text}`
}
