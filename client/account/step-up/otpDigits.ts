/** Persian and Arabic keyboards have digits of their own. The server reads only these. */
const toDigits = (text: string) => text.replace(/[٠-٩۰-۹]/g, digit => String(digit.charCodeAt(0) % 16))

export const normalizeOtpDigits = (text: string) => toDigits(text).replace(/\D/g, '').slice(0, 6)

/** The code in a pasted text, such as a whole message, or nothing. */
export const otpFromPastedText = (text: string) =>
  /(?<!\d)\d{3}[ -]?\d{3}(?!\d)/.exec(toDigits(text))?.[0].replace(/\D/g, '') ?? ''
