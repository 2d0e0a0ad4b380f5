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
  /** From now on, or again, everything is heard. Nobody knows what was said before. */
  onEnter: () => void
}

/** Hears what is said in a room of a channel, until the function that this gives back is called. */
export function followChannel(channel: string, { enter, about = {}, event, onEvent, onEnter }: Following) {
  let isOpen = true
  let close = () => {}
  // What people read does not wait for this. Where it fails to load, nothing is live.
  const open = async () => {
    const { takeLiveChannel } = await import('#client/core/live/takeLiveChannel.ts')
    if (!isOpen) return
    const { socket, giveBack } = takeLiveChannel(channel)
    const watch = () => socket.emit(enter, about)
    // What happens until the server has let the page in is told to nobody here.
    socket.on('connect', () => socket.emit(enter, about, () => isOpen && onEnter()))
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
