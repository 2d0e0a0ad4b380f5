/*
 * Shows the bar of actions for the rules now selected and carries those actions out. The selection
 * lives in the page context: `chosen` is undefined while nobody is selecting, and a set, perhaps
 * an empty one, while somebody is. Pausing, resuming, duplicating and deleting go through `act`,
 * which marks the action as busy, awaits its work, then ends the selection and reloads. Exporting
 * changes no rule, so `save` does its own busy marking and leaves the selection standing.
 */
import { useState } from 'react'
import { useAutomationsPage } from '#client/automations/overview/AutomationsContext.ts'
import { useText } from '#client/automations/overview/copy.ts'
import {
  deleteAutomationRules,
  duplicateAutomationRules,
  exportAutomationRules,
  switchAutomationRules,
} from '#client/automations/overview/data.ts'
import { useRuleSwitch } from '#client/automations/overview/useRuleSwitch.ts'
import { downloadBlob } from '#client/core/files/downloads.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { isCopiedOff } from '#common/automations/model/isCopiedOff.ts'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'

/** What can be done with all chosen rules at once. */
export function ChosenRules({ all }: { all: readonly AutomationRuleItem[] }) {
  const t = useText()
  const { confirm } = useAppDialogs()
  const { chosen, choose, reload } = useAutomationsPage()
  const { switchLabel, confirmSwitch } = useRuleSwitch()
  // Names the action that is running and is blank while none is. The hook stands above the early
  // return because React needs the same hooks in the same order on every render.
  const [busy, setBusy] = useState('')
  if (!chosen) return
  const rule_ids = [...chosen]
  const count = rule_ids.length
  // With nothing chosen and nothing running, all the action buttons are disabled. While one action
  // runs the others are disabled, and the running one shows itself as busy instead.
  const isIdle = !busy && count > 0
  // The calls need ids alone, but the switch labels, the switch confirmation and the notice about
  // copies look at the rules themselves.
  const rules = all.filter(({ id }) => chosen.has(id))

  const updated = t('{0} automation{1} updated.', count, count === 1 ? '' : 's')
  async function act(name: string, work: () => Promise<unknown>, title: string, description = updated) {
    setBusy(name)
    const hasWorked = await attempt(work, { done: { title, description }, failed: t('Could not update automations') })
    setBusy('')
    // After a failure the selection stays and nothing is reloaded, so the same action can be tried
    // again on the same rules.
    if (!hasWorked) return
    choose?.(undefined)
    reload()
  }

  async function remove() {
    // Asked before `act` is entered, so no button turns busy while the question is open.
    const isSure = await confirm({
      tone: 'danger',
      title: t('Delete {0} automation{1}?', count, count === 1 ? '' : 's'),
      description: t('They stop at once, and what still waits in them is cancelled.'),
      confirmLabel: t('Delete'),
      cancelLabel: t('Cancel'),
    })
    if (isSure) await act('delete', () => deleteAutomationRules({ rule_ids }), t('Automations deleted'))
  }

  async function switchAll(is_active: boolean) {
    if (!(await confirmSwitch(rules, is_active))) return
    const done = is_active ? t('Automations resumed') : t('Automations paused')
    await act(is_active ? 'resume' : 'pause', () => switchAutomationRules({ rule_ids, is_active }), done)
  }

  async function save() {
    setBusy('export')
    await attempt(
      async () => {
        // `export` is a reserved word and cannot name a variable, hence the renaming. Within this
        // function `document` hides the browser's global of that name.
        const { export: document } = await exportAutomationRules({ rule_ids, __fresh: true })
        // The first ten characters of the ISO form are year, month and day. They are in UTC, so
        // near midnight the file name can differ from the local day.
        const day = new Date().toISOString().slice(0, 10)
        const content = new Blob([JSON.stringify(document, null, 2)], { type: 'application/json' })
        await downloadBlob(content, `automation-export-${day}.json`)
      },
      { done: t('Automations exported'), failed: t('Could not export automations') },
    )
    setBusy('')
  }

  // One chosen rule for which `isCopiedOff` holds is enough to replace the usual count with the
  // notice about copies.
  const duplicate = () =>
    act(
      'duplicate',
      () => duplicateAutomationRules({ rule_ids }),
      t('Automations duplicated'),
      rules.some(isCopiedOff)
        ? t('Copies that write to customers are off until you switch them on, so that nobody gets anything twice.')
        : updated,
    )

  // The order here is the order of the buttons. The first entry is also what `busy` is compared
  // with, so it must match the name given to `act` or `setBusy`, or the button would not show that
  // its action runs.
  const actions = [
    ['pause', switchLabel(rules, false), () => switchAll(false)],
    ['resume', switchLabel(rules, true), () => switchAll(true)],
    ['duplicate', t('Duplicate'), duplicate],
    ['export', t('Export'), save],
    ['delete', t('Delete'), remove],
  ] as const
  return (
    <section aria-label={t('Selected automations')} className="automation-chosen">
      <strong>{t('{0} selected', count)}</strong>
      <Button variant="link" onClick={() => choose?.(new Set(all.map(({ id }) => id)))}>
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
