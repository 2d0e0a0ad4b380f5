import type { BubbleWork } from '#client/clips/recorder/bubble.worker.ts'
import { createBubble } from '#client/clips/recorder/drawBubble.ts'
import { startClock } from '#client/core/media/startClock.ts'
import type { RecordingChoices } from '#common/clips/records.ts'

type Look = Pick<BubbleWork, 'size' | 'corner' | 'frameRate'>
interface Composed {
  track: MediaStreamTrack
  close: () => void
}

/** Draws the camera's picture into a corner of the screen's. It goes on while the person looks at what they record. */
export function composeCameraBubble(
  screen: MediaStreamVideoTrack,
  camera: MediaStreamVideoTrack,
  { corner, mostFrames }: { corner: RecordingChoices['bubble_position']; mostFrames: number },
): Composed | Promise<Composed> {
  const { width = 1920, height = 1080, frameRate = mostFrames } = screen.getSettings()
  const look = { size: { width, height }, corner, frameRate: Math.min(frameRate, mostFrames) || mostFrames }
  return composeInWorker(screen, camera, look) ?? composeHere(screen, camera, look)
}

/** Where browsers can, the page has nothing to do with it, and answers as fast as ever. */
function composeInWorker(
  screen: MediaStreamVideoTrack,
  camera: MediaStreamVideoTrack,
  look: Look,
): Composed | undefined {
  const { MediaStreamTrackProcessor: Processor, MediaStreamTrackGenerator: Generator } = globalThis // not in every browser
  if (!Processor || !Generator) return
  const track = new Generator({ kind: 'video' })
  const work: BubbleWork = {
    ...look,
    screen: new Processor({ track: screen }).readable,
    camera: new Processor({ track: camera }).readable,
    made: track.writable,
  }
  const worker = new Worker(new URL('./bubble.worker.ts', import.meta.url), { type: 'module' })
  worker.postMessage(work, [work.screen, work.camera, work.made])
  return {
    track,
    close() {
      worker.terminate()
      track.stop()
    },
  }
}

const MOST_PATIENCE_MS = 1_500

/** Plays a track where nobody sees it, to draw from. */
async function playHidden(track: MediaStreamTrack) {
  const video = document.createElement('video')
  Object.assign(video, { muted: true, playsInline: true, srcObject: new MediaStream([track]) })
  void video.play().catch(() => {})
  if (video.readyState >= 2 && video.videoWidth) return video
  await new Promise<void>((resolve, reject) => {
    for (const event of ['loadedmetadata', 'loadeddata', 'canplay'])
      video.addEventListener(event, () => resolve(), { once: true })
    video.addEventListener('error', () => reject(new Error('Video stream could not be prepared')), { once: true })
    setTimeout(resolve, MOST_PATIENCE_MS)
  })
  return video
}

async function composeHere(screen: MediaStreamTrack, camera: MediaStreamTrack, look: Look): Promise<Composed> {
  const { size, corner, frameRate } = look
  const createCanvas = (of: typeof size) => Object.assign(document.createElement('canvas'), of)
  const canvas = createCanvas(size)
  const paint = canvas.getContext('2d', { alpha: false })
  if (!paint) throw new Error('Canvas not available')
  const videos = await Promise.all([playHidden(screen), playHidden(camera)])
  const [below, above] = videos.map(video => () => ({
    picture: video,
    width: video.videoWidth,
    height: video.videoHeight,
  }))
  const bubble = createBubble(paint, size, corner, createCanvas)
  const draw = () => bubble(below!(), above!())
  draw()
  const stopClock = startClock(frameRate, draw)
  const track = canvas.captureStream(frameRate).getVideoTracks()[0]!
  return {
    track,
    close() {
      stopClock()
      track.stop()
      for (const video of videos) video.srcObject = null
    },
  }
}
