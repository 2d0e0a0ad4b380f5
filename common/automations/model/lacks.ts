import type { Lack } from '#common/automations/catalogue/featureRules.ts'
import { isRealDay } from '#common/core/days.ts'
import type { Words } from '#common/core/text/words.ts'

export const isBlank = (value: unknown) => typeof value !== 'string' || !value.trim()

export const isWholeNumber = (value: unknown): value is number | string =>
  (typeof value === 'number' || !isBlank(value)) && Number.isSafeInteger(Number(value))

/** Something is missing without any of these texts. */
export const lacksAny = (words: Words, ...names: readonly string[]): Lack => [
  words,
  params => names.some(name => isBlank(params[name])),
]

export const lacksPerson = lacksAny(
  ['Choose the person for this action.', 'فرد مورد نظر برای این اقدام را انتخاب کنید.', 'Bu eylem için kişiyi seçin.'],
  'email',
)

export const lacksDay: Lack = [
  ['Choose a valid calendar date.', 'تاریخ معتبری از تقویم انتخاب کنید.', 'Takvimde geçerli bir tarih seçin.'],
  ({ date }) => !(typeof date === 'string' && isRealDay(date)),
]

/** Something is missing unless this is one of the choices. */
export const lacksChoice = (words: Words, name: string, choices: object): Lack => [
  words,
  params => !Object.hasOwn(choices, String(params[name])),
]
