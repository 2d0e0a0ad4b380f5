import { refusal } from '#server/core/errors.ts'

// Steps

export const personGone = refusal(
  403,
  'AUTOMATION_PERSON_GONE',
  'The person as whom it runs is not in the workspace any more.',
)
export const noPlace = refusal(
  403,
  'AUTOMATION_PLACE_CLOSED',
  'The person as whom it runs can not open its place any more.',
)
export const noTask = refusal(404, 'AUTOMATION_TASK_GONE', 'There is no task on which this step could work.')
export const notOffered = refusal(404, 'AUTOMATION_STEP_GONE', 'This step does not exist here.')

// Rules

export const ruleChanged = refusal(
  409,
  'AUTOMATION_RULE_CHANGED',
  'Somebody has changed this automation in the meantime. Please look at it again.',
)
export const ruleNotApproved = refusal(
  409,
  'AUTOMATION_NOT_APPROVED',
  'This automation runs once somebody has approved it.',
)

// Runs

export const runNotOver = refusal(409, 'AUTOMATION_RUN_NOT_OVER', 'This run has not ended yet.')
export const serviceRefused = refusal(409, 'AUTOMATION_SERVICE_REFUSED', 'The service has refused this ({0}).')
