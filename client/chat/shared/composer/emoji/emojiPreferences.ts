import { SKIN_TONES, type SkinTone } from '#client/chat/shared/composer/emoji/emojiCatalogue.ts'
import { readPreference, usePreference, writePreference } from '#client/core/device/usePreference.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'

/** What people answer most with. */
export const QUICK_REACTIONS = ['👍', '❤️', '🔥', '😂', '👏', '🎉', '😮', '🙏'] as const

const MOST_QUICK = 9
const MOST_RECENT = 14

const readEmojis = (stored: unknown): string[] =>
  Array.isArray(stored) ? stored.filter(emoji => typeof emoji === 'string' && !!emoji && emoji.length <= 32) : []
const readTone = (stored: unknown): SkinTone => SKIN_TONES.find(tone => tone === stored) ?? ''

const keyOf = (what: string) => `ririda:${what}:v1:${encodeURIComponent(getAccountId())}`

const putFirst = (emoji: string, most: number) => (emojis: string[]) =>
  [emoji, ...emojis.filter(other => other !== emoji)].slice(0, most)

/** The emojis that somebody has used last, newest first, and the skin tone that they want. Others at this device have theirs. */
export function useEmojiPreferences() {
  const [recents, changeRecents] = usePreference(keyOf('emoji-recents'), readEmojis)
  const [tone, changeTone] = usePreference(keyOf('emoji-skin-tone'), readTone)
  return {
    recents,
    remember: (emoji: string) => changeRecents(putFirst(emoji, MOST_RECENT)),
    tone,
    setTone: (next: SkinTone) => changeTone(() => next),
  }
}

const quickKey = () => keyOf('quick-reaction-recents')

/** What is offered first to react with: what the person has reacted with last, and then what most people use. */
export function useQuickReactions() {
  const [own] = usePreference(quickKey(), readEmojis)
  return [...new Set([...own, ...QUICK_REACTIONS, '😊'])].slice(0, MOST_QUICK)
}

export const rememberQuickReaction = (emoji: string) =>
  writePreference(quickKey(), putFirst(emoji, MOST_QUICK)(readPreference(quickKey(), readEmojis)))
