import { readFileSync } from 'node:fs'
import { type IncomingMessage, type Server, ServerResponse } from 'node:http'
import type { Socket } from 'node:net'
import type { FastifyInstance } from 'fastify'
import { networkOf } from '#server/core/networkOf.ts'

/** Says when its turn on the connection has come. */
export class AnswerInTurn<Request extends IncomingMessage> extends ServerResponse<Request> {
  override assignSocket(socket: Socket) {
    super.assignSocket(socket)
    this.emit('socket', socket)
  }
}

/**
 * Whoever asks for many things at once on one connection gets them one after the other: Node would begin with all, and tell nobody if
 * they hang up before their turn has come.
 */
export function answerInTurn(http: Pick<FastifyInstance, 'addHook'>) {
  http.addHook('onRequest', ({ raw: { socket } }, { raw }, next) => {
    if (raw.socket) return next()
    socket.pause() // what else they ask would wait in memory
    raw.once('socket', () => {
      socket.resume()
      next()
    })
  })
}

/** Each connection is an open file, and so is much of what the server needs for an answer. */
function findMostFiles() {
  try {
    const [, most] = /^Max open files +(\d+)/m.exec(readFileSync('/proc/self/limits', 'utf8')) ?? []
    return Number(most ?? Infinity)
  } catch {
    return Infinity // another system
  }
}

/** A large office shares one address. */
const MOST_OF_ONE = 5000

/**
 * Keeps room for others, however many connections one address opens. Behind a proxy, which waits itself until somebody has asked for
 * something, all come from the same.
 */
export function limitConnections(server: Server, isBehindProxy: boolean, mostFiles = findMostFiles()) {
  server.maxConnections = Math.floor(mostFiles / 2)
  if (isBehindProxy) return
  const mostOfOne = Math.min(MOST_OF_ONE, Math.floor(server.maxConnections / 4))
  const open = new Map<string, number>()
  server.on('connection', socket => {
    const address = networkOf(socket.remoteAddress ?? '')
    const count = (open.get(address) ?? 0) + 1
    open.set(address, count)
    socket.once('close', () => {
      const rest = open.get(address)! - 1
      if (rest) open.set(address, rest)
      else open.delete(address)
    })
    if (count > mostOfOne) socket.end(TOO_MANY, () => socket.destroy())
  })
}
const TOO_MANY = `HTTP/1.1 503 Service Unavailable\r\nconnection: close\r\ncontent-type: text/plain\r\n\r\n${'Too many connections are open from your address. Please close some, or try again in a minute.'}\n`
