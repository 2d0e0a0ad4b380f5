import './widgets.css'
import type { ReactNode } from 'react'
import { Link, type LinkProps } from 'react-router'

interface WidgetRowProps extends Omit<LinkProps, 'title'> {
  /** An icon or a picture. */
  mark?: ReactNode
  title: string
  /** That of a sentence, which may begin with a name in other letters. A name goes by its own. */
  titleDir?: 'ltr' | 'rtl'
  /** A time, a day or a number at its end. */
  detail?: ReactNode
  isUnread?: boolean
}

/** A line of a widget that leads to what it names. */
export const WidgetRow = ({ mark, title, titleDir, detail, isUnread, ...link }: WidgetRowProps) => (
  <Link className="widget-row" data-unread={isUnread} {...link}>
    {mark}
    <bdi dir={titleDir}>{title}</bdi>
    {detail && <small>{detail}</small>}
  </Link>
)
