/** What people can not tell apart, or type on another keyboard, becomes the same. */
export const foldText = (text: string) =>
  text
    .normalize('NFKD')
    .toLowerCase()
    .replace(/[يى]/g, 'ی')
    .replace(/ك/g, 'ک')
    .replace(/ı/g, 'i')
    .replace(/[۰-۹٠-٩]/g, digit => String(digit.charCodeAt(0) & 0xf))
    .replace(/[\p{M}\u0640\u200c]/gu, '') // marks, and what joins or parts Persian letters
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim()

/**
 * How well a text answers what somebody types, from 0 (not at all) to 1. All words have to be there, in any order, and
 * a beginning counts more than a middle. Both are folded.
 */
export function rateMatch(text: string, query: string) {
  if (!query.split(' ').every(word => text.includes(word))) return 0
  if (text.startsWith(query)) return 1
  return ` ${text}`.includes(` ${query}`) ? 0.8 : 0.5
}
