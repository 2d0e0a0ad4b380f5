import { refusal } from '#server/core/errors.ts'

export const roomFull = refusal(409, 'ROOM_FULL', 'There is no place left in this room.')
export const slugInUse = refusal(409, 'SLUG_IN_USE', 'Another room has this address already.')
