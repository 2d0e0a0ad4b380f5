import { startClock } from '#client/core/media/startClock.ts'
import type { RecordingChoices } from '#common/clips/records.ts'

interface Size {
  width: number
  height: number
}
type Corner = RecordingChoices['bubble_position']

/** Where the camera's picture lies on that of the screen. */
export function cameraBubbleRect({ width, height }: Size, corner: Corner) {
  const across = Math.max(220, Math.floor(width * 0.22))
  const down = Math.floor(across * 0.6)
  const margin = Math.max(18, Math.floor(width * 0.018))
  return {
    x: corner.endsWith('left') ? margin : width - across - margin,
    y: corner.startsWith('top') ? margin : height - down - margin,
    width: across,
    height: down,
  }
}

const MOST_PATIENCE_MS = 1_500

/** Plays a stream where nobody sees it, to draw from. */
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

/** The soft shadow below the camera's picture. It is drawn once, since blurring takes long. */
function drawPlate({ width, height }: Size) {
  const plate = document.createElement('canvas')
  Object.assign(plate, { width: width + 2 * PLATE_ROOM, height: height + 2 * PLATE_ROOM })
  const paint = plate.getContext('2d')!
  paint.shadowColor = 'rgba(0, 0, 0, 0.35)'
  paint.shadowBlur = 30
  paint.fillStyle = 'rgba(8, 10, 16, 0.28)'
  paint.beginPath()
  paint.roundRect(PLATE_ROOM - 6, PLATE_ROOM - 6, width + 12, height + 12, 26)
  paint.fill()
  return plate
}
const PLATE_ROOM = 48

/** Draws the camera's picture into a corner of the screen's. It goes on while the person looks at what they record. */
export async function composeCameraBubble(
  screen: MediaStreamTrack,
  camera: MediaStreamTrack,
  { corner, mostFrames }: { corner: Corner; mostFrames: number },
) {
  const { width = 1920, height = 1080, frameRate = mostFrames } = screen.getSettings()
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width, height })
  const paint = canvas.getContext('2d', { alpha: false })
  if (!paint) throw new Error('Canvas not available')
  const [below, above] = await Promise.all([playHidden(screen), playHidden(camera)])
  const bubble = cameraBubbleRect({ width, height }, corner)
  const plate = drawPlate(bubble)

  function draw() {
    paint!.drawImage(below, 0, 0, width, height)
    paint!.drawImage(plate, bubble.x - PLATE_ROOM, bubble.y - PLATE_ROOM)
    paint!.save()
    paint!.beginPath()
    paint!.roundRect(bubble.x, bubble.y, bubble.width, bubble.height, 22)
    paint!.clip()
    const scale = Math.max(bubble.width / (above.videoWidth || 1), bubble.height / (above.videoHeight || 1))
    const [across, down] = [above.videoWidth * scale, above.videoHeight * scale]
    paint!.drawImage(above, bubble.x + (bubble.width - across) / 2, bubble.y + (bubble.height - down) / 2, across, down)
    paint!.restore()
    paint!.strokeStyle = 'rgba(255, 255, 255, 0.8)'
    paint!.lineWidth = 2.5
    paint!.stroke()
  }
  const frames = Math.min(frameRate, mostFrames)
  draw()
  const stopClock = startClock(frames, draw)
  const track = canvas.captureStream(frames).getVideoTracks()[0]!
  return {
    track,
    close() {
      stopClock()
      track.stop()
      for (const video of [below, above]) video.srcObject = null
    },
  }
}
