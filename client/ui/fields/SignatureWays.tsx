/*
 * Offers three ways to sign in a popover and hands the result to `onSave` as one `Signature`.
 * `Ways` shows the choice first and then replaces it with `Drawing` or `Typing`, while an upload
 * opens the file dialog straight from the choice. Drawings and uploads both end as an image in
 * `imageDataUrl`, typed names as text in `typedName`. Nothing in here closes the popover after a
 * save: that is left to the `onSave` of the caller.
 */
import { type PointerEvent, type ReactNode, useRef, useState } from 'react'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { useText } from '#client/ui/fields/copy.ts'
import { readSignaturePicture, SIGNATURE_HEIGHT, SIGNATURE_WIDTH } from '#client/ui/fields/readSignaturePicture.ts'
import { RiridaPen } from '#client/ui/icons/RiridaPen.ts'
import { RiridaType } from '#client/ui/icons/RiridaType.ts'
import { RiridaUpload } from '#client/ui/icons/RiridaUpload.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import type { Signature } from '#common/fields/fieldValues.ts'

export interface SignatureWaysProps {
  label: string
  typedName?: string
  onSave: (signature: Signature) => void
  /**
   * The caller holds the open state. Together with `onOpenChange` it reaches `Popover` through the
   * rest props.
   */
  open: boolean
  onOpenChange: (isOpen: boolean) => void
  /** The button that opens them. */
  children: ReactNode
}

/** Drawing, typing a name, or a picture. */
export default function SignatureWays({ label, typedName, onSave, children, ...layer }: SignatureWaysProps) {
  return (
    <Popover {...layer}>
      <PopoverTrigger>{children}</PopoverTrigger>
      <PopoverContent aria-label={label} className="signature-ways">
        <Ways typedName={typedName} onSave={onSave} />
      </PopoverContent>
    </Popover>
  )
}

interface WayProps {
  onSave: (signature: Signature) => void
  onCancel: () => void
}

function Ways({ typedName = '', onSave }: { typedName?: string; onSave: WayProps['onSave'] }) {
  const t = useText()
  // The file input is hidden, so the upload button clicks it through this ref.
  const file = useRef<HTMLInputElement>(null)
  // Undefined stands for the choice itself, to which `back` returns.
  const [way, setWay] = useState<'draw' | 'type'>()
  const back = () => setWay(undefined)
  // These returns come after the hooks above, which have to run on every render. Going back
  // unmounts the way, so a half-made drawing is lost and typing starts again from `typedName`.
  if (way === 'draw') return <Drawing onSave={onSave} onCancel={back} />
  if (way === 'type') return <Typing typedName={typedName} onSave={onSave} onCancel={back} />

  // `onSave` is called only once the picture has been read. If reading fails, the await throws
  // first, so the old signature stays.
  const take = (picture: File) =>
    attempt(async () => onSave({ type: 'image', imageDataUrl: await readSignaturePicture(picture) }), {
      failed: t('This picture could not be read'),
    })
  return (
    <>
      <p>{t('How do you want to sign?')}</p>
      <div className="signature-buttons">
        <Button variant="secondary" size="sm" onClick={() => setWay('draw')}>
          <RiridaPen size={14} />
          {t('Write it')}
        </Button>
        <Button variant="secondary" size="sm" onClick={() => setWay('type')}>
          <RiridaType size={14} />
          {t('Type it')}
        </Button>
        <Button variant="secondary" size="sm" onClick={() => file.current?.click()}>
          <RiridaUpload size={14} />
          {t('Upload')}
        </Button>
      </div>
      <input
        ref={file}
        type="file"
        accept="image/*"
        hidden
        aria-label={t('Upload')}
        onChange={({ target }) => {
          // Taken out before the next line, because emptying the input also empties its list of
          // files. An empty list gives undefined, and then nothing is read.
          const [picture] = target.files ?? []
          target.value = '' // so that the same file can be chosen again
          if (picture) void take(picture)
        }}
      />
    </>
  )
}

function Drawing({ onSave, onCancel }: WayProps) {
  const t = useText()
  // The strokes exist only on this canvas, and saving reads them from it.
  const canvas = useRef<HTMLCanvasElement>(null)
  // Says only whether there is a line to save. The render it causes leaves the strokes alone, as
  // the width and height of the canvas stay the same.
  const [isInked, setIsInked] = useState(false)

  /** Leads the pen to where the pointer is, whatever size the sheet is shown in. */
  function follow(event: PointerEvent<HTMLCanvasElement>, move: 'moveTo' | 'lineTo') {
    const pen = event.currentTarget.getContext('2d')
    if (!pen) return
    const { left, top, width, height } = event.currentTarget.getBoundingClientRect()
    // Turns a place on the screen into one on the canvas, whose own size is fixed. On a sheet
    // shown 280 pixels wide, a pointer 70 pixels from its left edge lands at 70 * 560 / 280 = 140.
    const x = ((event.clientX - left) * SIGNATURE_WIDTH) / width
    const y = ((event.clientY - top) * SIGNATURE_HEIGHT) / height
    // Each press starts a new path. Without this, `stroke` would go over all earlier lines again
    // with every move and make their edges heavier.
    if (move === 'moveTo') pen.beginPath()
    pen[move](x, y)
    // A press without a move draws nothing, so it does not enable saving either.
    if (move === 'moveTo') return
    Object.assign(pen, { lineWidth: 3, lineCap: 'round', lineJoin: 'round', strokeStyle: '#111827' })
    pen.stroke()
    setIsInked(true)
  }
  return (
    <>
      <canvas
        ref={canvas}
        width={SIGNATURE_WIDTH}
        height={SIGNATURE_HEIGHT}
        aria-label={t('Signature')}
        className="signature-sheet"
        onPointerDown={event => {
          // Keeps the browser from starting an action of its own, such as selecting text, while
          // somebody draws.
          event.preventDefault()
          // The canvas goes on receiving the moves when the pointer leaves it. The capture also
          // serves as the sign that the pointer is down: `onPointerMove` draws only while it
          // lasts, and the browser ends it when the pointer is released.
          event.currentTarget.setPointerCapture(event.pointerId)
          follow(event, 'moveTo')
        }}
        onPointerMove={event => event.currentTarget.hasPointerCapture(event.pointerId) && follow(event, 'lineTo')}
      />
      <div className="signature-buttons">
        <Button variant="ghost" size="sm" onClick={onCancel}>
          {t('Cancel')}
        </Button>
        <Button
          size="sm"
          disabled={!isInked}
          onClick={() => onSave({ type: 'drawn', imageDataUrl: canvas.current!.toDataURL('image/png') })}
        >
          {t('Save signature')}
        </Button>
      </div>
    </>
  )
}

function Typing({ typedName, onSave, onCancel }: WayProps & { typedName: string }) {
  const t = useText()
  // `typedName` is only the starting value; later changes of it do not replace what is being
  // typed.
  const [name, setName] = useState(typedName)
  return (
    <form
      onSubmit={event => {
        event.preventDefault()
        // React passes events up through its component tree, even out of a popover that is drawn
        // elsewhere in the page. Without this, a form around the signature field would be
        // submitted too.
        event.stopPropagation()
        // Spaces alone are not a name, and those around one are dropped: "  Sara " is saved as
        // "Sara".
        if (name.trim()) onSave({ type: 'typed', typedName: name.trim() })
      }}
    >
      <Input
        // oxlint-disable-next-line jsx-a11y/no-autofocus -- the person has just chosen to type
        autoFocus
        dir="auto"
        maxLength={200}
        aria-label={t('Type your name as signature')}
        placeholder={t('Type your name as signature')}
        value={name}
        onChange={event => setName(event.target.value)}
        className="signature-name"
      />
      <div className="signature-buttons">
        <Button type="button" variant="ghost" size="sm" onClick={onCancel}>
          {t('Cancel')}
        </Button>
        <Button size="sm" disabled={!name.trim()}>
          {t('Save signature')}
        </Button>
      </div>
    </form>
  )
}
