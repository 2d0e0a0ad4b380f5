import { useState } from 'react'
import { useAutomationsPage } from '#client/automations/overview/AutomationsContext.ts'
import { useText } from '#client/automations/overview/copy.ts'
import {
  deleteAutomationRules,
  duplicateAutomationRules,
  exportAutomationRules,
  switchAutomationRules,
} from '#client/automations/overview/data.ts'
import { downloadBlob } from '#client/core/files/downloads.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'

/** What can be done with all chosen rules at once. */
export function ChosenRules({ all }: { all: readonly string[] }) {
  const t = useText()
  const { confirm } = useAppDialogs()
  const { chosen, choose, reload } = useAutomationsPage()
  const [busy, setBusy] = useState('')
  if (!chosen) return
  const rule_ids = [...chosen]
  const count = rule_ids.length
  const isIdle = !busy && count > 0

  async function act(name: string, work: () => Promise<unknown>, title: string) {
    setBusy(name)
    const description = t('{0} automation{1} updated.', count, count === 1 ? '' : 's')
    const hasWorked = await attempt(work, { done: { title, description }, failed: t('Could not update automations') })
    setBusy('')
    if (!hasWorked) return
    choose?.(undefined)
    reload()
  }

  async function remove() {
    const isSure = await confirm({
      tone: 'danger',
      title: t('Delete {0} automation{1}?', count, count === 1 ? '' : 's'),
      description: t('They stop at once, and what still waits in them is cancelled.'),
      confirmLabel: t('Delete'),
      cancelLabel: t('Cancel'),
    })
    if (isSure) await act('delete', () => deleteAutomationRules({ rule_ids }), t('Automations deleted'))
  }

  async function save() {
    setBusy('export')
    await attempt(
      async () => {
        const { export: document } = await exportAutomationRules({ rule_ids, __fresh: true })
        const day = new Date().toISOString().slice(0, 10)
        const content = new Blob([JSON.stringify(document, null, 2)], { type: 'application/json' })
        await downloadBlob(content, `automation-export-${day}.json`)
      },
      { done: t('Automations exported'), failed: t('Could not export automations') },
    )
    setBusy('')
  }

  const actions = [
    [
      'pause',
      t('Pause'),
      () => act('pause', () => switchAutomationRules({ rule_ids, is_active: false }), t('Automations paused')),
    ],
    [
      'resume',
      t('Resume'),
      () => act('resume', () => switchAutomationRules({ rule_ids, is_active: true }), t('Automations resumed')),
    ],
    [
      'duplicate',
      t('Duplicate'),
      () => act('duplicate', () => duplicateAutomationRules({ rule_ids }), t('Automations duplicated')),
    ],
    ['export', t('Export'), save],
    ['delete', t('Delete'), remove],
  ] as const
  return (
    <section aria-label={t('Selected automations')} className="automation-chosen">
      <strong>{t('{0} selected', count)}</strong>
      <Button variant="link" onClick={() => choose?.(new Set(all))}>
        {t('Select all')}
      </Button>
      <span className="automation-chosen-actions">
        {actions.map(([name, label, does]) => (
          <Button
            key={name}
            size="sm"
            variant={name === 'delete' ? 'destructive' : 'secondary'}
            disabled={!isIdle && busy !== name}
            busy={busy === name}
            onClick={() => void does()}
          >
            {label}
          </Button>
        ))}
      </span>
      <Button size="sm" variant="ghost" onClick={() => choose?.(undefined)}>
        {t('Done')}
      </Button>
    </section>
  )
}
