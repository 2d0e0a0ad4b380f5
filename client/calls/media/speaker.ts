import { createListeners } from '#client/core/createListeners.ts'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'

const KEY = 'ririda:speaker'
const listeners = createListeners()

/** From which speaker calls sound on this device. Empty is the usual one. */
export const speaker = {
  get: () => deviceStorage.get(KEY) ?? '',
  set: (id: string) => {
    deviceStorage.set(KEY, id === 'default' ? '' : id)
    listeners.tell()
  },
  subscribe: listeners.subscribe,
}
