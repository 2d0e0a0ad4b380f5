import '#client/ui/kit/Field.css'
import { Range } from '#client/ui/kit/Range.tsx'
import { useText } from '#client/website/copy.ts'
import type { FeatureScene } from '#common/website/siteContent.ts'

type Focus = FeatureScene['focus']

/** Smaller than this nobody would recognise anything. */
const LEAST = 5

/** Shrinks the part until it lies in the picture. */
function fit([left, top, width, height]: Focus): Focus {
  const [x, y] = [left, top].map(edge => Math.min(edge, 100 - LEAST)) as [number, number]
  return [x, y, Math.min(Math.max(width, LEAST), 100 - x), Math.min(Math.max(height, LEAST), 100 - y)]
}

/** Which part of a screenshot a scene shows, in percent. */
export function FocusField({ value, onChange }: { value: Focus; onChange: (value: Focus) => void }) {
  const t = useText()
  const labels = [t('From the left'), t('From the top'), t('Width'), t('Height')]
  return (
    <fieldset>
      <legend className="rd-label">{t('Part of the screenshot to show')}</legend>
      <div className="grid gap-md md:grid-cols-2">
        {labels.map((label, at) => (
          <div key={label} className="type-caption text-muted">
            {label}
            <Range
              aria-label={label}
              value={value[at]!}
              max={100}
              onChange={percent => onChange(fit(value.with(at, percent) as Focus))}
            />
          </div>
        ))}
      </div>
    </fieldset>
  )
}

/** Shades all of the picture around that part. */
export const FocusFrame = ({ focus: [left, top, width, height] }: { focus: Focus }) => (
  <div
    aria-hidden
    className="absolute border-2 border-primary shadow-[0_0_0_999px_var(--rd-scrim)]"
    style={{ left: `${left}%`, top: `${top}%`, width: `${width}%`, height: `${height}%` }}
  />
)
