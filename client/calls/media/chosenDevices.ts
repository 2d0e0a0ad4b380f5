import { createListeners } from '#client/core/createListeners.ts'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'

/** What somebody has chosen on this device, for this call and all that come. Empty is the usual one. */
function rememberChoice(key: string) {
  const listeners = createListeners()
  return {
    get: () => deviceStorage.get(key) ?? '',
    set: (id: string) => {
      deviceStorage.set(key, id === 'default' ? '' : id)
      listeners.tell()
    },
    subscribe: listeners.subscribe,
  }
}

export const speaker = rememberChoice('ririda:speaker')
export const microphone = rememberChoice('ririda:microphone')
export const camera = rememberChoice('ririda:camera')
