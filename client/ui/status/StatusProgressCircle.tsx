import './StatusProgressCircle.css'
import type { CSSProperties } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { NamedIcon } from '#client/ui/icons/NamedIcon.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { useText } from '#client/ui/status/copy.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import { isClosedStatus, isDoneStatus, ownStatusProgress, resolveStatusIcon } from '#common/tasks/statusProgress.ts'
import { type StatusRecord, statusGroupOf } from '#common/tasks/statusVocabulary.ts'

interface StatusProgressCircleProps {
  status: StatusRecord | null | undefined
  /** In pixels. */
  size?: number
  className?: string
  /** Says something else than the status and how far it is. */
  title?: string
  /** Where the name of the status stands beside it. */
  'aria-hidden'?: boolean
}

/** How far a task has come, or the icon that people have chosen for its status. */
export function StatusProgressCircle({ status, size = 14, className, title, ...props }: StatusProgressCircleProps) {
  const t = useText()
  const { language } = useLanguage()
  const isDone = isDoneStatus(status)
  const isClosed = isClosedStatus(status)
  const progress = ownStatusProgress(status) ?? 0
  const name = localizedStatusLabel(status, language) || t('Status')
  const label = title ?? (isDone ? t('{0}: complete', name) : t('{0}: {1}%', name, progress))

  const icon = resolveStatusIcon(status?.icon, isClosed ? 'closed' : isDone ? 'done' : statusGroupOf(status))
  const look = {
    className: classNames('status-ring', isClosed ? 'status-ring--closed' : isDone && 'status-ring--done', className),
    style: { '--status-color': status?.color || 'var(--rd-primary)' } as CSSProperties,
    'aria-label': label,
    'data-tooltip': props['aria-hidden'] ? undefined : label,
    ...props,
  }
  if (icon) return <NamedIcon name={icon} size={size} strokeWidth={1.6} absoluteStrokeWidth {...look} />
  return (
    <svg viewBox="0 0 16 16" width={size} height={size} strokeWidth={1.8} role="img" {...look}>
      <circle cx={8} cy={8} r={7.1} />
      {isDone || isClosed ? (
        <path d="m4.8 8.3 2.2 2.2 4.3-4.8" strokeWidth={1.9} strokeLinecap="round" strokeLinejoin="round" />
      ) : (
        // A line as wide as the face is a slice of it. Most tasks of a long list have none yet.
        progress > 0 && (
          <circle
            cx={8}
            cy={8}
            r={2.4}
            pathLength={100}
            strokeWidth={4.8}
            strokeDasharray={`${progress} 100`}
            transform="rotate(-90 8 8)"
          />
        )
      )}
    </svg>
  )
}
