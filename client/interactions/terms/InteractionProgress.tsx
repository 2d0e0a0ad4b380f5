import { BadgeNumber } from '#client/ui/kit/Badge.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'

interface InteractionProgressProps {
  /** From 1 on. */
  step: number
  steps: readonly string[]
  label: string
}

/** How far somebody has come in a dialog of several steps. */
export function InteractionProgress({ step, steps, label }: InteractionProgressProps) {
  return (
    <ol aria-label={label} className="flex flex-wrap gap-x-lg gap-y-xs type-caption">
      {steps.map((name, at) => {
        const number = at + 1
        const state = number === step ? 'current' : number < step ? 'complete' : 'next'
        return (
          <li
            key={name}
            data-state={state}
            aria-current={state === 'current' ? 'step' : undefined}
            className={classNames('flex items-center gap-xs', state === 'current' ? 'font-medium' : 'text-muted')}
          >
            {state === 'complete' ? (
              <CheckGlyph aria-hidden className="size-[12px]" />
            ) : (
              <BadgeNumber>{number}</BadgeNumber>
            )}
            {name}
          </li>
        )
      })}
    </ol>
  )
}
