import { createBubble, type Moving, type Size } from '#client/clips/recorder/drawBubble.ts'
import type { RecordingChoices } from '#common/clips/records.ts'

/** What the page hands over: both pictures, and where the one that is made of them goes. */
export interface BubbleWork {
  screen: ReadableStream<VideoFrame>
  camera: ReadableStream<VideoFrame>
  made: WritableStream<VideoFrame>
  size: Size
  corner: RecordingChoices['bubble_position']
  frameRate: number
}

/** Always the latest frame of a stream. Browsers lend few of them at once. */
function follow(frames: ReadableStream<VideoFrame>) {
  let latest: VideoFrame | undefined
  const sink = new WritableStream<VideoFrame>({
    write(frame) {
      latest?.close()
      latest = frame
    },
  })
  frames.pipeTo(sink).catch(() => {}) // it has ended
  return (): Moving | undefined =>
    latest && { picture: latest, width: latest.displayWidth, height: latest.displayHeight }
}

addEventListener('message', ({ data }: MessageEvent<BubbleWork>) => {
  const { size, corner, frameRate } = data
  const [screen, camera] = [follow(data.screen), follow(data.camera)]
  const canvas = new OffscreenCanvas(size.width, size.height)
  const paint = canvas.getContext('2d', { alpha: false })!
  const draw = createBubble(paint, size, corner, ({ width, height }) => new OffscreenCanvas(width, height))
  const writer = data.made.getWriter()
  let isBusy = false
  setInterval(() => {
    if (isBusy || !screen()) return // a slow device makes fewer
    isBusy = true
    draw(screen(), camera())
    writer
      .write(new VideoFrame(canvas, { timestamp: performance.now() * 1000 }))
      .catch(() => {}) // the recording is over
      .finally(() => (isBusy = false))
  }, 1000 / frameRate)
})
