import './RiridaResponsiveTable.css'
import type { ComponentProps } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'

/** Lets a wide table scroll by itself, so that the page never does. */
export function RiridaResponsiveTable({ className, ...props }: ComponentProps<'div'>) {
  return <div className={classNames('rd-responsive-table', className)} {...props} />
}
