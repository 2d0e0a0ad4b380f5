import { DragDropContext } from '@hello-pangea/dnd'
import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/workflows/copy.ts'
import { PriorityCard, PriorityForm } from '#client/tasks/workflows/priorities/PriorityCard.tsx'
import { PriorityReplacement } from '#client/tasks/workflows/priorities/PriorityReplacement.tsx'
import {
  applyPriorityDraft,
  newPriority,
  validatePriorityRows,
} from '#client/tasks/workflows/priorities/priorityRows.ts'
import {
  findOwn,
  inheritedPriorities,
  type PriorityScope,
  readPrioritiesInUse,
  savePriorities,
} from '#client/tasks/workflows/priorities/savePriorities.ts'
import { usePriorityTemplates } from '#client/tasks/workflows/priorities/usePriorityTemplates.ts'
import { SortableCard, SortableCards } from '#client/tasks/workflows/SortableCards.tsx'
import { TemplateBar } from '#client/tasks/workflows/templates/TemplateBar.tsx'
import { WorkflowDialog } from '#client/tasks/workflows/WorkflowDialog.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { DialogFooter } from '#client/ui/kit/Dialog.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { describeTaskPriority, priorityFlagsSignature, type TaskPriority } from '#common/tasks/priorities.ts'
import type { PriorityInUse } from '#common/workflows/functions.ts'

interface TaskPriorityManagerProps {
  scope: PriorityScope
  /** What the workspace, the space or the list is called. */
  name: string
  onClose: () => void
}

/** Edits the priorities among which the tasks of a place choose. */
export default function TaskPriorityManager(props: TaskPriorityManagerProps) {
  const t = useText()
  const { records, isLoading, error, reload } = useRecords('PriorityWorkflow', {}, { isWhole: true })
  const base = isLoading || error ? undefined : records
  return (
    <WorkflowDialog title={t('Edit priorities')} {...props} {...{ base, error, reload }}>
      {({ base, begin, cancel }) => (
        <PriorityEditor
          key={base.map(({ record_revision }) => record_revision).join()}
          {...props}
          base={base}
          onChanged={begin}
          onCancel={cancel}
        />
      )}
    </WorkflowDialog>
  )
}

interface PriorityEditorProps extends TaskPriorityManagerProps {
  base: RecordOf<'PriorityWorkflow'>[]
  onCancel: () => void
  onChanged: () => void
}

function PriorityEditor({ scope, name, base, onClose, onCancel, onChanged }: PriorityEditorProps) {
  const t = useText()
  const { language } = useLanguage()
  const inherited = inheritedPriorities(base, scope)
  const own = findOwn(base, scope)?.priorities
  const before = own ?? inherited
  const [rows, setRows] = useState(before)
  const [isOwn, setIsOwn] = useState(!!own)
  const [draft, setDraft] = useState<TaskPriority | null>(null)
  const [added, setAdded] = useState('')
  const [used, setUsed] = useState<PriorityInUse['affected_priorities'] | null>(null)
  const [error, setError] = useState('')
  const [isSaving, setIsSaving] = useState(false)
  const templates = usePriorityTemplates(rows, name)

  function change(rows: readonly TaskPriority[], isOwn = true) {
    setRows(rows)
    setIsOwn(isOwn)
    setError('')
    onChanged()
  }
  const changeRow = (row: TaskPriority) => change(rows.map(each => (each.value === row.value ? row : each)))
  function add() {
    if (!added.trim()) return
    change([...rows, newPriority(added.trim())])
    setAdded('')
  }

  async function apply(replacements?: Record<string, string>) {
    // What was typed and not yet confirmed counts too.
    const edited = applyPriorityDraft(rows, draft, language)
    const next = validatePriorityRows(added.trim() ? [...edited, newPriority(added)] : edited, language)
    if (!next) return setError(t('Enter a unique name for each priority.'))
    setRows(next)
    setDraft(null)
    setAdded('')
    setError('')
    const isLikeAbove = priorityFlagsSignature(next) === priorityFlagsSignature(inherited)
    const inherits = isLikeAbove && (!isOwn || scope.type === 'workspace')
    if (!inherits && !replacements && !(await templates.settle(next))) return
    setIsSaving(true)
    try {
      await savePriorities(scope, inherits ? null : next, { base, replacements })
      onClose()
    } catch (error) {
      const inUse = readPrioritiesInUse(error)
      if (inUse) setUsed(inUse)
      else setError(localizeUiError(error))
    }
    setIsSaving(false)
  }

  return (
    <>
      {scope.type !== 'workspace' && (
        <SegmentedControl
          ariaLabel={t('Which priorities')}
          className="mt-md"
          value={isOwn ? 'own' : 'inherit'}
          onValueChange={mode => change(mode === 'own' ? rows : inherited, mode === 'own')}
          options={[
            { value: 'inherit', label: t('Inherited') },
            { value: 'own', label: t('Custom') },
          ]}
        />
      )}
      <TemplateBar
        templates={templates}
        label={t('Priority templates')}
        colorsOf={({ items }) => items.map(({ color }) => color)}
        onChoose={({ items }) => change(items)}
      />
      <DragDropContext
        onDragEnd={({ source, destination }) => {
          if (!destination) return
          const next = [...rows]
          next.splice(destination.index, 0, ...next.splice(source.index, 1))
          change(next)
        }}
      >
        <SortableCards id="priorities" label={t('Priorities')}>
          {rows.map((row, at) => (
            <SortableCard
              key={row.value}
              id={row.value}
              index={at}
              label={t('{0}. Drag to reorder.', describeTaskPriority(row.value, language, rows).label)}
              role={t('sortable priority')}
              isEdited={draft?.value === row.value}
            >
              {draft?.value === row.value ? (
                <PriorityForm
                  draft={draft}
                  onChange={draft => {
                    setDraft(draft)
                    setError('')
                    onChanged()
                  }}
                  onSave={() => {
                    change(applyPriorityDraft(rows, draft, language))
                    setDraft(null)
                  }}
                  onCancel={() => setDraft(null)}
                />
              ) : (
                <PriorityCard
                  priority={row}
                  onChange={changeRow}
                  onEdit={() => setDraft({ ...row, name: describeTaskPriority(row.value, language, [row]).label })}
                  onDelete={() => change(rows.filter(each => each !== row))}
                />
              )}
            </SortableCard>
          ))}
        </SortableCards>
      </DragDropContext>
      <form
        className="flex gap-sm"
        onSubmit={event => {
          event.preventDefault()
          add()
        }}
      >
        <Input
          aria-label={t('New priority')}
          placeholder={t('Add a priority…')}
          maxLength={80}
          value={added}
          onChange={event => {
            setAdded(event.target.value)
            setError('')
            onChanged()
          }}
        />
        <Button variant="secondary" disabled={!added.trim()}>
          {t('Add')}
        </Button>
      </form>
      {error && !used && (
        <Notice tone="danger" className="mt-md">
          {error}
        </Notice>
      )}
      <DialogFooter>
        <Button variant="outline" disabled={isSaving} onClick={onCancel}>
          {t('Cancel')}
        </Button>
        <Button busy={isSaving} onClick={() => void apply()}>
          {t('Apply changes')}
        </Button>
      </DialogFooter>
      {used && (
        <PriorityReplacement
          used={used}
          before={before}
          rows={rows}
          error={error}
          isSaving={isSaving}
          onCancel={() => {
            setUsed(null)
            setError('')
          }}
          onReplace={replacements => void apply(replacements)}
        />
      )}
    </>
  )
}
