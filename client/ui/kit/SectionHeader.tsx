import './SectionHeader.css'
import type { ReactNode } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'

interface SectionHeaderProps {
  eyebrow?: ReactNode
  title: ReactNode
  description?: ReactNode
  action?: ReactNode
  className?: string
}

export function SectionHeader({ eyebrow, title, description, action, className }: SectionHeaderProps) {
  return (
    <div className={classNames('rd-section-header', className)}>
      <div>
        {eyebrow && <small>{eyebrow}</small>}
        <h2>{title}</h2>
        {description && <p>{description}</p>}
      </div>
      {action && <div className="rd-section-header-action">{action}</div>}
    </div>
  )
}
