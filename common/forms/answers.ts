import { isRecord } from '#common/core/isRecord.ts'
import type { Signature } from '#common/fields/fieldValues.ts'
import { locationText } from '#common/maps/locationText.ts'

/** By the id of the element. What each kind holds says `checkFormAnswers`. */
export type FormAnswers = Record<string, unknown>

export const FORM_CURRENCIES = ['TOMAN', 'IRR', 'USD', 'EUR', 'TRY'] as const

/** What a place is, for a LOCATION. */
export const FORM_LOCATION_TITLES = [
  'office',
  'client_site',
  'meeting_place',
  'warehouse',
  'site_visit',
  'other',
] as const

/** Somebody from outside the workspace. */
export interface OutsidePerson {
  firstName: string
  lastName: string
  email: string
  name: string
  external: true
}

export interface LocationAnswer {
  title: string
  address: string
}

/** The server says who has signed, and when. */
export interface SignedSignature extends Signature {
  signedByName?: string
  signedByEmail?: string
  signedAt?: string
}

/** Some answers come wrapped into a record. */
export const unwrapFormAnswer = (answer: unknown) =>
  isRecord(answer) && Object.hasOwn(answer, 'value') ? answer.value : answer

/** What a process compares of an answer. Money says its currency too. */
export function amountOfAnswer(answer: unknown): { amount: string | number | null; currency?: string | null } {
  const value = unwrapFormAnswer(answer)
  const { amount, currency = null } = (isRecord(value) ? value : { amount: value }) as {
    amount: unknown
    currency?: string | null
  }
  return typeof amount === 'string' || typeof amount === 'number' ? { amount, currency } : { amount: null }
}

const isPending = (answer: unknown) => isRecord(answer) && answer.pending === true

/** Says nothing that could be shown. */
export function isFormAnswerUnset(answer: unknown): boolean {
  if (isPending(answer)) return true
  const value = unwrapFormAnswer(answer)
  if (value === undefined || value === null || value === '') return true
  if (Array.isArray(value)) return !value.length
  return isRecord(value) && Object.values(value).every(isFormAnswerUnset)
}

/** Says nothing, whatever was asked. 0 and false say something. */
export function isFormAnswerBlank(answer: unknown): boolean {
  if (answer === undefined || answer === null || isPending(answer)) return true
  if (typeof answer === 'string') return !answer.trim()
  if (Array.isArray(answer)) return !answer.length
  if (!isRecord(answer)) return false
  if (Object.hasOwn(answer, 'value')) return isFormAnswerBlank(answer.value)
  return Object.values(answer).every(isFormAnswerBlank)
}

/** Does not answer a field of this kind: a currency alone is no amount. */
export function isFormFieldAnswerEmpty(answer: unknown, type: string): boolean {
  if (!isRecord(answer) || isPending(answer)) return isFormAnswerBlank(answer)
  if (Object.hasOwn(answer, 'value')) return isFormFieldAnswerEmpty(answer.value, type)
  switch (type.toUpperCase()) {
    case 'MONEY':
      return isFormAnswerBlank(answer.amount)
    case 'TIME':
      return isFormAnswerBlank(answer.time)
    case 'RANGE':
      return isFormAnswerBlank(answer.from) || isFormAnswerBlank(answer.to)
    case 'TASK':
      return isFormAnswerBlank(answer.id)
    case 'SIGNATURE':
      return isFormAnswerBlank(answer.typedName) && isFormAnswerBlank(answer.imageDataUrl)
    case 'LOCATION':
      return !locationText(answer).trim()
    default:
      return isFormAnswerBlank(answer)
  }
}
