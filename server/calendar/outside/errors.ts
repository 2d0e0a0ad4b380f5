import { refusal } from '#server/core/errors.ts'

export const signInRefused = refusal(409, 'CALENDAR_REFUSED', 'The calendar does not take this name and password.')
export const calendarSilent = refusal(
  409,
  'CALENDAR_UNAVAILABLE',
  'The calendar does not answer. Please try again later.',
)
export const credentialsMissing = refusal(
  400,
  'APPLE_CREDENTIALS_MISSING',
  'Apple ID and an app-specific password are required',
)
export const alreadyConnected = refusal(409, 'CALENDAR_CONNECTED', 'This calendar is connected already.')
export const tooManyAccounts = refusal(409, 'CALENDAR_LIMIT', 'You can connect up to {0} accounts.')
export const notSetUp = refusal(409, 'CALENDAR_NOT_SET_UP', 'An administrator has to set this calendar up first.')
export const tooManyEvents = refusal(409, 'CALENDAR_FULL', 'Your calendar can hold up to {0} events from files.')
export const nothingInFile = refusal(400, 'CALENDAR_FILE_EMPTY', 'There are no events in this file.')
