import './RiridaToolbar.css'
import type { ComponentProps } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'

/** What can be done with a list, in one line above it. */
export function RiridaToolbar({ className, ...props }: ComponentProps<'div'>) {
  return <div className={classNames('rd-toolbar', className)} {...props} />
}
