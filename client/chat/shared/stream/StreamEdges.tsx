import { useEffect, useRef } from 'react'
import { followSight } from '#client/ui/viewport/followSight.ts'

/** Where what is known ends: when that comes near the window, more is read. */
export function Edge({ onNear }: { onNear: () => unknown }) {
  const edge = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const root = edge.current!.closest('.chat-stream')
    const read = (entry: IntersectionObserverEntry) => entry.isIntersecting && void onNear()
    return followSight(edge.current!, read, { root, rootMargin: '1500px 0px' })
  }, [onNear])
  return <div ref={edge} className="h-px" />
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
