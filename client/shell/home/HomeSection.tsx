/*
 * Gives a home section its frame: a header with fold button, title, note and actions, and the
 * content below. It holds no state; folding and dragging belong to the caller, whose handlers
 * reach the section element through the remaining props.
 */
import type { ComponentProps, ReactNode } from 'react'
import { BadgeNumber } from '#client/ui/kit/Badge.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'

interface HomeSectionProps extends Omit<ComponentProps<'section'>, 'title'> {
  title: string
  /** Beside the title: how many there are, or another short word. */
  note?: ReactNode
  actions?: ReactNode
  /** Folds the section. */
  toggle?: ReactNode
}

/**
 * A note of 0 is still shown, because the check is against undefined.
 */
export function HomeSection({ title, note, actions, toggle, className, children, ...props }: HomeSectionProps) {
  return (
    <section aria-label={title} className={classNames('home-section', className)} {...props}>
      <header>
        {toggle}
        <h2>{title}</h2>
        {note !== undefined && <span>{typeof note === 'number' ? <BadgeNumber>{note}</BadgeNumber> : note}</span>}
        {actions && <div>{actions}</div>}
      </header>
      {children}
    </section>
  )
}
