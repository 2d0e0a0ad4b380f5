interface DeviceEntry {
  deviceId: string
  kind: MediaDeviceKind
  groupId: string
  label: string
}
export type DeviceLists = Record<MediaDeviceKind, DeviceEntry[]>

/** Each device once. Those without an id are not known before the person allows their use. */
export function groupMediaDevices(devices: readonly Partial<MediaDeviceInfo>[]): DeviceLists {
  const lists: DeviceLists = { audioinput: [], videoinput: [], audiooutput: [] }
  for (const { kind, deviceId = '', groupId = '', label = '' } of devices) {
    const list = kind && lists[kind]
    const id = deviceId.trim()
    if (list && id && !list.some(known => known.deviceId === id))
      list.push({ deviceId: id, kind, groupId, label: label.trim() })
  }
  return lists
}

export const listDevices = async () =>
  groupMediaDevices((await navigator.mediaDevices?.enumerateDevices().catch(() => [])) ?? [])

/** Switches of one element wait for each other. */
const switches = new WeakMap<HTMLMediaElement, Promise<unknown>>()

/** Lets it sound from another speaker. Where that fails it goes on from the usual one, which is the empty answer. */
export function setAudioOutputDevice(element: HTMLMediaElement, deviceId = ''): Promise<string> {
  if (!('setSinkId' in element))
    return deviceId
      ? Promise.reject(new Error('This browser does not support changing the speaker during a call.'))
      : Promise.resolve('')
  const change = async () => {
    try {
      await element.setSinkId(deviceId)
      return deviceId
    } catch (error) {
      if (!deviceId) throw error
      await element.setSinkId('')
      return ''
    }
  }
  const next = Promise.resolve(switches.get(element)).then(change, change)
  switches.set(element, next)
  return next
}
