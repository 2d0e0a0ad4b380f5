/*
 * Draws the placeholder of an empty page from optional parts, and takes its accessible name from
 * the title.
 */
import './EmptyState.css'
import { type ReactNode, useId } from 'react'
import type { PageIcon } from '#client/ui/kit/AppPageHeader.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'

interface AppEmptyStateProps {
  icon?: PageIcon
  /**
   * Does not replace the icon: if both are given, both are drawn, this one first.
   */
  illustration?: ReactNode
  title?: ReactNode
  description?: ReactNode
  action?: ReactNode
  className?: string
}

/** A whole page that has nothing to show. */
export function AppEmptyState(props: AppEmptyStateProps) {
  const { icon: Icon, illustration, title, description, action, className } = props
  // Ties the section to its heading. Without a title the attribute is left out, since it would
  // point to an element that does not exist.
  const id = useId()
  return (
    <section
      // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- an <output> may not hold a heading
      role="status"
      aria-labelledby={title ? id : undefined}
      className={classNames('rd-app-empty-state', className)}
    >
      {illustration && <div className="rd-app-empty-illustration">{illustration}</div>}
      {Icon && (
        <span className="rd-app-empty-icon">
          <Icon aria-hidden />
        </span>
      )}
      {title && <h2 id={id}>{title}</h2>}
      {description && <p>{description}</p>}
      {action && <div className="rd-app-empty-actions">{action}</div>}
    </section>
  )
}
