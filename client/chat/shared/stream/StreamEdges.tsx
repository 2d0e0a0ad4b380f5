import { useEffect, useRef } from 'react'
import { followSight } from '#client/ui/viewport/followSight.ts'

/** For what came before, where nobody has counted it. All that is known stands in one `chat-known` below it. */
export const UNCOUNTED_ROOM = 6000

interface EdgeProps {
  onNear: () => unknown
  /** About so much room is kept for what is not known yet. */
  room?: number
}

/** Where what is known ends: when that comes near the window, more is read. */
export function Edge({ onNear, room }: EdgeProps) {
  const edge = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const root = edge.current!.closest('.chat-stream')
    const read = (entry: IntersectionObserverEntry) => entry.isIntersecting && void onNear()
    return followSight(edge.current!, read, { root, rootMargin: '3000px 0px' })
  }, [onNear])
  return <div ref={edge} className={room ? 'chat-room' : 'h-px'} data-height={room} />
}

/** Whoever is further from it than a screen may want to go there. */
export function End({ onChange }: { onChange: (isNear: boolean) => void }) {
  const end = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const root = end.current!.closest('.chat-stream')
    return followSight(end.current!, entry => onChange(entry.isIntersecting), { root, rootMargin: '100% 0px' })
  }, [onChange])
  return <div ref={end} className="-mt-lg" />
}
