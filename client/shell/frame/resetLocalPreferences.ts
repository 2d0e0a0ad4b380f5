import { deviceStorage } from '#client/core/session/deviceStorage.ts'

const keys = [
  'language',
  'theme',
  'theme-mode',
  'app-font-scale',
  'expandedSpaces',
  'ririda:speaker',
  'ririda:microphone',
  'ririda:camera',
  'ririda:context-sidebar-width',
]

/** Forgets how somebody has arranged this device, and begins anew. */
export function resetLocalPreferences(restart = () => window.location.reload()) {
  for (const key of keys) deviceStorage.remove(key)
  restart()
}
