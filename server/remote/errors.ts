import { refusal } from '#server/core/errors.ts'

export const noSuchCode = refusal(404, 'NO_SUCH_CODE', 'This code is wrong or no longer valid. Ask for a new one.')
export const ownCode = refusal(409, 'OWN_CODE', 'This is your own code. Give it to whoever is to see your screen.')
export const ownRequest = refusal(409, 'OWN_REQUEST', 'You cannot ask yourself.')
export const requestClosed = refusal(409, 'REQUEST_CLOSED', 'This request is no longer open.')
