import type { WidgetAction, WidgetAppearance, WidgetKind } from '#client/core/native/widgetSnapshot.ts'

// Small pictures in the colours of the person's theme. Where one cannot be painted, the card does without it.

type Icon = WidgetAction['icon']

const MASK_PATIENCE_MS = 2200
const ICONS: Icon[] = ['today', 'meetings', 'inbox', 'quick', 'add', 'calendar']

const colorOf = (appearance: WidgetAppearance | null, name: keyof WidgetAppearance) => {
  const color = appearance?.[name]
  return color && /^#[0-9a-f]{6}$/i.test(color) ? color : ''
}
const toneOf = (key: Icon, appearance: WidgetAppearance | null) =>
  (key === 'meetings' && colorOf(appearance, 'info')) || colorOf(appearance, 'accent')

const masks = new Map<Icon, Promise<ImageBitmap>>()

async function loadMask(key: Icon) {
  const answer = await fetch(`/widgets/windows/icons/${key}.png`, { signal: AbortSignal.timeout(MASK_PATIENCE_MS) })
  if (!answer.ok) throw new Error('Missing widget icon')
  return createImageBitmap(await answer.blob())
}

/** Each is fetched once, and again after a failure. */
function maskOf(key: Icon) {
  const known = masks.get(key)
  if (known) return known
  const loading = loadMask(key)
  masks.set(key, loading)
  loading.catch(() => masks.delete(key))
  return loading
}

async function paint(size: number, draw: (canvas: OffscreenCanvasRenderingContext2D) => Promise<void> | void) {
  try {
    const canvas = new OffscreenCanvas(size, size)
    await draw(canvas.getContext('2d')!)
    const bytes = new Uint8Array(await (await canvas.convertToBlob({ type: 'image/png' })).arrayBuffer())
    let text = ''
    for (const byte of bytes) text += String.fromCharCode(byte)
    return `data:image/png;base64,${btoa(text)}`
  } catch {
    return ''
  }
}

/** An icon on a soft square, with a dot. */
export async function badge(key: Icon, appearance: WidgetAppearance | null) {
  const [tone, ink, soft] = [toneOf(key, appearance), colorOf(appearance, 'text'), colorOf(appearance, 'soft')]
  if (!ICONS.includes(key) || !tone || !ink || !soft) return ''
  return paint(72, async canvas => {
    canvas.drawImage(await maskOf(key), 11, 11, 50, 50)
    canvas.globalCompositeOperation = 'source-in' // colours the icon only
    canvas.fillStyle = ink
    canvas.fillRect(0, 0, 72, 72)
    canvas.globalCompositeOperation = 'destination-over'
    canvas.fillStyle = soft
    canvas.beginPath()
    canvas.roundRect(0, 0, 72, 72, 20)
    canvas.fill()
    canvas.globalCompositeOperation = 'source-over'
    canvas.fillStyle = tone
    canvas.beginPath()
    canvas.arc(62, 10, 5, 0, 2 * Math.PI)
    canvas.fill()
  })
}

/** Faint shapes in the corner of a card. */
export async function backdrop(kind: WidgetKind, appearance: WidgetAppearance | null, isRtl: boolean) {
  const tone = toneOf(kind, appearance)
  if (!tone) return ''
  return paint(208, canvas => {
    if (isRtl) {
      canvas.translate(208, 0)
      canvas.scale(-1, 1)
    }
    canvas.globalAlpha = 0.16
    canvas.fillStyle = canvas.strokeStyle = tone
    canvas.lineWidth = 3
    const shape = (draw: () => void, finish: 'fill' | 'stroke') => {
      canvas.beginPath()
      draw()
      canvas[finish]()
    }
    if (kind === 'inbox') {
      canvas.translate(140, 190)
      canvas.rotate(-0.19)
    }
    for (let i = 0; i < (kind === 'quick' ? 4 : 3); i++) {
      if (kind === 'today') shape(() => canvas.roundRect(88 + 13 * i, 139 + 19 * i, 140, 10, 5), 'fill')
      else if (kind === 'meetings') shape(() => canvas.arc(205, 202, 54 + 19 * i, 0, 2 * Math.PI), 'stroke')
      else if (kind === 'inbox') shape(() => canvas.roundRect(0, -72 + 15 * i, 104, 39, 11), 'stroke')
      else shape(() => canvas.roundRect(137 + 29 * (i % 2), 137 + 29 * Math.floor(i / 2), 23, 23, 6), 'fill')
    }
  })
}
