import { deviceStorage } from '#client/core/session/deviceStorage.ts'

const KEY = 'ririda:speaker'
const listeners = new Set<() => void>()

/** From which speaker calls sound on this device. Empty is the usual one. */
export const speaker = {
  get: () => deviceStorage.get(KEY) ?? '',
  set: (id: string) => {
    deviceStorage.set(KEY, id === 'default' ? '' : id)
    for (const listener of listeners) listener()
  },
  subscribe: (listener: () => void) => {
    listeners.add(listener)
    return () => void listeners.delete(listener)
  },
}
