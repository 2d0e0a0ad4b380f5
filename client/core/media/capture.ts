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
  // One that never answers keeps no other waiting.
  const done = Promise.race([taken, failWith(late)]).catch(() => {})
  for (const kind of kinds) busy.set(kind, done)
  return Promise.race([taken, failWith(end)])
}

const failWith = (signal: AbortSignal) =>
  new Promise<never>((_, reject) => {
    const fail = () => reject(signal.reason as Error)
    if (signal.aborted) fail()
    else signal.addEventListener('abort', fail, { once: true })
  })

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
