import './DomainStatusPill.css'
import type { ReactNode } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { type StatusDomain, statusPillDescriptor } from '#client/ui/status/statusPillDescriptor.ts'
import { type Status, statusRawValue } from '#common/tasks/statusVocabulary.ts'

interface DomainStatusPillProps {
  /** What is in this state. */
  domain?: StatusDomain
  status: Status
  className?: string
  /** Other words than those of the state. */
  children?: ReactNode
}

/** In which state something is. What goes on right now has a dot that breathes. */
export function DomainStatusPill({ domain = 'task', status, className, children }: DomainStatusPillProps) {
  const { language } = useLanguage()
  const { tone, label } = statusPillDescriptor(domain, status, language)
  const isLive = tone === 'live' || /live|running/i.test(statusRawValue(status))
  return (
    <span className={classNames('rd-status-pill', `rd-tone-${tone}`, isLive && 'is-live', className)}>
      <i aria-hidden />
      {children ?? label}
    </span>
  )
}
