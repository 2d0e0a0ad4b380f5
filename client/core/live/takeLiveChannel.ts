import { io, type Socket } from 'socket.io-client'
import { apiBase } from '#client/core/http/resolveApiUrl.ts'
import { accessTokenStore } from '#client/core/session/sessionStore.ts'

/** Each has a connection of its own. Those that are done with serve again. */
const idle = new Map<string, Socket[]>()

/** A connection to a channel of the server (`f.message` there), until it is given back. Whoever takes it connects it. */
export function takeLiveChannel(channel: string) {
  const socket =
    idle.get(channel)?.pop() ??
    io(new URL(apiBase, window.location.origin).origin + channel, {
      autoConnect: false,
      forceNew: true, // what is set here would otherwise count for the connection that tells of changes, too
      transports: ['websocket', 'polling'],
      // Each attempt takes the token as it is then.
      auth: answer => answer({ token: accessTokenStore.get() }),
    })
  return {
    socket,
    giveBack: () => {
      socket.disconnect()
      socket.removeAllListeners()
      idle.set(channel, [...(idle.get(channel) ?? []), socket])
    },
  }
}
