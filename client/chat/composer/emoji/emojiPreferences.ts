import { SKIN_TONES, type SkinTone } from '#client/chat/composer/emoji/emojiCatalogue.ts'
import { emojiKey, putFirst, readEmojis } from '#client/chat/composer/emoji/quickReactions.ts'
import { usePreference } from '#client/core/device/usePreference.ts'

const MOST_RECENT = 14

const readTone = (stored: unknown): SkinTone => SKIN_TONES.find(tone => tone === stored) ?? ''

/** The emojis that somebody has used last, newest first, and the skin tone that they want. Others at this device have theirs. */
export function useEmojiPreferences() {
  const [recents, changeRecents] = usePreference(emojiKey('emoji-recents'), readEmojis)
  const [tone, changeTone] = usePreference(emojiKey('emoji-skin-tone'), readTone)
  return {
    recents,
    remember: (emoji: string) => changeRecents(putFirst(emoji, MOST_RECENT)),
    tone,
    setTone: (next: SkinTone) => changeTone(() => next),
  }
}
