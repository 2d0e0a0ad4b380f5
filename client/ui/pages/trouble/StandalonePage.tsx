import './StandalonePage.css'
import { type ComponentProps, type ReactNode, useEffect, useId, useRef } from 'react'
import { Brand } from '#client/ui/Brand.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'

interface StandalonePageProps extends Omit<ComponentProps<'main'>, 'title'> {
  drawing: ReactNode
  eyebrow?: string
  title: string
  description: string
  /** The way on. */
  children: ReactNode
}

/** Says in place of the whole application why it is not there. */
export function StandalonePage(props: StandalonePageProps) {
  const { drawing, eyebrow, title, description, className, children, ...rest } = props
  const id = useId()
  const heading = useRef<HTMLHeadingElement>(null)
  useEffect(() => heading.current?.focus({ preventScroll: true }), []) // so that a screen reader says what has happened
  return (
    <main aria-labelledby={id} className={classNames('rd-standalone-page', className)} {...rest}>
      <Brand />
      <div>
        {drawing}
        {eyebrow && <p className="rd-standalone-eyebrow">{eyebrow}</p>}
        <h1 ref={heading} id={id} tabIndex={-1}>
          {title}
        </h1>
        <p>{description}</p>
        {children}
      </div>
    </main>
  )
}
