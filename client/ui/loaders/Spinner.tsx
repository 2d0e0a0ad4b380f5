import './Spinner.css'
import type { ComponentProps } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'
import { useText } from '#client/ui/loaders/copy.ts'

/** Three dots beside a word or in a button: something goes on here. With `aria-hidden` the word says so alone. */
export function Spinner({ className = '', label, ...props }: ComponentProps<'span'> & { label?: string }) {
  const t = useText()
  const isSilent = props['aria-hidden'] === true || props['aria-hidden'] === 'true'
  const own = className.split(/\s+/).filter(name => name !== 'animate-spin')
  return (
    <span
      {...(!isSilent && { role: 'status', 'aria-label': label ?? t('Loading') })}
      className={classNames('ririda-spinner', ...own)}
      {...props}
    >
      <i className="ririda-spinner__dot" />
      <i className="ririda-spinner__dot" />
      <i className="ririda-spinner__dot" />
    </span>
  )
}
