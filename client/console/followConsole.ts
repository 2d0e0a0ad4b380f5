import { CONSOLE_NEWS } from '#common/console/news.ts'

const RENEWAL_MS = 30_000

const listeners = new Set<() => void>()
let stop = () => {}

/** Calls back whenever somebody who runs the platform has changed something, here or elsewhere. */
export function followConsole(listener: () => void) {
  listeners.add(listener)
  if (listeners.size === 1) stop = listen()
  return () => {
    listeners.delete(listener)
    if (!listeners.size) stop()
  }
}

function listen() {
  let isOpen = true
  let close = () => {}
  const tell = () => listeners.forEach(listener => listener())
  // What stands on the page does not wait for this. Where it fails to load, nothing is live.
  const open = async () => {
    const { takeLiveChannel } = await import('#client/core/live/takeLiveChannel.ts')
    if (!isOpen) return
    const { socket, giveBack } = takeLiveChannel(CONSOLE_NEWS)
    const watch = () => socket.emit('console:watch', {})
    let isBack = false
    socket.on('connect', () => {
      watch()
      if (isBack) tell() // of what has happened meanwhile
      isBack = true
    })
    socket.on('console:changed', tell)
    socket.connect()
    const timer = setInterval(watch, RENEWAL_MS)
    close = () => {
      clearInterval(timer)
      giveBack()
    }
  }
  open().catch(() => {})
  return () => {
    isOpen = false
    close()
  }
}
