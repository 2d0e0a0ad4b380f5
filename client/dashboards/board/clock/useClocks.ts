import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { isTimeZone } from '#common/core/text/intlFormatterPool.ts'
import type { SimpleWidgetItem, WidgetClock } from '#common/dashboards/simple/widgets.ts'

/** The clocks of a widget. One that nobody has set shows the person's own time. */
export function useClocks({ clocks = [] }: Pick<SimpleWidgetItem, 'clocks'>): WidgetClock[] {
  const own = useTimeZone()
  const known = clocks.filter(({ zone }) => isTimeZone(zone))
  return known.length ? known : [{ zone: own, face: 'analog' }]
}
