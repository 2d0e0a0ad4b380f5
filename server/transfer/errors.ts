import { refusal } from '#server/core/errors.ts'

export const importRunning = refusal(
  409,
  'IMPORT_RUNNING',
  'Another import is running in this workspace. Please wait for its end.',
)
export const importStopped = refusal(
  403,
  'IMPORT_STOPPED',
  'Whoever has started this import does not own the workspace any more.',
)
export const importFailed = refusal(
  409,
  'IMPORT_FAILED',
  'The import stopped because something failed here. Please run it again: nothing is imported twice.',
)
export const fileBroken = refusal(400, 'FILE_BROKEN', 'This file cannot be read.')
export const fileChanged = refusal(400, 'FILE_CHANGED', 'The file has changed on its way. Please choose it again.')
export const tooManyParts = refusal(
  400,
  'TOO_MANY_PARTS',
  'This file holds too much for one import. Please split it: up to 200,000 tasks and 5,000 places fit.',
)

// What is wrong with single rows.
export const notHere = refusal(400, 'ROW_NOT_HERE', 'This task is not here, so it could not be deleted.')
export const noName = refusal(400, 'ROW_WITHOUT_NAME', 'This row has no name.')
export const misfit = refusal(400, 'ROW_MISFIT', 'This does not fit its field, and was left out of the task.')
