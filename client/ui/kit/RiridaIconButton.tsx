import './RiridaIconButton.css'
import './touch.css'
import type { ComponentProps } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'

interface RiridaIconButtonProps extends ComponentProps<'button'> {
  /** What it does: its name for screen readers, and its tooltip. */
  label: string
}

/** Its child is the icon. */
export function RiridaIconButton({ label, className, ...props }: RiridaIconButtonProps) {
  return (
    <button
      type="button"
      aria-label={label}
      data-tooltip={label}
      className={classNames('rd-icon-button rd-touch', className)}
      {...props}
    />
  )
}
