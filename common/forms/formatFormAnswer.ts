import { formatDualCalendarDate } from '#common/calendar/dualCalendarDate.ts'
import { isRecord } from '#common/core/isRecord.ts'
import { createText } from '#common/core/text/createText.ts'
import { userDisplayName } from '#common/core/text/displayName.ts'
import type { Language } from '#common/core/text/language.ts'
import { isFormAnswerUnset, unwrapFormAnswer } from '#common/forms/answers.ts'

const textIn = createText({
  'N/A': ['ثبت نشده', 'Yok'],
  No: ['خیر', 'Hayır'],
  'Pending registration': ['در انتظار ثبت', 'Kayıt bekliyor'],
  'Signature attached': ['امضا پیوست شده', 'İmza eklendi'],
  Yes: ['بله', 'Evet'],
})

export function plain(value: unknown): string {
  if (typeof value === 'object') return value ? JSON.stringify(value) : ''
  return value === undefined ? '' : String(value as string)
}
export const join = (parts: readonly unknown[], between: string) => parts.map(plain).filter(Boolean).join(between)

/** Somebody among the chosen people. */
export function personName(person: unknown) {
  if (!isRecord(person)) return plain(person)
  const email = [person.email, person.user_email, person.name, person.id].map(plain).find(Boolean) ?? ''
  return userDisplayName(person, email)
}

const day = (key: unknown) => formatDualCalendarDate(plain(key), plain(key))

/** An answer in one line of text. */
export function formatFormAnswer(answer: unknown, type: string, language: Language): string {
  const t = textIn(language)
  const value = unwrapFormAnswer(answer)
  const list = Array.isArray(value) ? value : undefined
  const fields = isRecord(value) ? value : undefined
  if (type === 'REGISTRATION_NUMBER') return plain(fields?.number) || t('Pending registration')
  if (isFormAnswerUnset(answer)) return t('N/A')
  switch (type) {
    case 'DATE':
      return day(value)
    case 'CHECKBOX':
      return value && value !== 'false' ? t('Yes') : t('No')
    case 'RATING': {
      const stars = Math.max(0, Math.round(Number(value)) || 0)
      return '★'.repeat(Math.min(stars, 100)) + '☆'.repeat(Math.max(0, 5 - stars))
    }
    case 'PEOPLE':
      return list ? join(list.map(personName), ', ') : plain(value)
    case 'FILE':
      return list
        ? join(
            list.map(file => (isRecord(file) ? (file.file_name ?? file.name) : '')),
            ', ',
          )
        : plain(value)
    case 'CHECKBOX_GROUP':
    case 'MULTISELECT':
      return list ? join(list, ', ') : plain(value)
  }
  if (!fields) return plain(value)
  switch (type) {
    case 'MONEY':
      return join([fields.amount, fields.currency], ' ')
    case 'TIME':
      return join([fields.time, fields.timezone], ' ')
    case 'RANGE': {
      const { mode = 'date', from, to } = fields
      return mode === 'date' ? join([day(from), day(to)], ' - ') : `${join([from, to], ' - ')} (${plain(mode)})`
    }
    case 'TASK':
      return [fields.title, fields.name, fields.id].map(plain).find(Boolean) ?? t('N/A')
    case 'LOCATION':
      return join([fields.title, fields.address], ' - ')
    case 'SIGNATURE':
      return plain(fields.typedName) || (fields.imageDataUrl ? t('Signature attached') : t('N/A'))
  }
  return plain(fields)
}
