import './AppPageHeader.css'
import type { ComponentProps, ComponentType, ReactNode } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'

/** An icon as a component; the pieces of a page hide it from screen readers, since the words say the same. */
export type PageIcon = ComponentType<{ 'aria-hidden'?: boolean }>

interface AppPageHeaderProps extends Omit<ComponentProps<'section'>, 'title'> {
  icon?: PageIcon
  title?: ReactNode
  /** A small line above the title: where the page belongs. */
  eyebrow?: ReactNode
  description?: ReactNode
  meta?: ReactNode
  accessory?: ReactNode
  actions?: ReactNode
}

export function AppPageHeader(props: AppPageHeaderProps) {
  const { icon: Icon, title, eyebrow, description, meta, accessory, actions, className, children, ...rest } = props
  return (
    <section className={classNames('rd-app-page-header', className)} {...rest}>
      <div className="rd-app-page-header-main">
        {Icon && (
          <span className="rd-app-page-header-icon">
            <Icon aria-hidden />
          </span>
        )}
        <div>
          {eyebrow && <div className="rd-app-page-eyebrow">{eyebrow}</div>}
          {title && <h1>{title}</h1>}
          {description && <p className="rd-app-page-description">{description}</p>}
          {meta && <div className="rd-app-page-meta">{meta}</div>}
        </div>
      </div>
      {accessory}
      {actions && <div className="rd-app-page-actions">{actions}</div>}
      {children}
    </section>
  )
}
