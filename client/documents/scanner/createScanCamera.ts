import { createListeners } from '#client/core/createListeners.ts'
import type { Scanner } from '#client/documents/scanner/createScanner.ts'
import { drawReduced, MOST_PIXELS, readPixels } from '#client/documents/scanner/loadImageCanvas.ts'
import { type LiveCorners, trackLiveCorners } from '#client/documents/scanner/trackLiveCorners.ts'

/** What some cameras can do, and TypeScript does not know yet. */
interface Abilities extends MediaTrackCapabilities {
  torch?: boolean
  zoom?: { min: number; max: number; step?: number }
  focusMode?: string[]
}

interface CameraState {
  isStarting: boolean
  /** There as long as the camera is on. */
  stream: MediaStream | null
  abilities: Abilities
  devices: readonly MediaDeviceInfo[]
  deviceId: string
  torch: boolean
  zoom: number
  /** Takes a page by itself once it is held still. */
  isAutomatic: boolean
  live: LiveCorners | null
}

const off = { isStarting: false, stream: null, live: null, torch: false }
const FIRST_LOOK_MS = 500
const NEXT_LOOK_MS = 650
const LIVE_PIXELS = 640

/** The camera of a scan. While it is on, it shows where it sees a page. */
export function createScanCamera(
  scanner: Pick<Scanner, 'subscribe' | 'getSnapshot' | 'show' | 'canAdd' | 'capture' | 'worker'>,
) {
  const listeners = createListeners()
  let state: CameraState = {
    ...off,
    abilities: {},
    devices: [],
    deviceId: '',
    zoom: 1,
    isAutomatic: false,
  }
  let starts = 0
  let video: HTMLVideoElement | null = null
  let timer: ReturnType<typeof setTimeout> | undefined
  let looks = 0

  function change(next: Partial<CameraState>) {
    state = { ...state, ...next }
    listeners.tell()
  }
  const trackOf = (stream = state.stream) => stream?.getVideoTracks()[0]
  const end = (stream: MediaStream | null) => {
    for (const track of stream?.getTracks() ?? []) track.stop()
  }

  function stop() {
    starts++
    looks++
    clearTimeout(timer)
    end(state.stream)
    change(off)
  }

  // Nobody looks at what it sees while pages are read, saved or attached, and none could be added.
  scanner.subscribe(() => {
    if (scanner.getSnapshot().busy && (state.stream || state.isStarting)) stop()
  })

  async function start(deviceId = '') {
    stop()
    const number = starts
    scanner.show({ error: null })
    change({ isStarting: true })
    try {
      // Over plain HTTP browsers have none.
      const media = navigator.mediaDevices as MediaDevices | undefined
      if (!media) throw new Error('CAMERA_UNAVAILABLE')
      const which = deviceId ? { deviceId: { exact: deviceId } } : { facingMode: { ideal: 'environment' } }
      const stream = await media.getUserMedia({
        audio: false,
        video: { ...which, width: { ideal: 2560 }, height: { ideal: 1920 } },
      })
      if (number !== starts) return end(stream)
      const track = trackOf(stream)!
      const abilities = track.getCapabilities?.() as Abilities | undefined
      const { zoom = 1, deviceId: own } = track.getSettings() as MediaTrackSettings & { zoom?: number }
      change({ stream, abilities: abilities ?? {}, zoom, isStarting: false })
      watch()
      const devices = await media.enumerateDevices().catch(() => [])
      if (number !== starts) return
      change({ devices: devices.filter(({ kind }) => kind === 'videoinput'), deviceId: own ?? deviceId })
      if (abilities?.focusMode?.includes('continuous'))
        await constrain(track, { focusMode: 'continuous' }).catch(() => {}) // then it is as sharp as it is
    } catch {
      if (number !== starts) return
      change(off)
      scanner.show({
        error: t =>
          t('Camera unavailable or permission denied. Allow camera access, upload photos, or use “Device camera”.'),
      })
    }
  }
  const constrain = (track: MediaStreamTrack, wish: object) =>
    track.applyConstraints({ advanced: [wish as MediaTrackConstraintSet] })

  const frameOf = (maxEdge: number) =>
    video?.videoWidth ? drawReduced(video, video.videoWidth, video.videoHeight, maxEdge) : undefined

  /** Answers whether there was anything to take. */
  function captureCameraPage() {
    const frame = scanner.canAdd() && frameOf(MOST_PIXELS)
    if (!frame) return false
    stop()
    void scanner.capture(frame)
    return true
  }

  /** Looks for a page again and again, from now on. */
  function watch() {
    const number = ++looks
    clearTimeout(timer)
    change({ live: null })
    async function look() {
      const frame = document.hidden ? undefined : frameOf(LIVE_PIXELS)
      if (frame) {
        const seen = await scanner.worker.run('detect', readPixels(frame)).catch(() => null)
        if (number !== looks) return
        change({ live: trackLiveCorners(state.live, seen) })
        if (state.isAutomatic && state.live?.ready && captureCameraPage()) return
      }
      timer = setTimeout(() => void look(), NEXT_LOOK_MS)
    }
    timer = setTimeout(() => void look(), FIRST_LOOK_MS)
  }

  return {
    subscribe: listeners.subscribe,
    getSnapshot: () => state,
    start,
    stop,
    captureCameraPage,
    /** For the `ref` of the element that shows what the camera sees. */
    showIn: (element: HTMLVideoElement | null) => {
      video = element
      if (!element) return
      element.srcObject = state.stream
      element.play().catch(() => {}) // the first picture is there all the same
    },
    setAutomatic: (isAutomatic: boolean) => {
      change({ isAutomatic })
      if (state.stream) watch()
    },
    async applyCameraSetting(name: 'torch' | 'zoom', value: boolean | number) {
      try {
        await constrain(trackOf()!, { [name]: value })
        change({ [name]: value })
      } catch {
        scanner.show({ error: t => t('This camera cannot apply that setting.') })
      }
    },
  }
}
export type ScanCamera = ReturnType<typeof createScanCamera>
