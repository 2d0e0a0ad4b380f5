import './EmptyState.css'
import { type ComponentProps, type ReactNode, useId } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaAi } from '#client/ui/icons/RiridaAi.ts'
import type { PageIcon } from '#client/ui/kit/AppPageHeader.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { emptyStateCopy } from '#client/ui/kit/emptyStateCopy.ts'
import { MotionElements } from '#client/ui/motion/MotionElements.tsx'
import { fadeUpVariants } from '#client/ui/motion/presets.ts'

interface EmptyStateProps extends Omit<ComponentProps<typeof MotionElements.div>, 'title'> {
  icon?: PageIcon
  /** Of a module: its own texts then fill in for a missing title and description. */
  emptyKey?: string
  language?: string
  title?: ReactNode
  description?: ReactNode
  action?: ReactNode
  secondaryAction?: ReactNode
}

/** Where a list has nothing yet: that all is well, and what to do next. */
export function EmptyState(props: EmptyStateProps) {
  const {
    icon: Icon = RiridaAi,
    emptyKey,
    language,
    title,
    description,
    action,
    secondaryAction,
    className,
    ...rest
  } = props
  const spoken = useLanguage().language
  const id = useId()
  const copy = emptyKey ? emptyStateCopy(emptyKey, language ?? spoken) : undefined
  const heading = title ?? copy?.title
  const text = description ?? copy?.description
  return (
    <MotionElements.div
      // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- an <output> may not hold a heading
      role="status"
      aria-labelledby={heading ? id : undefined}
      variants={fadeUpVariants}
      initial="hidden"
      animate="show"
      className={classNames('rd-empty-state', className)}
      {...rest}
    >
      <span className="rd-empty-state-icon">
        <Icon aria-hidden />
      </span>
      {heading && <h3 id={id}>{heading}</h3>}
      {text && <p>{text}</p>}
      {(action || secondaryAction) && (
        <div className="rd-empty-actions">
          {action}
          {secondaryAction}
        </div>
      )}
    </MotionElements.div>
  )
}
