import './Skeleton.css'
import type { ComponentProps } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'

/** Takes the place of what is on its way; its class gives it the size. Whoever shows several says once that it waits. */
export function Skeleton({ className, ...props }: ComponentProps<'div'>) {
  return <div aria-hidden className={classNames('rd-skeleton', className)} {...props} />
}
