import { callable } from '#client/core/data/serverFunctions.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import * as functions from '#common/rooms/functions.ts'

const { createRoom: create, ...server } = callable(functions)
export const createRoom = asRequest('ROOM', create, ({ name }) => ({ name }))
export const {
  joinRoom,
  leaveRoom,
  requestRoomAccess,
  inviteToRoom,
  removeFromRoom,
  archiveRoom,
  restoreRoom,
  updateRoom,
} = server
