/** Whoever has not said for a while that they are there hears nothing more. */
const RENEWAL_MS = 30_000

interface Following {
  /** Leads into a room of the channel: `f.message` at the server. */
  enter: string
  /** Which one, where there are several. */
  about?: object
  /** What is said there, and what to do then. */
  event: string
  onEvent: (words: { id?: string }) => void
  /** The connection was lost for a while, and nobody knows what was said meanwhile. */
  onReturn: () => void
}

/** Hears what is said in a room of a channel, until the function that this gives back is called. */
export function followChannel(channel: string, { enter, about = {}, event, onEvent, onReturn }: Following) {
  let isOpen = true
  let close = () => {}
  // What people read does not wait for this. Where it fails to load, nothing is live.
  const open = async () => {
    const { takeLiveChannel } = await import('#client/core/live/takeLiveChannel.ts')
    if (!isOpen) return
    const { socket, giveBack } = takeLiveChannel(channel)
    const watch = () => socket.emit(enter, about)
    let isBack = false
    socket.on('connect', () => {
      watch()
      if (isBack) onReturn()
      isBack = true
    })
    socket.on(event, onEvent)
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
