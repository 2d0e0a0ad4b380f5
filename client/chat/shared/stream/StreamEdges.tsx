import { useEffect, useRef } from 'react'

/** Where what is known ends: when that comes near the window, more is read. */
export function Edge({ onNear }: { onNear: () => unknown }) {
  const edge = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const observer = new IntersectionObserver(entries => entries.at(-1)!.isIntersecting && void onNear(), {
      root: edge.current!.closest('.chat-stream'),
      rootMargin: '1500px 0px',
    })
    observer.observe(edge.current!)
    return () => observer.disconnect()
  }, [onNear])
  return <div ref={edge} className="h-px" />
}

/** Whoever is further from it than a screen may want to go there. */
export function End({ onChange }: { onChange: (isNear: boolean) => void }) {
  const end = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const observer = new IntersectionObserver(entries => onChange(entries.at(-1)!.isIntersecting), {
      root: end.current!.closest('.chat-stream'),
      rootMargin: '100% 0px',
    })
    observer.observe(end.current!)
    return () => observer.disconnect()
  }, [onChange])
  return <div ref={end} className="-mt-lg" />
}
