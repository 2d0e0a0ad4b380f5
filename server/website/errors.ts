import { refusal } from '#server/core/errors.ts'

export const websiteChanged = refusal(409, 'WEBSITE_CHANGED', 'Somebody else has saved the website in the meantime.')
export const websiteIncomplete = refusal(
  400,
  'WEBSITE_INCOMPLETE',
  'Something on the website is not complete, or leads nowhere.',
)
export const noteChanged = refusal(409, 'NOTE_CHANGED', 'Somebody else has changed this note in the meantime.')
