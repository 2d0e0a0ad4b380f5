import type { RecordingChoices } from '#common/clips/records.ts'

export interface Size {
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

type Paint = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D
type Canvas = HTMLCanvasElement | OffscreenCanvas

/** A picture that moves: what to draw of it, and how large that is. */
export interface Moving extends Size {
  picture: CanvasImageSource
}

const PLATE_ROOM = 48

/** Draws the camera's picture into a corner of the screen's, on a soft shadow. That is blurred once, since it takes long. */
export function createBubble(paint: Paint, size: Size, corner: Corner, createCanvas: (size: Size) => Canvas) {
  const { x, y, width, height } = cameraBubbleRect(size, corner)
  const plate = createCanvas({ width: width + 2 * PLATE_ROOM, height: height + 2 * PLATE_ROOM })
  const shade = plate.getContext('2d') as Paint
  shade.shadowColor = 'rgba(0, 0, 0, 0.35)'
  shade.shadowBlur = 30
  shade.fillStyle = 'rgba(8, 10, 16, 0.28)'
  shade.beginPath()
  shade.roundRect(PLATE_ROOM - 6, PLATE_ROOM - 6, width + 12, height + 12, 26)
  shade.fill()

  return function draw(screen: Moving | undefined, camera: Moving | undefined) {
    if (screen?.width) drawWhole(paint, size, screen)
    paint.drawImage(plate, x - PLATE_ROOM, y - PLATE_ROOM)
    paint.save()
    paint.beginPath()
    paint.roundRect(x, y, width, height, 22)
    paint.clip()
    if (camera?.width) {
      const scale = Math.max(width / camera.width, height / camera.height)
      const [across, down] = [camera.width * scale, camera.height * scale]
      paint.drawImage(camera.picture, x + (width - across) / 2, y + (height - down) / 2, across, down)
    }
    paint.restore()
    paint.strokeStyle = 'rgba(255, 255, 255, 0.8)'
    paint.lineWidth = 2.5
    paint.stroke()
  }
}

/** A window that somebody makes larger or smaller meanwhile keeps its shape. */
function drawWhole(paint: Paint, size: Size, { picture, width, height }: Moving) {
  const scale = Math.min(size.width / width, size.height / height)
  const [across, down] = [width * scale, height * scale]
  const [x, y] = [(size.width - across) / 2, (size.height - down) / 2]
  if (x > 1 || y > 1) {
    paint.fillStyle = '#000'
    paint.fillRect(0, 0, size.width, size.height)
  }
  paint.drawImage(picture, x, y, across, down)
}
