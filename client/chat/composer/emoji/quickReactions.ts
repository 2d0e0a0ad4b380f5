import { readPreference, usePreference, writePreference } from '#client/core/device/usePreference.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'

/** What people answer most with. */
export const QUICK_REACTIONS = ['👍', '❤️', '🔥', '😂', '👏', '🎉', '😮', '🙏']

const MOST_QUICK = 9

export const readEmojis = (stored: unknown): string[] =>
  Array.isArray(stored) ? stored.filter(emoji => typeof emoji === 'string' && !!emoji && emoji.length <= 32) : []

/** Each account at this device has its own. */
export const emojiKey = (what: string) => `ririda:${what}:v1:${encodeURIComponent(getAccountId())}`

export const putFirst = (emoji: string, most: number) => (emojis: string[]) =>
  [emoji, ...emojis.filter(other => other !== emoji)].slice(0, most)

const quickKey = () => emojiKey('quick-reaction-recents')

/** What is offered first to react with: what the person has reacted with last, and then what most people use. */
export function useQuickReactions() {
  const [own] = usePreference(quickKey(), readEmojis)
  return [...new Set([...own, ...QUICK_REACTIONS, '😊'])].slice(0, MOST_QUICK)
}

export const rememberQuickReaction = (emoji: string) =>
  writePreference(quickKey(), putFirst(emoji, MOST_QUICK)(readPreference(quickKey(), readEmojis)))
