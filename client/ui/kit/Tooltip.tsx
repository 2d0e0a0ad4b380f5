import { Slot } from 'radix-ui'
import type { ReactNode } from 'react'

/** Says more about its one child, which the pointer and the keyboard can reach. Screen readers say it after the name. */
export function Tooltip({ text, children }: { text: string; children: ReactNode }) {
  return (
    <Slot.Root data-tooltip={text} aria-description={text}>
      {children}
    </Slot.Root>
  )
}
