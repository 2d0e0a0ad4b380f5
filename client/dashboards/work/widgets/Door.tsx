import type { ComponentProps, ReactNode } from 'react'
import { Link } from 'react-router'

interface DoorProps extends Pick<ComponentProps<'a'>, 'className' | 'style' | 'aria-label'> {
  /** An address, or what opens over the page. */
  to: string | (() => void)
  'data-late'?: boolean
  'data-tooltip'?: string
  children?: ReactNode
}

/** Leads from a number to what it counts. */
export const Door = ({ to, ...props }: DoorProps) =>
  typeof to === 'string' ? <Link to={to} {...props} /> : <button type="button" onClick={to} {...props} />
