export interface MotionTransition {
  /** In seconds. */
  duration?: number
  ease?: string | readonly [number, number, number, number]
  /** Accepted, and without effect: everything begins at once. */
  delay?: number
  staggerChildren?: number
  delayChildren?: number
}

/** What an element looks like at one end of a movement. */
export interface MotionDefinition {
  /** In pixels, or a text with its unit. */
  x?: number | string
  y?: number | string
  scale?: number
  scaleX?: number
  scaleY?: number
  /** In degrees, or a text with its unit. */
  rotate?: number | string
  opacity?: number
  transition?: MotionTransition
  [property: string]: unknown
}

export type MotionVariants = Record<string, MotionDefinition>

const withUnit = (value: number | string, unit: string) => (typeof value === 'number' ? `${value}${unit}` : value)

/** All that moves, turns or scales an element goes into its one transform. */
export function motionKeyframe(definition: MotionDefinition): Keyframe {
  const { x, y, scale, scaleX, scaleY, rotate, transition: _, ...rest } = definition
  const keyframe = Object.fromEntries(Object.entries(rest).filter(([, value]) => value !== undefined && value !== null))
  if ([x, y, scale, scaleX, scaleY, rotate].some(value => value !== undefined)) {
    const size = `${scaleX ?? scale ?? 1}, ${scaleY ?? scale ?? 1}`
    keyframe.transform = `translate3d(${withUnit(x ?? 0, 'px')}, ${withUnit(y ?? 0, 'px')}, 0) rotate(${withUnit(rotate ?? 0, 'deg')}) scale(${size})`
  }
  return keyframe as Keyframe
}

export function motionTiming(target: MotionDefinition, transition?: MotionTransition, start?: MotionDefinition) {
  const { duration, ease } = target.transition ?? transition ?? start?.transition ?? {}
  return {
    duration: Number.isFinite(duration) ? Math.min(Math.max(duration! * 1000, 0), 240) : 180,
    easing: typeof ease === 'string' ? ease : ease ? `cubic-bezier(${ease.join(',')})` : 'ease-out',
    delay: 0,
    fill: 'none' as FillMode,
  }
}

/** One movement of the browser's own: no script runs while it lasts. None at all for a person who wants no motion. */
export function runMotion(
  element: HTMLElement,
  start: MotionDefinition,
  target: MotionDefinition,
  transition?: MotionTransition,
  fill: FillMode = 'none',
) {
  if (!element.animate || matchMedia('(prefers-reduced-motion: reduce)').matches) return
  const keyframes = [motionKeyframe(start), motionKeyframe(target)]
  if (keyframes.every(keyframe => !Object.keys(keyframe).length)) return
  return element.animate(keyframes, { ...motionTiming(target, transition, start), fill })
}
