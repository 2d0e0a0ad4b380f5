import type { ComponentProps } from 'react'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import type { Tone } from '#client/ui/theme/tones.ts'

/** A badge in the colour of what it means. */
export function RiridaBadge({ tone = 'primary', className, ...props }: ComponentProps<'div'> & { tone?: Tone }) {
  return <Badge variant="outline" className={classNames(`rd-tone-${tone}`, className)} {...props} />
}
