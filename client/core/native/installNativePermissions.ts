import { createPermissionPrompter } from '#client/core/native/createPermissionPrompter.ts'
import { getNativeCallSnapshot } from '#client/core/native/nativeCalls.ts'
import {
  refreshNativeNotificationPermission,
  requestNativeNotificationPermission,
} from '#client/core/native/nativePush.ts'
import { phonePlatform, shellPlugin } from '#client/core/native/shell.ts'

/** Asks for what notifications and calls need on a phone, whenever the person is there and no call runs. */
export function installNativePermissions() {
  const calls = shellPlugin('RiridaCalls')
  const notifications = {
    name: 'notifications',
    check: async () => ((await refreshNativeNotificationPermission()) === 'default' ? 'prompt' : 'decided'),
    request: requestNativeNotificationPermission,
  }
  const forCalls = calls && [
    {
      name: 'microphone',
      check: async () => (await calls.microphonePermission()).microphone,
      request: () => calls.requestMicrophonePermission(),
    },
    {
      name: 'camera',
      check: async () => (await calls.cameraPermission()).camera,
      request: () => calls.requestCameraPermission(),
    },
    {
      name: 'bluetooth',
      check: async () => (await calls.bluetoothPermission()).bluetooth,
      request: () => calls.requestBluetoothPermission(),
    },
  ]
  const prompter = createPermissionPrompter({
    isActive: async () => document.documentElement.dataset.nativeActive === 'true',
    isCalling: () => getNativeCallSnapshot().phase !== 'idle',
    permissions: [...(shellPlugin('RiridaPush') ? [notifications] : []), ...(forCalls || [])].filter(
      ({ name }) => name !== 'bluetooth' || phonePlatform() === 'android',
    ),
    onError: (name, error) => console.warn(`The phone could not ask for the permission "${name}"`, error),
  })
  const ask = () => void prompter.request()
  for (const name of ['ririda:native-app-state', 'focus']) window.addEventListener(name, ask)
  document.addEventListener('visibilitychange', ask)
  window.addEventListener('ririda:native-call', ({ detail }) => detail.phase === 'idle' && ask())
  ask()
}
