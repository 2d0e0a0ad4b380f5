import './Button.css'
import './touch.css'
import { Slot } from 'radix-ui'
import type { ComponentProps, MouseEvent } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'

export interface ButtonProps extends ComponentProps<'button'> {
  /** One "default" a view: it is what to do next. */
  variant?: 'default' | 'secondary' | 'outline' | 'ghost' | 'destructive' | 'link'
  size?: 'default' | 'sm' | 'lg' | 'icon'
  /** Its work is going on: the button turns a ring, keeps the focus, and answers no click. */
  busy?: boolean
  /** Gives the look to its one child, such as a link. */
  asChild?: boolean
}

const refuse = (event: MouseEvent) => event.preventDefault()

/** Without a type it submits the form that it stands in. */
export function Button({ variant = 'default', size = 'default', busy, asChild, className, ...props }: ButtonProps) {
  const isSmall = size === 'sm' || variant === 'link'
  const look = classNames(
    'rd-button',
    `rd-button--${variant}`,
    size !== 'default' && `rd-button--${size}`,
    isSmall && 'rd-touch',
    className,
  )
  if (asChild) return <Slot.Root className={look} {...props} />
  if (!busy) return <button className={look} {...props} />
  return (
    <button className={look} {...props} aria-busy aria-disabled onClick={refuse}>
      <i className="rd-busy" />
      {props.children}
    </button>
  )
}
