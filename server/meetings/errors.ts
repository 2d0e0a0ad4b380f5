import { refusal } from '#server/core/errors.ts'

export const eventTaken = refusal(409, 'EVENT_TAKEN', 'Reload the sprint before scheduling this event.')
export const invitationExpired = refusal(409, 'INVITATION_EXPIRED', 'This meeting is over.')
export const invitationGone = refusal(409, 'INVITATION_GONE', 'Meeting invitation was not found. Please try again.')
export const meetingClosed = refusal(403, 'MEETING_CLOSED', 'This meeting was ended.')
export const meetingCodeTaken = refusal(409, 'MEETING_CODE_TAKEN', 'Another meeting has this code already.')
export const noInviting = refusal(403, 'NO_INVITING', 'Only the organizer can call people into this meeting.')
export const notAccepted = refusal(403, 'NOT_ACCEPTED', 'Accept the invitation before joining.')
export const notInvited = refusal(403, 'NOT_INVITED', 'You are not invited. Join by the link of the meeting.')
export const notOrganizer = refusal(403, 'NOT_ORGANIZER', 'Only the organizer can change this meeting.')
export const notScheduled = refusal(409, 'NOT_SCHEDULED', 'This meeting has no time to change.')
export const takenOff = refusal(
  403,
  'TAKEN_OFF',
  'You were taken off this meeting. Ask its organizer to invite you again.',
)
export const tooManyInvitees = refusal(
  400,
  'TOO_MANY_INVITEES',
  'At most {0} people can be invited. Send the others the link instead.',
)
export const unknownInvitee = refusal(
  400,
  'UNKNOWN_INVITEE',
  '{0} is in none of your workspaces. Send them the link instead.',
)
export const waitingRoom = refusal(403, 'WAITING_ROOM', 'The meeting begins as soon as its organizer is there.')
