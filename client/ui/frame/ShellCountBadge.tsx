import type { ComponentProps } from 'react'
import { NumberChip } from '#client/ui/text/NumberChip.tsx'

/** The number on an app, a tab or a row. Nothing at 0. */
export const ShellCountBadge = (props: ComponentProps<typeof NumberChip>) => (
  <NumberChip size="compact" tone="unread" hideZero {...props} />
)
