import {
  type CSSProperties,
  type KeyboardEvent,
  type PointerEvent,
  type RefObject,
  useEffect,
  useEffectEvent,
  useId,
  useRef,
  useState,
} from 'react'
import { isValidPageQuad, type PageQuad, type PicturePoint } from '#client/documents/scanner/pageQuad.ts'

interface CornerEditorProps {
  /** Where the photograph is. */
  image: string
  corners: PageQuad
  onChange: (corners: PageQuad) => void
  /** Before the first change of a move. */
  onEditStart: () => void
  labels: { image: string; instructions: string; corners: readonly string[] }
  disabled?: boolean
}

interface Drag {
  pointerId: number
  x: number
  y: number
  corners: PageQuad
}

const LOUPE_PIXELS = 224
const ENLARGED = 3
const arrows: Record<string, [number, number] | undefined> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}
const within = (share: number) => Math.min(1, Math.max(0, share))

/** The line along which a page is cut out, and all that is not on the page. */
export const cropPath = (corners: PageQuad) => `M${corners.map(({ x, y }) => `${x * 100} ${y * 100}`).join('L')}Z`

/** A photograph, on which people move the corners of the page: with a finger, or with the arrow keys. */
export function CornerEditor(props: CornerEditorProps) {
  const { image, corners, onChange, onEditStart, labels, disabled } = props
  const id = useId()
  const surface = useRef<HTMLDivElement>(null)
  const photograph = useRef<HTMLImageElement>(null)
  const drag = useRef<Drag>(null)
  const [active, setActive] = useState<number>()
  const [ratio, setRatio] = useState(0)

  function move(at: number, start: PageQuad, across: number, down: number) {
    const { width, height } = surface.current!.getBoundingClientRect()
    const { x, y } = start[at]!
    const next = start.with(at, { x: within(x + across / width), y: within(y + down / height) }) as PageQuad
    return isValidPageQuad(next) ? next : undefined
  }
  function endDrag(isTakenBack = false) {
    const ended = drag.current
    drag.current = null
    if (ended && isTakenBack) onChange(ended.corners)
  }
  function press(event: PointerEvent<HTMLButtonElement>, at: number) {
    if (disabled || drag.current || event.button) return
    event.preventDefault()
    event.currentTarget.focus({ preventScroll: true })
    event.currentTarget.setPointerCapture(event.pointerId)
    onEditStart()
    drag.current = { pointerId: event.pointerId, x: event.clientX, y: event.clientY, corners }
    setActive(at)
  }
  function pull(event: PointerEvent, at: number) {
    const { current } = drag
    if (current?.pointerId !== event.pointerId) return
    const next = move(at, current.corners, event.clientX - current.x, event.clientY - current.y)
    if (next) onChange(next)
  }
  function pressKey(event: KeyboardEvent, at: number) {
    const [across, down] = arrows[event.key] ?? []
    if (disabled || across === undefined || down === undefined) return
    event.preventDefault()
    event.stopPropagation()
    const far = event.shiftKey ? 10 : 1
    const next = move(at, corners, across * far, down * far)
    if (!next) return
    onEditStart()
    onChange(next)
    setActive(at)
  }
  const listen = useEffectEvent((event: globalThis.KeyboardEvent) => {
    if (event.key !== 'Escape' || !drag.current) return
    event.preventDefault()
    event.stopPropagation()
    endDrag(true)
  })
  useEffect(() => {
    // The dialog hears keys before anything in it does.
    const listenFirst = (event: globalThis.KeyboardEvent) => listen(event)
    window.addEventListener('keydown', listenFirst, true)
    return () => window.removeEventListener('keydown', listenFirst, true)
  }, [])

  const corner = active === undefined ? undefined : corners[active]
  return (
    <div ref={surface} className="scan-photo" style={{ '--ratio': ratio || undefined } as CSSProperties}>
      <img
        ref={photograph}
        src={image}
        alt={labels.image}
        draggable={false}
        onLoad={({ currentTarget }) => setRatio(currentTarget.naturalWidth / currentTarget.naturalHeight)}
      />
      <svg viewBox="0 0 100 100" preserveAspectRatio="none" aria-hidden className="scan-crop">
        <path className="scan-crop-shade" fillRule="evenodd" d={`M0 0H100V100H0Z${cropPath(corners)}`} />
        <path className="scan-crop-line" d={cropPath(corners)} />
      </svg>
      {corners.map(({ x, y }, at) => (
        <button
          key={labels.corners[at]}
          type="button"
          aria-label={labels.corners[at]}
          aria-describedby={id}
          disabled={disabled}
          data-active={active === at || undefined}
          className="scan-corner"
          style={{ left: `${x * 100}%`, top: `${y * 100}%` }}
          onPointerDown={event => press(event, at)}
          onPointerMove={event => pull(event, at)}
          onPointerUp={() => endDrag()}
          onPointerCancel={() => endDrag(true)}
          onLostPointerCapture={() => endDrag()}
          onKeyDown={event => pressKey(event, at)}
          onFocus={() => setActive(at)}
          onBlur={() => drag.current || setActive(undefined)}
        />
      ))}
      <p id={id} className="sr-only">
        {labels.instructions}
      </p>
      {corner && ratio > 0 && !disabled && (
        <Loupe photograph={photograph} corner={corner} label={`${labels.corners[active!]} · ${ENLARGED}×`} />
      )}
    </div>
  )
}

interface LoupeProps {
  photograph: RefObject<HTMLImageElement | null>
  corner: PicturePoint
  label: string
}

/** What lies under the finger, three times as large. */
function Loupe({ photograph, corner, label }: LoupeProps) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const { x, y } = corner
  useEffect(() => {
    const pen = canvas.current?.getContext('2d')
    if (!pen || !photograph.current) return
    const { naturalWidth, naturalHeight, clientWidth } = photograph.current
    const scale = (ENLARGED * 2 * clientWidth) / naturalWidth
    const middle = LOUPE_PIXELS / 2
    pen.fillStyle = '#111'
    pen.fillRect(0, 0, LOUPE_PIXELS, LOUPE_PIXELS)
    pen.drawImage(
      photograph.current,
      middle - x * naturalWidth * scale,
      middle - y * naturalHeight * scale,
      naturalWidth * scale,
      naturalHeight * scale,
    )
  }, [photograph, x, y])
  return (
    <div aria-hidden className="scan-loupe" data-side={x < 0.5 ? 'right' : 'left'}>
      <canvas ref={canvas} width={LOUPE_PIXELS} height={LOUPE_PIXELS} />
      <span dir="auto">{label}</span>
    </div>
  )
}
