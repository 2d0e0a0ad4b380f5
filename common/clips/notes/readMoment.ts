import { toLatinDigits } from '#common/core/text/numbers.ts'

/** "65", "1:05" or "0:01:05" as seconds, in all digits that people type. Nothing for what names no moment. */
export function readMoment(typed: string) {
  const text = toLatinDigits(typed.trim())
  if (!/^\d{1,6}(:\d{1,2}){0,2}$/.test(text)) return
  return text.split(':').reduce((sum, part) => sum * 60 + Number(part), 0)
}
