// The assistant speaks in the page itself. Whoever records a screen that brings no sound along finds its voice here.

type Listener = (stream: MediaStream) => void

const registrations = new Map<MediaStream, number>()
const listeners = new Set<Listener>()

const isLive = (stream: MediaStream) => stream.getAudioTracks().some(({ readyState }) => readyState !== 'ended')

/** Says that the assistant is heard in a stream, until the function is called that this answers. */
export function registerOrlekVoiceOutput(stream: MediaStream) {
  if (!isLive(stream)) return () => {}
  const count = registrations.get(stream) ?? 0
  registrations.set(stream, count + 1)
  if (!count) for (const listener of listeners) listener(stream)
  let isRegistered = true
  return () => {
    if (!isRegistered) return
    isRegistered = false
    const left = registrations.get(stream)! - 1
    if (left) registrations.set(stream, left)
    else registrations.delete(stream)
  }
}

/** Hears of each stream that is registered from now on. */
export function onOrlekVoiceOutput(listener: Listener) {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

export const activeOrlekVoiceOutputs = () => [...registrations.keys()].filter(isLive)
