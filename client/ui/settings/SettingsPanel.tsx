import './SettingsPanel.css'
import type { ComponentProps, ReactNode } from 'react'
import type { PageIcon } from '#client/ui/kit/AppPageHeader.tsx'
import { AppPanel } from '#client/ui/kit/AppPanel.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'

interface SettingsPanelProps extends Omit<ComponentProps<'section'>, 'title'> {
  icon: PageIcon
  title: ReactNode
  description?: ReactNode
  /** What switches the whole area on or off. */
  control?: ReactNode
  bodyClassName?: string
}

/** One area of settings: what it is about on one side, what can be set on the other. */
export function SettingsPanel(props: SettingsPanelProps) {
  const { icon: Icon, title, description, control, className, bodyClassName, children, ...rest } = props
  return (
    <AppPanel className={classNames('settings-panel', className)} {...rest}>
      <header className="settings-panel-head">
        <span aria-hidden>
          <Icon />
        </span>
        <h2>{title}</h2>
        {description && <p>{description}</p>}
        {control && <div>{control}</div>}
      </header>
      <div className={classNames('settings-panel-body', bodyClassName)}>{children}</div>
    </AppPanel>
  )
}
