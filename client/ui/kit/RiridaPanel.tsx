import './RiridaCard.css'
import type { ComponentProps } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'
import type { Tone } from '#client/ui/theme/tones.ts'

interface RiridaPanelProps extends ComponentProps<'section'> {
  tone?: Tone
  interactive?: boolean
}

export function RiridaPanel({ tone = 'neutral', interactive, className, ...props }: RiridaPanelProps) {
  const look = classNames('rd-os-panel', interactive && 'rd-interactive', className)
  return <section data-tone={tone} className={look} {...props} />
}
