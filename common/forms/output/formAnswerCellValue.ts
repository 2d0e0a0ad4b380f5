import { isRecord } from '#common/core/isRecord.ts'
import { createText } from '#common/core/text/createText.ts'
import type { Language } from '#common/core/text/language.ts'
import { unwrapFormAnswer } from '#common/forms/answers.ts'
import { join, personName, plain } from '#common/forms/formatFormAnswer.ts'

const textIn = createText({ 'Signature attached': ['امضا پیوست شده', 'İmza eklendi'] })

export type CellValue = string | number | boolean | Date

/** From here on programs for tables count days alike. */
const FIRST_DAY = '1900-03-01'

function toDay(text: string) {
  const [year = 0, month = 0, day = 0] = /^\d{4}-\d\d-\d\d$/.test(text) ? text.split('-').map(Number) : []
  const date = new Date(year, month - 1, day)
  return text >= FIRST_DAY && date.getMonth() === month - 1 && date.getDate() === day ? date : text
}

const fileName = (file: unknown) =>
  isRecord(file) ? plain(file.fileName ?? file.file_name ?? file.name ?? file.url) : plain(file)

/** An answer as programs for tables can reckon with it. */
export function formAnswerCellValue(
  answer: unknown,
  { type }: { type?: string },
  language: Language = 'en',
): CellValue {
  const value = unwrapFormAnswer(answer)
  const fields = isRecord(value) ? value : undefined
  if (type === 'REGISTRATION_NUMBER') return plain(fields?.number)
  if (value === undefined || value === null || value === '') return ''
  const list: unknown[] = Array.isArray(value) ? value : [value]
  switch (type) {
    case 'NUMBER':
    case 'RATING': {
      const text = plain(value)
      return text.trim() && Number.isFinite(Number(text)) ? Number(text) : text
    }
    case 'CHECKBOX':
      return !!value
    case 'DATE':
      return toDay(plain(value))
    case 'PEOPLE':
      return join(list.map(personName), ', ')
    case 'FILE':
      return join(list.map(fileName), ', ')
  }
  if (!fields) return join(list, ', ')
  switch (type) {
    case 'MONEY':
      return join([fields.amount, fields.currency], ' ')
    case 'TIME':
      return join([fields.time, fields.timezone], ' ')
    case 'RANGE': {
      const range = join([fields.from, fields.to], ' – ')
      return fields.mode && fields.mode !== 'date' ? `${range} (${plain(fields.mode)})` : range
    }
    case 'TASK':
      return [fields.title, fields.name, fields.id].map(plain).find(Boolean) ?? ''
    case 'LOCATION':
      return join([fields.title, fields.address], ' – ')
    case 'SIGNATURE': {
      const signer = [fields.typedName, fields.signedByName, fields.signedByEmail].map(plain).find(Boolean)
      return join([signer, fields.signedAt], ' – ') || textIn(language)('Signature attached')
    }
  }
  return plain(fields)
}
