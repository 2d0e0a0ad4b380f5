import '#client/account/shared/password/password.css'
import type { ComponentType, ReactNode } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'

export interface InputFrameProps {
  icon?: ComponentType<{ size?: number }>
  className?: string
  /** One input, and then the buttons that belong to it. */
  children: ReactNode
}

/** A picture before the text of an input, and buttons after it. */
export const InputFrame = ({ icon: Icon, className, children }: InputFrameProps) => (
  <span className={classNames('rd-input-frame', className)}>
    {Icon && <Icon size={16} />}
    {children}
  </span>
)
