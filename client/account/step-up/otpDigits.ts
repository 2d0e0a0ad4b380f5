import { toLatinDigits } from '#common/core/text/numbers.ts'

export const normalizeOtpDigits = (text: string) => toLatinDigits(text).replace(/\D/g, '').slice(0, 6)

/** The code in a pasted text, such as a whole message, or nothing. */
export const otpFromPastedText = (text: string) =>
  /(?<!\d)\d{3}[ -]?\d{3}(?!\d)/.exec(toLatinDigits(text))?.[0].replace(/\D/g, '') ?? ''
