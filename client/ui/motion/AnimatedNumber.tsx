/*
 * Animates a number towards its latest value, one frame at a time. A ref carries the exact number
 * between counts, so a change midway starts from there.
 */
import { useEffect, useRef, useState } from 'react'
import { useNumber } from '#client/core/text/useNumber.ts'

interface AnimatedNumberProps {
  value?: number | string | null
  /** In milliseconds. */
  duration?: number
  /** Writes every number that it shows on its way. */
  formatter?: (value: number) => string
  className?: string
}

/** Counts from what it shows to its new value, quickly at first. */
export function AnimatedNumber({ value, duration = 800, formatter, className }: AnimatedNumberProps) {
  const number = useNumber()
  // Null, a missing value and text that is no number all count as 0.
  const target = Number(value) || 0
  const [shown, setShown] = useState(target)
  const current = useRef(target)

  useEffect(() => {
    const start = current.current
    if (start === target) return
    const isStill = matchMedia('(prefers-reduced-motion: reduce)').matches
    const startedAt = performance.now()
    let frame = requestAnimationFrame(function count(now) {
      // A frame's timestamp can be earlier than startedAt, hence the lower bound of 0. Halfway,
      // the eased share is 1 - 0.5³ = 0.875. Reduced motion jumps to the end in one frame.
      const progress = isStill ? 1 : Math.min(1, Math.max(0, now - startedAt) / duration)
      current.current = progress < 1 ? start + (target - start) * (1 - (1 - progress) ** 3) : target
      setShown(current.current)
      if (progress < 1) frame = requestAnimationFrame(count)
    })
    return () => cancelAnimationFrame(frame)
  }, [target, duration])

  return <span className={className}>{formatter ? formatter(shown) : number(Math.round(shown))}</span>
}
