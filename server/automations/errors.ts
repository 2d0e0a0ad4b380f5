import { refusal } from '#server/core/errors.ts'

// Steps

export const personGone = refusal(
  403,
  'AUTOMATION_PERSON_GONE',
  'The person as whom it runs has left the workspace, or may not use what it needs any more.',
)
export const noPlace = refusal(
  403,
  'AUTOMATION_PLACE_CLOSED',
  'The person as whom it runs can not open its place any more.',
)
export const fieldClosed = refusal(
  403,
  'AUTOMATION_FIELD_CLOSED',
  'The person as whom it runs may not see a field that this step needs.',
)
export const noTask = refusal(404, 'AUTOMATION_TASK_GONE', 'There is no task on which this step could work.')
export const notOffered = refusal(404, 'AUTOMATION_STEP_GONE', 'This step does not exist here.')
export const noDecision = refusal(409, 'AUTOMATION_DECISION_EMPTY', 'This decision has no condition yet.')
export const noAmount = refusal(
  409,
  'AUTOMATION_AMOUNT_MISSING',
  'There is no amount to decide by. Add it to the response, and try again.',
)

// Conditions

export const conditionsTooLong = refusal(
  409,
  'AUTOMATION_CONDITIONS_TOO_LONG',
  'Its conditions take too long. Use fewer of them, or simpler regular expressions.',
)
export const othersTooLong = refusal(
  409,
  'AUTOMATION_OTHERS_TOO_LONG',
  'The conditions of the automations before it have taken too long.',
)

// Rules

export const formWithoutAmount = refusal(
  409,
  'AUTOMATION_FORM_WITHOUT_AMOUNT',
  'An automation decides by the amount of this form. Choose the field that asks for it first.',
)

export const formWithoutQuestion = refusal(
  409,
  'AUTOMATION_FORM_WITHOUT_QUESTION',
  'An automation decides by “{0}”. Keep this question, or change the automation first.',
)

export const ruleChanged = refusal(
  409,
  'AUTOMATION_RULE_CHANGED',
  'Somebody has changed this automation in the meantime. Please look at it again.',
)
export const runnerNotChosen = refusal(
  403,
  'AUTOMATION_RUNNER_NOT_CHOSEN',
  'It would run as this person from then on. Only the owner and admins of the workspace can decide that.',
)
export const begunByPeople = refusal(
  409,
  'AUTOMATION_BEGUN_BY_PEOPLE',
  'People begin this again where its record is, in their own name.',
)
export const ruleNotApproved = refusal(
  409,
  'AUTOMATION_NOT_APPROVED',
  'This automation runs once somebody has approved it.',
)

export const tooManyRules = refusal(
  409,
  'AUTOMATION_TOO_MANY',
  'A workspace has no more than {0} automations and connections. Delete one first.',
)
export const planExists = refusal(409, 'AUTOMATION_PLAN_EXISTS', 'There is a plan for this stage already: {0}')

// Fields that run a rule

export const buttonWithoutRule = refusal(
  409,
  'AUTOMATION_BUTTON_EMPTY',
  'This button does nothing at the moment: its automation is paused, deleted or meant for another place.',
)

// Runs

export const runGone = refusal(409, 'AUTOMATION_RUN_GONE', 'This run is no longer there.')
export const stepUncertain = refusal(
  409,
  'AUTOMATION_STEP_UNCERTAIN',
  'Nobody knows whether this was done. Look there first.',
)
export const runNotOver = refusal(409, 'AUTOMATION_RUN_NOT_OVER', 'This run has not ended yet.')
export const serviceRefused = refusal(409, 'AUTOMATION_SERVICE_REFUSED', 'The service has refused this ({0}).')
export const serviceNotConnected = refusal(
  409,
  'AUTOMATION_SERVICE_NOT_CONNECTED',
  '{0} is not connected. Whoever manages automations can do that.',
)
export const serviceUnclear = refusal(
  409,
  'AUTOMATION_SERVICE_UNCLEAR',
  'Nobody answers there as {0} does. Check the address.',
)
export const serviceNotReached = refusal(409, 'AUTOMATION_SERVICE_NOT_REACHED', 'Nothing can be reached at {0}.')
export const tokenRefused = refusal(409, 'AUTOMATION_TOKEN_REFUSED', 'The service does not accept the token.')
