import './widgets.css'
import type { ReactNode } from 'react'
import { Link, type LinkProps } from 'react-router'

interface WidgetRowProps extends Omit<LinkProps, 'title'> {
  /** An icon or a picture. */
  mark?: ReactNode
  title: string
  /** A time, a day or a number at its end. */
  detail?: ReactNode
  isUnread?: boolean
}

/** A line of a widget that leads to what it names. */
export const WidgetRow = ({ mark, title, detail, isUnread, ...link }: WidgetRowProps) => (
  <Link className="widget-row" data-unread={isUnread} {...link}>
    {mark}
    <bdi>{title}</bdi>
    {detail && <small>{detail}</small>}
  </Link>
)
