import './SettingsDisclosure.css'
import { type ComponentProps, type ReactNode, useEffect, useEffectEvent, useRef } from 'react'
import { RiridaChevronDown } from '#client/ui/icons/RiridaChevronDown.ts'
import type { PageIcon } from '#client/ui/kit/AppPageHeader.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'

interface SettingsDisclosureProps extends Omit<ComponentProps<'details'>, 'title'> {
  icon?: PageIcon
  title: ReactNode
  /** A count or a state, in a word. */
  status?: ReactNode
  /** "section" is always open. */
  presentation?: 'disclosure' | 'section'
  /** Somebody looks at the body now: the moment to load what it shows. */
  onOpen?: () => void
}

/** A part of the settings that opens when it is asked for. */
export function SettingsDisclosure(props: SettingsDisclosureProps) {
  const {
    icon: Icon,
    title,
    status,
    presentation = 'disclosure',
    onOpen,
    onToggle,
    className,
    children,
    ...rest
  } = props
  const isSection = presentation === 'section'
  const open = useEffectEvent(() => onOpen?.())
  useEffect(() => {
    if (isSection) open()
  }, [isSection])
  const startsOpen = useRef(rest.open) // browsers tell of that as if somebody had opened it

  const icon = Icon && (
    <span aria-hidden className="settings-disclosure-icon">
      <Icon />
    </span>
  )
  const state = status !== '' && status != null && <span className="settings-disclosure-status">{status}</span>
  const body = <div className="settings-disclosure-body">{children}</div>
  if (isSection) {
    return (
      <section className={classNames('settings-disclosure settings-disclosure--section', className)}>
        <header className="task-modal-section-heading">
          {icon}
          <h3 className="settings-disclosure-title">{title}</h3>
          {state}
        </header>
        {body}
      </section>
    )
  }
  return (
    <details
      className={classNames('settings-disclosure', className)}
      onToggle={event => {
        onToggle?.(event)
        if (event.currentTarget.open && !startsOpen.current) onOpen?.()
        startsOpen.current = false
      }}
      {...rest}
    >
      <summary>
        {icon}
        <span className="settings-disclosure-title">{title}</span>
        {state}
        <RiridaChevronDown aria-hidden className="settings-disclosure-arrow" />
      </summary>
      {body}
    </details>
  )
}
