import './ProfilePictureCropDialog.css'
import { type KeyboardEvent, type PointerEvent, useRef, useState } from 'react'
import { useText } from '#client/account/profile/picture/copy.ts'
import { type CropChoice, clampPosition, cropSquare, wholePicture } from '#client/account/shared/profileAvatar.ts'
import { RiridaCrop } from '#client/ui/icons/RiridaCrop.ts'
import { RiridaZoomIn } from '#client/ui/icons/RiridaZoomIn.ts'
import { RiridaZoomOut } from '#client/ui/icons/RiridaZoomOut.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'

interface ProfilePictureCropDialogProps {
  imageUrl: string
  imageWidth: number
  imageHeight: number
  /** The photo is being stored: nobody can change or close anything. */
  busy: boolean
  onCancel: () => void
  onConfirm: (choice: CropChoice) => void
}

const arrows: Record<string, [x: number, y: number]> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}

/** Asks which square of a photo is to be seen. */
export function ProfilePictureCropDialog(props: ProfilePictureCropDialogProps) {
  const { imageUrl, imageWidth, imageHeight, busy, onCancel, onConfirm } = props
  const t = useText()
  const [choice, setChoice] = useState(wholePicture)
  const drag = useRef<{ pointer: number; x: number; y: number; from: CropChoice }>(null)
  const { side, left, top } = cropSquare(imageWidth, imageHeight, choice)
  const percent = (pixels: number) => `${(pixels / side) * 100}%`

  /** Moves the picture by a part of the frame. Where it has no room it stays. */
  function move(x: number, y: number, from = choice) {
    const rooms = [imageWidth - side, imageHeight - side]
    const [stepX, stepY] = [x, y].map((part, axis) => (rooms[axis]! > 0 ? (part * side * 100) / rooms[axis]! : 0))
    setChoice({
      ...from,
      positionX: clampPosition(from.positionX - stepX!),
      positionY: clampPosition(from.positionY - stepY!),
    })
  }

  function begin(event: PointerEvent<HTMLButtonElement>) {
    if (busy) return
    event.currentTarget.setPointerCapture(event.pointerId)
    drag.current = { pointer: event.pointerId, x: event.clientX, y: event.clientY, from: choice }
  }
  function follow(event: PointerEvent<HTMLButtonElement>) {
    if (drag.current?.pointer !== event.pointerId) return
    const width = Math.max(event.currentTarget.clientWidth, 1)
    const { x, y, from } = drag.current
    move((event.clientX - x) / width, (event.clientY - y) / width, from)
  }
  const end = (event: PointerEvent) => {
    if (drag.current?.pointer === event.pointerId) drag.current = null
  }
  function nudge(event: KeyboardEvent) {
    const [x, y] = arrows[event.key] ?? []
    if (x === undefined || busy) return
    event.preventDefault()
    move(x / 20, y! / 20)
  }

  return (
    <Dialog open onOpenChange={() => busy || onCancel()} historyBack={!busy}>
      <DialogContent hideCloseButton={busy}>
        <DialogHeader icon={<RiridaCrop size={18} />}>
          <DialogTitle>{t('Crop profile picture')}</DialogTitle>
          <DialogDescription>
            {t('Drag the image and adjust the zoom until it fits the square frame.')}
          </DialogDescription>
        </DialogHeader>
        <button
          type="button"
          aria-label={t('Move the photo: drag it, or use the arrow keys')}
          className="crop-frame"
          onPointerDown={begin}
          onPointerMove={follow}
          onPointerUp={end}
          onPointerCancel={end}
          onKeyDown={nudge}
        >
          <img
            src={imageUrl}
            alt=""
            draggable={false}
            style={{ width: percent(imageWidth), left: percent(-left), top: percent(-top) }}
          />
        </button>
        <div className="crop-zoom">
          <RiridaZoomOut size={16} />
          <input
            type="range"
            aria-label={t('Zoom')}
            min={1}
            max={4}
            step={0.01}
            value={choice.zoom}
            disabled={busy}
            onChange={event => setChoice({ ...choice, zoom: event.target.valueAsNumber })}
          />
          <RiridaZoomIn size={16} />
        </div>
        <DialogFooter>
          <Button variant="secondary" disabled={busy} onClick={onCancel}>
            {t('Cancel')}
          </Button>
          <Button busy={busy} onClick={() => onConfirm(choice)}>
            {busy ? t('Preparing...') : t('Use photo')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
