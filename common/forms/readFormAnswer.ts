import { isRecord } from '#common/core/isRecord.ts'
import type { Language } from '#common/core/text/language.ts'
import { toPersianDigits } from '#common/core/text/numbers.ts'
import { timeZoneName } from '#common/core/text/timeZones.ts'
import { formatLocalizedNumber } from '#common/fields/localNumbers.ts'
import { currencyNames, locationTitles } from '#common/forms/answerNames.ts'
import { isFormAnswerUnset, unwrapFormAnswer } from '#common/forms/answers.ts'
import { formatFormAnswer, join, plain } from '#common/forms/formatFormAnswer.ts'

const named = (names: Record<string, string>, code: unknown) => names[plain(code)] ?? plain(code)
const number = (value: unknown, language: Language) =>
  typeof value === 'number' ? formatLocalizedNumber(value, language) : plain(value)

/** An answer as a page shows it to people: `formatFormAnswer`, with names for codes, and the numbers of their language. */
export function readFormAnswer(answer: unknown, type: string, language: Language): string {
  const value = unwrapFormAnswer(answer)
  if (!isFormAnswerUnset(answer)) {
    if (type === 'NUMBER') return number(value, language)
    if (isRecord(value) && type === 'MONEY')
      return join([number(value.amount, language), named(currencyNames(language), value.currency)], ' ')
    if (isRecord(value) && type === 'LOCATION')
      return join([named(locationTitles(language), value.title), value.address], ' - ')
    if (isRecord(value) && type === 'TIME') {
      const time = plain(value.time)
      return join(
        [language === 'fa' ? toPersianDigits(time) : time, timeZoneName(plain(value.timezone), language)],
        ' ',
      )
    }
  }
  return formatFormAnswer(answer, type, language)
}
