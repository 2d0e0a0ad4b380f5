import type { IncomingMessage } from 'node:http'
import type { Socket } from 'socket.io'
import { findSession } from '#server/core/accounts/sessions.ts'
import type { Database } from '#server/core/database/database.ts'
import { Refusal } from '#server/core/errors.ts'
import { fewForEach } from '#server/core/jobs/fewAtOnce.ts'

/** A browser enters each channel once, and knows who it is. */
const MOST_TRIES = 50

/**
 * Lets those connect who are signed in. Who that is stands in the `data` of the connection. Whoever tries again and again loses the line, and
 * those of one network wait for each other.
 */
export function admitSession(database: Database, networkOf: (request: IncomingMessage) => string) {
  /** How often each line has tried without being let in so far. */
  const tries = new WeakMap<Socket['conn'], number>()
  const inTurn = fewForEach(3)
  const count = (line: Socket['conn'], more: number) => {
    const all = (tries.get(line) ?? 0) + more
    tries.set(line, all)
    return all
  }
  return async (socket: Socket, next: (error?: Error) => void) => {
    const line = socket.conn
    if (count(line, 1) > MOST_TRIES) line.close(true)
    try {
      const token = String(socket.handshake.auth.token)
      const found = await inTurn(networkOf(socket.request), async () =>
        line.readyState === 'open' ? findSession(database, token) : undefined,
      )
      if (!found) return
      const { account, email } = found
      Object.assign(socket.data, { token, account, email })
      count(line, -1)
      next()
    } catch (error) {
      next(new Error(error instanceof Refusal ? error.code : 'FAILED'))
    }
  }
}

export type Admit = ReturnType<typeof admitSession>
