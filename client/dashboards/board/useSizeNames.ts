import { useText } from '#client/dashboards/board/copy.ts'
import type { WidgetSize } from '#common/dashboards/simple/widgets.ts'

export const WIDTHS = ['A third', 'Half', 'Full width'] as const
export const PHONE_WIDTHS = ['Half', 'Full width'] as const
export const HEIGHTS = ['Low', 'Medium', 'High'] as const

/** Says how large a widget is, such as "Half · Medium". */
export function useSizeNames(isPhone: boolean) {
  const t = useText()
  return ({ width, height }: WidgetSize) =>
    `${t((isPhone ? PHONE_WIDTHS : WIDTHS)[width - 1] ?? 'Full width')} · ${t(HEIGHTS[height - 1] ?? 'High')}`
}
