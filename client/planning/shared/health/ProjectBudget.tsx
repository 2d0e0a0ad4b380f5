/*
 * Shows the budget of a project and saves changes to it. ProjectBudget loads one record at most
 * and waits for it before it draws the form. BudgetForm keeps what is typed as text and turns it
 * into amounts on saving, when it updates the record it was given or creates the first one. The
 * revision of the record is the key of the form, so a new revision starts the form afresh with the
 * stored values.
 */
import { type SubmitEvent, useState } from 'react'
import { entities } from '#client/core/data/entities.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/planning/shared/health/copy.ts'
import { HealthSection } from '#client/planning/shared/health/HealthSection.tsx'
import type { Project } from '#client/planning/shared/health/project.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaWallet } from '#client/ui/icons/RiridaWallet.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** What a project may cost, and has cost. */
export function ProjectBudget({ project }: { project: Project }) {
  const t = useText()
  const { place, workspaceId } = project
  const { records, isLoading, error, reload } = useRecords(
    'ProjectBudget',
    { query: place, sort: 'created_date', limit: 1 },
    { workspaceId },
  )
  // Undefined when the project has no budget yet, which makes the form empty and its first save a
  // create.
  const budget = records[0]
  return (
    <HealthSection icon={RiridaWallet} title={t('Budget')}>
      {error ? (
        <Notice tone="danger" onRetry={reload}>
          {t('These could not be loaded.')}
        </Notice>
      ) : (
        // Before it is known whether there is one, nobody makes a second.
        !isLoading && <BudgetForm key={budget?.record_revision} budget={budget} project={project} />
      )}
    </HealthSection>
  )
}

/**
 * Text that is no number counts as 0, and so does anything below it: "12.5" gives 12.5, while "",
 * "abc" and "-3" give 0.
 */
const amountOf = (typed: string) => Math.max(0, Number(typed) || 0)

function BudgetForm({ budget, project }: { budget?: RecordOf<'ProjectBudget'>; project: Project }) {
  const t = useText()
  // Read from the record just once, when the form mounts. Later values arrive through the new key,
  // which also drops what was typed but not saved.
  const [form, setForm] = useState({
    allocated: budget?.allocated.toString() ?? '',
    spent: budget?.spent.toString() ?? '',
    currency: budget?.currency ?? 'IRR',
  })
  const [isSaving, setIsSaving] = useState(false)
  const { canEdit, place, workspaceId: workspace_id } = project
  async function save(event: SubmitEvent) {
    // Without this the browser would submit the form itself and load the page again.
    event.preventDefault()
    // The currency is tidied before it is saved: " eur" becomes "EUR", and a blank one "IRR". The
    // place is added for a new record alone, so an update leaves it untouched.
    const amounts = {
      workspace_id,
      allocated: amountOf(form.allocated),
      spent: amountOf(form.spent),
      currency: form.currency.trim().toUpperCase() || 'IRR',
      status: 'active' as const,
    }
    // Marks the button as busy until the attempt has ended, whether it says that the budget is
    // saved or that it could not be.
    setIsSaving(true)
    await attempt(
      () =>
        budget
          ? entities.ProjectBudget.update(budget.id, amounts)
          : entities.ProjectBudget.create({ ...place, ...amounts }),
      { failed: t('Could not save budget'), done: t('Budget saved') },
    )
    setIsSaving(false)
  }
  // Both amounts share this field. It holds the typed text and not a number, so that an emptied
  // field stays empty instead of jumping to 0.
  const amount = (field: 'allocated' | 'spent', label: string) => (
    <FormField label={label} className="min-w-0 flex-1">
      <Input
        type="number"
        inputMode="decimal"
        min={0}
        step="any"
        disabled={!canEdit}
        value={form[field]}
        onChange={({ target }) => setForm({ ...form, [field]: target.value })}
      />
    </FormField>
  )
  return (
    <form onSubmit={event => void save(event)} className="flex flex-wrap items-end gap-md">
      {amount('allocated', t('Allocated'))}
      {amount('spent', t('Spent'))}
      <FormField label={t('Currency')} className="w-[80px]">
        <Input
          dir="ltr"
          maxLength={3}
          disabled={!canEdit}
          value={form.currency}
          onChange={({ target }) => setForm({ ...form, currency: target.value })}
        />
      </FormField>
      {canEdit && (
        <Button variant="secondary" busy={isSaving}>
          {t('Save')}
        </Button>
      )}
    </form>
  )
}
