/*
 * Shows the current colour on a button whose popover offers a fixed palette and the browser's own
 * colour input. The colour belongs to the parent: both ways report it through onChange, and only
 * the open state is kept here.
 */
import '#client/ui/kit/Field.css'
import { type ReactNode, useState } from 'react'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { ColorSwatch } from '#client/ui/pickers/ColorSwatch.tsx'
import { useText } from '#client/ui/pickers/copy.ts'

/**
 * Each entry is compared with the current colour as plain text, so '#6547D9' in capitals would
 * mark no swatch although it is the same colour as the first one.
 */
const STATUS_COLOR_PALETTE = [
  '#6547d9',
  '#4169d8',
  '#168cf2',
  '#16a6a1',
  '#2eaf7d',
  '#f2ba3f',
  '#f06d18',
  '#ef4d59',
  '#e94c91',
  '#9a4fb8',
  '#b98973',
  '#8a9199',
]

interface ColorPickerProps {
  color: string
  onChange: (color: string) => void
  label: string
  disabled?: boolean
  /** What the colours are for, if that is not a status. */
  colorLabel?: string
  customColorLabel?: string
  /** What has this colour. Without it a dot stands there. */
  children?: ReactNode
}

/** A button in a colour, which opens twelve others and all the rest. */
export function ColorPicker({ color, onChange, label, disabled, children, ...names }: ColorPickerProps) {
  const t = useText()
  const { colorLabel = t('Choose status color'), customColorLabel = t('Custom status color') } = names
  const [isOpen, setIsOpen] = useState(false)
  // Only the swatches go through here. The native input calls onChange directly and leaves the
  // popover open, since React reports each step while somebody drags through the colours, and
  // closing at the first would end the choice.
  function choose(color: string) {
    onChange(color)
    setIsOpen(false)
  }
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger>
        <RiridaIconButton label={label} disabled={disabled}>
          {children ?? <i className="size-[14px] rounded-full" style={{ background: color }} />}
        </RiridaIconButton>
      </PopoverTrigger>
      <PopoverContent aria-label={colorLabel} className="p-md">
        <b className="rd-label">{t('Color')}</b>
        <div className="mt-sm grid grid-cols-6 gap-sm">
          {STATUS_COLOR_PALETTE.map(each => (
            <ColorSwatch key={each} color={each} isChosen={each === color} onChoose={choose} />
          ))}
        </div>
        <label className="mt-md flex items-center justify-between gap-md">
          {t('Custom color')}
          <input
            type="color"
            aria-label={customColorLabel}
            value={color}
            onChange={event => onChange(event.target.value)}
          />
        </label>
      </PopoverContent>
    </Popover>
  )
}
