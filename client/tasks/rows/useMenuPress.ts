import { type MouseEvent, type PointerEvent, type SyntheticEvent, useRef } from 'react'
import { useLongPress } from '#client/chat/shared/message/messageMenu/useLongPress.ts'

/** For a task that opens: its menu comes when a finger stays on it, or with the other button of a mouse. */
export function useMenuPress(openMenu: (x: number, y: number) => void) {
  const press = useRef({ x: 0, y: 0, isLong: false })
  const longPress = useLongPress(() => {
    press.current.isLong = true
    openMenu(press.current.x, press.current.y)
  })
  return {
    ...longPress,
    onPointerDown(event: PointerEvent) {
      press.current = { x: event.clientX, y: event.clientY, isLong: false }
      longPress.onPointerDown(event)
    },
    // The finger that has opened the menu neither closes it when it goes, nor opens the task as well.
    onTouchEnd: (event: SyntheticEvent) => press.current.isLong && event.preventDefault(),
    onClickCapture(event: SyntheticEvent) {
      if (!press.current.isLong) return
      press.current.isLong = false
      event.preventDefault()
      event.stopPropagation()
    },
    onContextMenu(event: MouseEvent) {
      if (event.target instanceof HTMLInputElement) return // which has a menu of its own
      event.preventDefault()
      if ((event.nativeEvent as globalThis.PointerEvent).pointerType !== 'touch') openMenu(event.clientX, event.clientY)
    },
  }
}
