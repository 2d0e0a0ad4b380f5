import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/rooms/functions.ts'

export const {
  createRoom,
  joinRoom,
  leaveRoom,
  requestRoomAccess,
  inviteToRoom,
  archiveRoom,
  restoreRoom,
  updateRoom,
} = callable(functions)
