import { camera, microphone } from '#client/calls/media/chosenDevices.ts'

/** In larger calls everybody sends a smaller picture, since they send it to each of the others. */
const TIERS = {
  desktop: [
    { from: 8, width: 640, height: 360, frameRate: 20 },
    { from: 4, width: 960, height: 540, frameRate: 24 },
    { from: 0, width: 1280, height: 720, frameRate: 30 },
  ],
  phone: [
    { from: 8, width: 320, height: 180, frameRate: 12 },
    { from: 4, width: 480, height: 270, frameRate: 15 },
    { from: 0, width: 640, height: 360, frameRate: 20 },
  ],
}

export const isMobileDevice = () => matchMedia('(pointer: coarse) and (hover: none)').matches

export function cameraTier(peers: number, isMobile = isMobileDevice()) {
  const { from: _, ...tier } = TIERS[isMobile ? 'phone' : 'desktop'].find(({ from }) => peers >= from)!
  return tier
}

/** This one and no other, or the one that they have chosen before, if it is still there. */
const chosen = (deviceId: string, usual: string) =>
  deviceId ? { deviceId: { exact: deviceId } } : usual ? { deviceId: { ideal: usual } } : {}

export const microphoneConstraints = (deviceId = ''): MediaTrackConstraints => ({
  echoCancellation: true,
  noiseSuppression: true,
  autoGainControl: true,
  channelCount: { ideal: 1 },
  ...chosen(deviceId, microphone.get()),
})

export function cameraConstraints(peers = 0, deviceId = '', isMobile?: boolean): MediaTrackConstraints {
  const { width, height, frameRate } = cameraTier(peers, isMobile)
  return {
    width: { ideal: width, max: width },
    height: { ideal: height, max: height },
    aspectRatio: { ideal: 16 / 9 },
    frameRate: { ideal: frameRate, max: frameRate },
    ...chosen(deviceId, camera.get()),
  }
}

export function screenConstraints(peers: number, isMobile = isMobileDevice()): MediaTrackConstraints {
  const isLarge = peers >= 8
  if (isMobile) return { width: { max: 1280 }, height: { max: 720 }, frameRate: { max: isLarge ? 8 : 10 } }
  return isLarge
    ? { width: { max: 1600 }, height: { max: 900 }, frameRate: { max: 8 } }
    : { width: { max: 1920 }, height: { max: 1080 }, frameRate: { max: 15 } }
}

type Media = 'audio' | 'video'
/** Until when each kind of device is being asked for. Two at once would ask the person twice, or fail. */
const busy = new Map<Media, Promise<unknown>>()

/** Takes hold of a microphone or camera. Whoever gives up meanwhile never leaves one switched on. */
export async function captureUserMedia(
  constraints: MediaStreamConstraints,
  { signal, timeoutMs = 20_000 }: { signal?: AbortSignal; timeoutMs?: number } = {},
): Promise<MediaStream> {
  const devices = navigator.mediaDevices as MediaDevices | undefined
  if (!devices) throw new Error('Media devices are unavailable in this browser.')
  const kinds = (['audio', 'video'] as const).filter(kind => constraints[kind])
  const before = Promise.all(kinds.map(kind => busy.get(kind) ?? Promise.resolve()))
  const late = AbortSignal.timeout(timeoutMs)
  const end = AbortSignal.any([late, ...(signal ? [signal] : [])])
  const taken = before.then(async () => {
    end.throwIfAborted()
    const stream = await devices.getUserMedia(constraints)
    if (!end.aborted) return stream
    for (const track of stream.getTracks()) track.stop()
    throw end.reason
  })
  const done = taken.catch(() => {})
  for (const kind of kinds) busy.set(kind, done)
  const stopped = new Promise<never>((_, reject) => {
    const stop = () => reject(end.reason as Error)
    if (end.aborted) stop()
    else end.addEventListener('abort', stop, { once: true })
  })
  return Promise.race([taken, stopped])
}

/** One device of a kind. Another one takes the place of a chosen one that is gone. */
export async function captureDevice(
  constraintsOf: (deviceId: string) => MediaStreamConstraints,
  deviceId: string,
  signal: AbortSignal,
) {
  const capture = async (id: string) => (await captureUserMedia(constraintsOf(id), { signal })).getTracks()[0]!
  try {
    return await capture(deviceId)
  } catch (error) {
    const isGone = ['NotFoundError', 'OverconstrainedError'].includes((error as Error).name)
    if (!deviceId || !isGone) throw error
    return capture('')
  }
}
