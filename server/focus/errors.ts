import { refusal } from '#server/core/errors.ts'

export const focusCooldown = refusal(
  429,
  'FOCUS_COOLDOWN',
  'You have notified them a moment ago. Please wait a little.',
)
export const focusOver = refusal(409, 'FOCUS_OVER', 'They no longer focus, and hear of it anyway.')
