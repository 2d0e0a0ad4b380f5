import { refusal } from '#server/core/errors.ts'

export const callEnded = refusal(409, 'CALL_ENDED', 'This call has ended.')
export const chatOff = refusal(403, 'CHAT_OFF', 'The organizer has turned the chat of this meeting off.')
export const mayNotCome = refusal(
  403,
  'MAY_NOT_COME',
  'This person may not open the place where you talk. Let them in there first.',
)
export const noSuchPerson = refusal(404, 'NO_SUCH_PERSON', 'Nobody has an account with the address {0}.')
export const notAgreed = refusal(403, 'NOT_AGREED', 'You can call each other once both of you have agreed to talk.')
export const notInCall = refusal(409, 'NOT_IN_CALL', 'Join the call first.')
