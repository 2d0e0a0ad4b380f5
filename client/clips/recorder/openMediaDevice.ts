import { requestHostMediaAccess } from '#client/clips/recorder/hostMediaAccess.ts'
import { captureUserMedia } from '#client/core/media/capture.ts'

type DeviceKind = 'microphone' | 'camera'

const failures = {
  denied: ['NotAllowedError', 'PermissionDeniedError', 'SecurityError'],
  missing: ['NotFoundError', 'DevicesNotFoundError', 'OverconstrainedError', 'ConstraintNotSatisfiedError'],
  busy: ['NotReadableError', 'TrackStartError', 'AbortError'],
}
export type MediaFailure = keyof typeof failures | 'unavailable'

/** Why a device can not be used, as the person can do something about it. */
export function classifyMediaError(error: unknown): MediaFailure {
  const { name } = Object(error) as Error
  const [found] = Object.entries(failures).find(([, names]) => names.includes(name)) ?? []
  return (found as keyof typeof failures | undefined) ?? 'unavailable'
}

/** Somebody reads first what the browser asks them. */
const PATIENCE_MS = 120_000

/** The program around the page in which Windows shows it. It shares the microphone with others badly. */
const isInWindowsHost = () => navigator.userAgent.includes('Windows') && !!window.chrome?.webview
const plainSound = { echoCancellation: false, noiseSuppression: false, autoGainControl: false }

/** Opens a microphone or camera. The usual one takes the place of a chosen one that is gone. Answers which one it is. */
export async function openMediaDevice(kind: DeviceKind, deviceId = 'default') {
  if (!(navigator.mediaDevices as MediaDevices | undefined)?.getUserMedia)
    throw new DOMException('Media capture is unavailable.', 'NotSupportedError')
  const media = kind === 'microphone' ? 'audio' : 'video'
  const ask = (constraints: true | MediaTrackConstraints) =>
    captureUserMedia({ [media]: constraints }, { timeoutMs: PATIENCE_MS })

  async function open(id: string) {
    const device = id !== 'default' && { deviceId: { exact: id } }
    try {
      return await ask(device || true)
    } catch (error) {
      const isBusy = ['NotReadableError', 'TrackStartError'].includes((error as Error).name)
      if (kind === 'microphone' && isBusy && isInWindowsHost()) return ask({ ...device, ...plainSound })
      // The system has not let the program around the page at it: that can ask once more.
      if (classifyMediaError(error) === 'denied' && (await requestHostMediaAccess('retry', kind)))
        return ask(device || true)
      throw error
    }
  }
  let opened = deviceId
  const stream = await open(deviceId).catch((error: unknown) => {
    if (deviceId === 'default' || classifyMediaError(error) !== 'missing') throw error
    opened = 'default'
    return open(opened)
  })
  if (stream.getTracks().some(track => track.kind === media && track.readyState === 'live'))
    return { stream, deviceId: opened }
  for (const track of stream.getTracks()) track.stop()
  throw new DOMException('The device did not provide a live track.', 'NotReadableError')
}
