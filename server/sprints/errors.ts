import { refusal } from '#server/core/errors.ts'

export const closedBefore = refusal(409, 'SPRINT_CLOSED', 'This sprint is closed already.')
export const closedBy = refusal(409, 'SPRINT_CLOSED', '{0} has closed this sprint already.')
export const sprintRunning = refusal(409, 'SPRINT_RUNNING', 'Close “{0}” first: a space has one sprint at a time.')
export const sprintOver = refusal(409, 'SPRINT_CLOSED', 'This sprint is over and takes no more tasks.')
