import { useFocusSession } from '#client/focus/shared/useFocusSession.ts'
import { chatBadgeTone } from '#common/chat/badges.ts'

/** How loudly a conversation says how much is new in it. While the person focuses, none of them calls. */
export function useBadgeTone() {
  const isQuiet = !!useFocusSession()
  return (...[channel]: Parameters<typeof chatBadgeTone>) => (isQuiet ? 'neutral' : chatBadgeTone(channel))
}
