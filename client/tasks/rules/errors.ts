/**
 * Builds errors for failed mentions, with a readable message, a `code` to tell them apart and an
 * optional cause.
 */
const messages = {
  MENTION_ACCESS_REQUIRED:
    'This person cannot access this task. Ask its owner or an administrator to share it with them first.',
  MENTION_ACCESS_CHECK_FAILED: "We couldn't check this person's task access. Your update is kept; try again.",
}

export const mentionError = (code: keyof typeof messages, cause?: unknown) =>
  Object.assign(new Error(messages[code], { cause }), { code })
