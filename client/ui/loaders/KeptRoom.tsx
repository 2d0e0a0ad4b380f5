import { type ReactNode, useEffect, useRef, useState } from 'react'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'

interface KeptRoomProps {
  /** Under this name the device keeps how high it was. */
  name: string
  isWaiting: boolean
  children: ReactNode
}

/** While its content loads, it is as high as it was the last time, so that nothing below it moves. `data-unmeasured` says that nobody knows yet. */
export function KeptRoom({ name, isWaiting, children }: KeptRoomProps) {
  const key = `ririda:room:${name}`
  const room = useRef<HTMLDivElement>(null)
  const [height] = useState(() => Number(deviceStorage.get(key)) || undefined)
  useEffect(() => {
    if (isWaiting) return
    const observer = new ResizeObserver(entries => {
      const { height } = entries.at(-1)!.contentRect
      if (height) deviceStorage.set(key, String(Math.round(height)))
    })
    observer.observe(room.current!)
    return () => observer.disconnect()
  }, [key, isWaiting])
  return (
    <div
      ref={room}
      data-unmeasured={(isWaiting && !height) || undefined}
      className={isWaiting ? 'overflow-hidden' : undefined}
      style={isWaiting ? { height } : undefined}
    >
      {children}
    </div>
  )
}
