import './Progress.css'
import type { ComponentProps } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'

/** How much is done, out of 100. */
export function Progress({
  className,
  ...props
}: ComponentProps<'progress'> & { value: number; 'aria-label': string }) {
  return <progress max={100} className={classNames('rd-progress', className)} {...props} />
}
