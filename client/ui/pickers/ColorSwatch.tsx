/*
 * Draws one colour as a toggle button without state of its own: the parent decides through
 * isChosen whether it is pressed, and a click hands the same colour text back.
 */
import '#client/ui/pickers/swatches.css'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import { useText } from '#client/ui/pickers/copy.ts'

interface ColorSwatchProps {
  color: string
  isChosen: boolean
  onChoose: (color: string) => void
}

export function ColorSwatch({ color, isChosen, onChoose }: ColorSwatchProps) {
  const t = useText()
  return (
    <button
      type="button"
      aria-label={t('Use color {0}', color)}
      aria-pressed={isChosen}
      className="color-swatch border border-grid"
      style={{ background: color }}
      onClick={() => onChoose(color)}
    >
      <CheckGlyph />
    </button>
  )
}
