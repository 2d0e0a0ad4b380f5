import { wordsOf } from '#common/core/words.ts'

/** What people can not tell apart, or type on another keyboard, becomes the same. */
export const foldText = (text: string) => wordsOf(text).join(' ')

/**
 * How well a text answers what somebody types, from 0 (not at all) to 1. All words have to be there, in any order, and
 * a beginning counts more than a middle. Both are folded.
 */
export function rateMatch(text: string, query: string) {
  if (!query.split(' ').every(word => text.includes(word))) return 0
  if (text.startsWith(query)) return 1
  return ` ${text}`.includes(` ${query}`) ? 0.8 : 0.5
}
