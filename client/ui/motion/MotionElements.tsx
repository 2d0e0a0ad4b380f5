import {
  type ComponentProps,
  createContext,
  createElement,
  type PointerEvent,
  type Ref,
  use,
  useEffect,
  useImperativeHandle,
  useMemo,
  useRef,
} from 'react'
import {
  type MotionDefinition,
  type MotionTransition,
  type MotionVariants,
  runMotion,
} from '#client/ui/motion/runMotion.ts'

/** The name of a variant, or a definition. True means nothing; false as `initial` means no entry. */
type MotionState = string | MotionDefinition | boolean

interface MotionProps {
  initial?: MotionState
  animate?: MotionState
  variants?: MotionVariants
  transition?: MotionTransition
  whileHover?: MotionDefinition
  whileTap?: MotionDefinition
  /** Accepted, and without effect: things go at once, and lists do not slide. */
  exit?: unknown
  layout?: unknown
  layoutId?: unknown
}

/** Children without states of their own go along with their parent's. */
const MotionDefaultsContext = createContext<Pick<MotionProps, 'initial' | 'animate'>>({})

const define = (state: MotionState | undefined, variants: MotionVariants = {}): MotionDefinition =>
  typeof state === 'string' ? (variants[state] ?? {}) : typeof state === 'object' ? state : {}

/** An element that can arrive, answer the pointer and give way to a press. When it rests, it has its own style. */
export function createMotionElement<Tag extends 'button' | 'div' | 'section'>(tag: Tag) {
  function MotionElement(props: ComponentProps<Tag> & MotionProps) {
    const parent = use(MotionDefaultsContext)
    const {
      initial = parent.initial,
      animate = parent.animate,
      variants,
      transition,
      whileHover,
      whileTap,
      ref,
      exit: _exit,
      layout: _layout,
      layoutId: _layoutId,
      ...rest
    } = props as ComponentProps<'div'> & MotionProps
    const element = useRef<HTMLDivElement>(null)
    useImperativeHandle(ref as Ref<HTMLDivElement>, () => element.current!)

    const start = define(initial, variants)
    const target = define(animate, variants)
    const entry = initial && animate ? JSON.stringify([start, target, transition]) : ''
    useEffect(() => {
      if (!entry) return
      const [from, to, timing] = JSON.parse(entry) as [MotionDefinition, MotionDefinition, MotionTransition | null]
      const motion = runMotion(element.current!, from, to, timing ?? undefined)
      return () => motion?.cancel()
    }, [entry])

    const pointer = useRef<{ isOver: boolean; isDown: boolean; motion?: Animation }>({ isOver: false, isDown: false })
    useEffect(() => () => pointer.current.motion?.cancel(), [])

    /** Goes from how it looks now to how it looks after the change. */
    const answer = (change: { isOver?: boolean; isDown?: boolean }) => {
      const look = () => (pointer.current.isDown && whileTap) || (pointer.current.isOver && whileHover) || target
      const before = look()
      Object.assign(pointer.current, change)
      const after = look()
      if (after === before) return
      const isAtRest = after === target
      pointer.current.motion?.cancel()
      pointer.current.motion = runMotion(element.current!, before, after, transition, isAtRest ? 'none' : 'forwards')
    }
    const { onPointerEnter, onPointerLeave, onPointerDown, onPointerUp, onPointerCancel } = rest
    const answers = (whileHover || whileTap) && {
      onPointerEnter(event: PointerEvent<HTMLDivElement>) {
        onPointerEnter?.(event)
        if (event.pointerType !== 'touch') answer({ isOver: true })
      },
      onPointerLeave(event: PointerEvent<HTMLDivElement>) {
        onPointerLeave?.(event)
        answer({ isOver: false, isDown: false })
      },
      onPointerDown(event: PointerEvent<HTMLDivElement>) {
        onPointerDown?.(event)
        answer({ isDown: true })
      },
      onPointerUp(event: PointerEvent<HTMLDivElement>) {
        onPointerUp?.(event)
        answer({ isDown: false })
      },
      onPointerCancel(event: PointerEvent<HTMLDivElement>) {
        onPointerCancel?.(event)
        answer({ isDown: false })
      },
    }

    const defaults = useMemo(() => ({ initial, animate }), [initial, animate])
    const content = createElement(tag, { ...rest, ...answers, ref: element })
    return <MotionDefaultsContext value={defaults}>{content}</MotionDefaultsContext>
  }
  MotionElement.displayName = `LightMotion.${tag}`
  return MotionElement
}

export const MotionElements = {
  button: createMotionElement('button'),
  div: createMotionElement('div'),
  section: createMotionElement('section'),
}
