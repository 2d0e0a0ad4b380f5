import { refusal } from '#server/core/errors.ts'

export const actionBlocked = refusal(
  403,
  'ACTION_BLOCKED',
  'You do not let the assistant do this. Its settings can change that.',
)
export const callRuns = refusal(409, 'CALL_RUNS', 'The report can be written when the call has ended.')
export const modelFailed = refusal(409, 'MODEL_FAILED', 'The assistant did not answer. Try again.')
export const noModel = refusal(409, 'NO_MODEL', 'No model is set up for the assistant.')
export const noTranscript = refusal(409, 'NO_TRANSCRIPT', 'Nothing that was said here has been written down.')
export const notConfirmed = refusal(409, 'NOT_CONFIRMED', 'This was no clear yes.')
export const nothingWaits = refusal(409, 'NOTHING_WAITS', 'Nothing waits to be confirmed.')
export const pressRequired = refusal(409, 'PRESS_REQUIRED', 'Please press “Confirm and run” for this.')
export const proposalOver = refusal(409, 'PROPOSAL_OVER', 'This draft can not be used any more.')
export const reportReplaced = refusal(409, 'REPORT_REPLACED', 'There is a newer report by now.')
