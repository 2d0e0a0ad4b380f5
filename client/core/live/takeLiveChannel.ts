import { io, type Socket } from 'socket.io-client'
import { apiBase } from '#client/core/http/resolveApiUrl.ts'
import { accessTokenStore } from '#client/core/session/sessionStore.ts'

interface Line {
  socket: Socket
  /** Whose it is, as the server sees it. */
  token?: string | null
  closing?: ReturnType<typeof setTimeout>
}

interface LiveChannel {
  socket: Socket
  /** Whoever is likely to take it again soon lets it stay open for so many milliseconds. */
  giveBack: (staysOpen?: number) => void
}

/** Each has a connection of its own. Those that are done with serve again. */
const idle = new Map<string, Line[]>()

/** A connection to a channel of the server (`f.message` there), until it is given back. Whoever takes it connects it. */
export function takeLiveChannel(channel: string): LiveChannel {
  const line = idle.get(channel)?.pop() ?? connect(channel)
  const { socket } = line
  clearTimeout(line.closing)
  // Somebody else may have signed in since.
  if (socket.active && line.token !== accessTokenStore.get()) socket.disconnect()
  return {
    socket,
    giveBack: (staysOpen = 0) => {
      socket.removeAllListeners()
      if (staysOpen) line.closing = setTimeout(() => socket.disconnect(), staysOpen)
      else socket.disconnect()
      idle.set(channel, [...(idle.get(channel) ?? []), line])
    },
  }
}

function connect(channel: string) {
  const line: Line = {
    socket: io(new URL(apiBase, window.location.origin).origin + channel, {
      autoConnect: false,
      forceNew: true, // what is set here would otherwise count for the connection that tells of changes, too
      transports: ['websocket', 'polling'],
      // Each attempt takes the token as it is then.
      auth: answer => answer({ token: (line.token = accessTokenStore.get()) }),
    }),
  }
  return line
}
