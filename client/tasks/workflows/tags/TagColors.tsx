import '#client/ui/kit/Field.css'
import { useState } from 'react'
import { useText } from '#client/tasks/workflows/copy.ts'
import { useOwnColors } from '#client/tasks/workflows/tags/useOwnColors.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ColorSwatch } from '#client/ui/pickers/ColorSwatch.tsx'
import { DEFAULT_TAG_COLOR, TAG_COLOR_PALETTE } from '#common/tasks/taskTags.ts'

interface TagColorsProps {
  value: string | null
  onChange: (color: string | null) => void
}

/** The colours for a tag: those of the product, and the person's own. */
export function TagColors({ value, onChange }: TagColorsProps) {
  const t = useText()
  const own = useOwnColors()
  const [mixed, setMixed] = useState('')
  const swatch = (color: string) => (
    <ColorSwatch key={color} color={color} isChosen={color === value} onChoose={onChange} />
  )
  return (
    <>
      <div>
        <b className="rd-label">{t('Preset colors')}</b>
        <div className="mt-xs flex flex-wrap gap-xs">{TAG_COLOR_PALETTE.map(swatch)}</div>
      </div>
      <div>
        <b className="rd-label">{t('My colors')}</b>
        <div className="mt-xs flex flex-wrap gap-xs">{own.colors.map(swatch)}</div>
      </div>
      <label className="flex items-center justify-between gap-md">
        {t('Add a custom color')}
        {/* The browser tells of each colour on the way there: only the last one is kept. */}
        <input
          type="color"
          value={mixed || value || DEFAULT_TAG_COLOR}
          onChange={({ target }) => {
            setMixed(target.value)
            onChange(target.value)
          }}
          onBlur={() => {
            if (mixed) own.add(mixed)
            setMixed('')
          }}
        />
      </label>
      <Button type="button" variant="ghost" size="sm" aria-pressed={value === null} onClick={() => onChange(null)}>
        {t('No color')}
      </Button>
    </>
  )
}
