interface Box {
  left: number
  top: number
  width: number
  height: number
}

interface Given {
  /** Where the message stands. */
  source: Box
  viewport: Box
  /** What a notch or the edge of the screen needs. */
  safe: { top: number; bottom: number; left: number; right: number }
  /** One's own messages stand at the other side. */
  isAtRight: boolean
  /** How high all actions are together. */
  actionHeight: number
}

const clamp = (value: number, least: number, most: number) => Math.max(least, Math.min(value, most))

/**
 * Where the menu of a message stands on a phone: the message itself as far up or down as it must be, what to react with
 * above it, and what else can be done below. In a low window the actions shrink first, and scroll.
 */
export function layoutMobileMessageMenu({ source, viewport, safe, isAtRight, actionHeight }: Given) {
  const left = viewport.left + safe.left
  const top = viewport.top + safe.top
  const width = Math.max(1, viewport.width - safe.left - safe.right)
  const height = Math.max(1, viewport.height - safe.top - safe.bottom)

  const gap = Math.min(8, height / 20)
  const reactionsHeight = Math.min(46, height / 4)
  const room = height - reactionsHeight - 2 * gap
  const actionsHeight = Math.min(actionHeight, room - Math.min(64, height / 5, source.height))
  const previewWidth = Math.min(source.width, width, 320)
  const scale = previewWidth / Math.max(1, source.width)
  const previewHeight = Math.min(source.height * scale, 160, room - actionsHeight)

  const whole = reactionsHeight + gap + previewHeight + gap + actionsHeight
  const start = clamp(source.top - reactionsHeight - gap, top, Math.max(top, top + height - whole))
  const place = (boxTop: number, wanted: number, boxHeight: number): Box => {
    const boxWidth = Math.min(wanted, width)
    const wantedLeft = isAtRight ? source.left + source.width - boxWidth : source.left
    return { left: clamp(wantedLeft, left, left + width - boxWidth), top: boxTop, width: boxWidth, height: boxHeight }
  }
  const previewTop = start + reactionsHeight + gap
  return {
    reactions: place(start, 344, reactionsHeight),
    preview: place(previewTop, previewWidth, previewHeight),
    actions: place(previewTop + previewHeight + gap, 224, actionsHeight),
    scale,
    /** The end of a long message is left out. */
    cropped: source.height * scale > previewHeight + 1,
  }
}
