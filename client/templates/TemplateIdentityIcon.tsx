/*
 * Draws the icon of a template on a tinted square, both taken from templateIdentity, so that a
 * template looks the same wherever it is shown.
 */
import '#client/templates/shared/templates.css'
import { templateIdentity } from '#client/templates/templateIdentity.ts'
import { NamedIcon } from '#client/ui/icons/NamedIcon.tsx'
import type { TemplateItem } from '#common/templates/catalogue.ts'

/** By this people know a template again. Its name stands beside it. */
export function TemplateIdentityIcon({ item, size = 44 }: { item: TemplateItem; size?: number }) {
  const { icon, tone } = templateIdentity(item)
  // The glyph takes 55 percent of the square, rounded to whole pixels: 24 in the default 44, and
  // 15 in the 28 of a card. It is hidden from screen readers, so callers have to put the name
  // beside it.
  return (
    <span className={`template-icon rd-tone-${tone}`} style={{ width: size, height: size }} aria-hidden>
      <NamedIcon name={icon} fallback="LayoutTemplate" size={Math.round(size * 0.55)} />
    </span>
  )
}
