type MediaUse = { audio: boolean; video: boolean }

/**
 * Has the phone allow the camera or the microphone before the page asks for it: a web view alone would only fail. Answers
 * how to take that back.
 */
export function guardGetUserMedia(
  devices: Partial<Pick<MediaDevices, 'getUserMedia'>> | undefined,
  askPermission: (use: MediaUse) => Promise<{ granted: boolean }>,
) {
  const original = devices?.getUserMedia
  if (!original) return () => {}
  const running = new Map<string, Promise<{ granted: boolean }>>()

  /** Two that ask for the same at once cause one question. */
  function ask(use: MediaUse) {
    const key = JSON.stringify(use)
    const asking = running.get(key) ?? askPermission(use).finally(() => running.delete(key))
    running.set(key, asking)
    return asking
  }

  async function guarded(constraints?: MediaStreamConstraints) {
    const { granted } = await ask({ audio: !!constraints?.audio, video: !!constraints?.video })
    if (granted) return original!.call(devices as MediaDevices, constraints)
    throw new DOMException('Allow Ririda access in your device settings, then try again.', 'NotAllowedError')
  }
  devices.getUserMedia = guarded
  return () => {
    if (devices.getUserMedia === guarded) devices.getUserMedia = original
  }
}
