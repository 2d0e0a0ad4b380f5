import type { ComponentProps } from 'react'
import { useNumber } from '#client/core/text/useNumber.ts'

/** "+3" after the first of many, in the digits of the page. */
export function MoreCount({ count, ...props }: { count: number } & ComponentProps<'span'>) {
  const number = useNumber()
  return (
    count > 0 && (
      <span dir="ltr" {...props}>
        +{number(count)}
      </span>
    )
  )
}
