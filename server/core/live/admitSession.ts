import type { Socket } from 'socket.io'
import { findSession } from '#server/core/accounts/sessions.ts'
import type { Database } from '#server/core/database/database.ts'
import { Refusal } from '#server/core/errors.ts'

/** Lets those connect who are signed in. Who that is stands in the `data` of the connection. */
export const admitSession = (database: Database) => async (socket: Socket, next: (error?: Error) => void) => {
  try {
    const token = String(socket.handshake.auth.token)
    const { account, email } = await findSession(database, token)
    Object.assign(socket.data, { token, account, email })
    next()
  } catch (error) {
    next(new Error(error instanceof Refusal ? error.code : 'FAILED'))
  }
}
