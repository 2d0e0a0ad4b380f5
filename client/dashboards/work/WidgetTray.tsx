/*
 * Lists every widget kind with a choice of size and a button that adds it. Sizes picked here are
 * kept by kind until the tray is unmounted; the button hands kind and size to the caller, which
 * creates the widget.
 */
import { useState } from 'react'
import { useText } from '#client/dashboards/work/copy.ts'
import { SizeChoice } from '#client/dashboards/work/SizeChoice.tsx'
import { widgetKinds } from '#client/dashboards/work/widgetKinds.tsx'
import type { DashboardWidgetSize } from '#client/dashboards/work/widgetLayout.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

interface WidgetTrayProps {
  isWide: boolean
  add: (type: string, size: DashboardWidgetSize) => void
}

/** All widgets that somebody can put on their dashboard. */
export function WidgetTray({ isWide, add }: WidgetTrayProps) {
  const t = useText()
  // Holds only the sizes that somebody has changed; a kind without an entry falls back to its own
  // default.
  const [sizes, setSizes] = useState<Record<string, DashboardWidgetSize>>({})
  return (
    <section aria-label={t('Widgets')} className="dash-tray">
      <header>
        <h2>{t('Add a widget')}</h2>
        <small>{t('Choose its size, then add it at the end.')}</small>
      </header>
      <ul>
        {widgetKinds.map(({ id, icon: Icon, size, own, ...kind }) => {
          // For somebody who sees only their own work, title and description both come from the
          // kind's own wording where there is one, never one from each.
          const { title, about } = (!isWide && own) || kind
          // This size applies to the next widget added, not to those already placed. Adding does
          // not reset it, so pressing twice adds two of the same size.
          const chosen = sizes[id] ?? size
          return (
            <li key={id}>
              <h3>
                <Icon size={16} aria-hidden />
                {t(title)}
              </h3>
              <p>{t(about)}</p>
              <div>
                <SizeChoice of={t(title)} value={chosen} onChange={next => setSizes({ ...sizes, [id]: next })} />
                <RiridaIconButton label={t('Add {0}', t(title))} onClick={() => add(id, chosen)}>
                  <RiridaPlus size={16} />
                </RiridaIconButton>
              </div>
            </li>
          )
        })}
      </ul>
    </section>
  )
}
