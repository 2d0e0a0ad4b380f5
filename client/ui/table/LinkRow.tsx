import './LinkRow.css'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { classNames } from '#client/ui/kit/classNames.ts'

interface LinkRowProps {
  to: string
  title: string
  /** What stands before the title. */
  mark?: ReactNode
  /** Says how wide its columns are, and what lies between them. */
  className: string
  /** What is said beside the title. To be pressed itself, it needs a `position`. */
  children?: ReactNode
}

/** One row of a list that leads somewhere as a whole. */
export const LinkRow = ({ to, title, mark, className, children }: LinkRowProps) => (
  <li className={classNames('link-row', className)}>
    {mark}
    {/* A long title loses its end, whatever its language. */}
    <Link to={to} dir="auto" className="ltr:text-left rtl:text-right">
      {title}
    </Link>
    {children}
  </li>
)
