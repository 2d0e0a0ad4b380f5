import type { ReactNode } from 'react'
import type { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/dashboards/operations/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaPanel } from '#client/ui/kit/RiridaPanel.tsx'

interface OperationCardProps {
  title: string
  add: { label: string; name: string; onClick: () => void }
  /** Where its records come from. */
  list: Pick<ReturnType<typeof useRecords>, 'error' | 'reload'>
  children: ReactNode
}

export function OperationCard({ title, add, list: { error, reload }, children }: OperationCardProps) {
  const t = useText()
  return (
    <RiridaPanel aria-label={title}>
      <header>
        <h3>{title}</h3>
        <Button variant="outline" size="sm" aria-label={add.name} onClick={add.onClick}>
          {add.label}
        </Button>
      </header>
      {error ? <Notice onRetry={reload}>{t('This could not be loaded.')}</Notice> : undefined}
      {children}
    </RiridaPanel>
  )
}
