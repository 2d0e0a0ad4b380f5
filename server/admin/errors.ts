import { refusal } from '#server/core/errors.ts'

export const assistantLimit = refusal(
  409,
  'ASSISTANT_LIMIT',
  'The assistant has answered as often as this workspace allows each month.',
)
export const assistantOff = refusal(403, 'ASSISTANT_OFF', 'The owner of this workspace has turned the assistant off.')
export const mailServerRefused = refusal(409, 'MAIL_SERVER_REFUSED', 'The mail server refused: {0}.')
export const mailServerSilent = refusal(409, 'MAIL_SERVER_SILENT', 'The mail server does not answer.')
export const noMailServer = refusal(409, 'NO_MAIL_SERVER', 'This workspace has no mail server yet.')
