import type { ComponentProps } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'

/** "+3" after the first of many, in the digits of the page. */
export function MoreCount({ count, ...props }: { count: number } & ComponentProps<'span'>) {
  const { language } = useLanguage()
  return (
    count > 0 && (
      <span dir="ltr" {...props}>
        +{count.toLocaleString(language)}
      </span>
    )
  )
}
