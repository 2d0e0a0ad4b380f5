import { toLatinDigits } from '#common/core/text/numbers.ts'

export const CODE_LENGTH = 8

/** The digits of what somebody types. */
export const normalizeCode = (text: string) => toLatinDigits(text).replace(/\D/g, '').slice(0, CODE_LENGTH)

/** The code in something pasted: an invitation, or a message around it. */
export function extractCode(pasted: string) {
  const text = toLatinDigits(pasted)
  const invited = /^\s*https?:\S*[?&]code=(\d{8})(?!\d)/.exec(text)?.[1]
  return invited ?? /(?<!\d)\d{8}(?!\d)/.exec(text)?.[0] ?? normalizeCode(text)
}
