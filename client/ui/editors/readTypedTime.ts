import { toLatinDigits } from '#common/core/text/numbers.ts'

const form = /^(\d{1,2})(?:[:.٫ ]?(\d\d))? ?(am|pm|a|p|ق\.? ?ظ\.?|ب\.? ?ظ\.?|صبح|عصر|öö|ös)?$/

/**
 * A time as people type it: "9", "930", "9:30 pm", "۹:۳۰ عصر". Answers "21:30", or nothing. `isEnd`: something ends then, which may be at
 * "24:00".
 */
export function readTypedTime(text: string, isEnd = false) {
  // Between the digits of Persian and its letters stand signs that nobody sees.
  const [, hour, minute = '00', half = ''] =
    toLatinDigits(text)
      .replace(/[\s\u200C-\u200F]+/g, ' ')
      .trim()
      .toLocaleLowerCase('tr')
      .match(form) ?? []
  const isAfternoon = /^(p|ب|عصر|ös)/.test(half)
  const hours = half ? (Number(hour) % 12) + (isAfternoon ? 12 : 0) : Number(hour)
  if (isEnd && !half && hours === 24 && minute === '00') return '24:00'
  const isTime = hour && hours < 24 && Number(minute) < 60 && (!half || Number(hour) <= 12)
  return isTime ? `${String(hours).padStart(2, '0')}:${minute}` : undefined
}
