import { type MouseEvent, type PointerEvent, useEffect, useRef } from 'react'

const PRESS_MS = 420
/** A finger that moves further wants to scroll. */
const MOST_MOVED = 10

/** For what opens when a finger stays on something. A mouse has its right button for that. */
export function useLongPress(onPress: () => void) {
  const pressed = useRef<{ timer?: ReturnType<typeof setTimeout>; x: number; y: number }>({ x: 0, y: 0 })
  const end = () => clearTimeout(pressed.current.timer)
  useEffect(() => end, [])
  return {
    onPointerDown({ pointerType, isPrimary, clientX: x, clientY: y }: PointerEvent) {
      end()
      if (pointerType === 'touch' && isPrimary) pressed.current = { x, y, timer: setTimeout(onPress, PRESS_MS) }
    },
    onPointerMove({ clientX, clientY }: PointerEvent) {
      const { x, y } = pressed.current
      if (Math.hypot(clientX - x, clientY - y) > MOST_MOVED) end()
    },
    onPointerUp: end,
    onPointerCancel: end,
    onContextMenu(event: MouseEvent) {
      if ((event.nativeEvent as Partial<globalThis.PointerEvent>).pointerType === 'touch') event.preventDefault()
    },
  }
}
