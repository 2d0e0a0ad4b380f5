import type { ReactNode } from 'react'
import { useText } from '#client/automations/trial/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'

interface TrialHeadProps {
  title: string
  /** Missing while everything is as it was. */
  onReset?: () => void
  /** What can be done here. */
  children: ReactNode
}

export function TrialHead({ title, onReset, children }: TrialHeadProps) {
  const t = useText()
  return (
    <>
      <header className="trial-head">
        <h2>{title}</h2>
        {onReset && (
          <Button type="button" variant="ghost" size="sm" onClick={onReset}>
            {t('Reset')}
          </Button>
        )}
      </header>
      <p className="trial-hint">{children}</p>
    </>
  )
}
