/*
 * Loads the workflow of a scope and lets people edit a copy of its statuses until they apply or
 * cancel. `useWorkflow` finds the base, the dialog hands it on, and `StatusEditor` turns it into
 * `rows`, which forms, drags, templates and the mode switch all change. `apply` first takes in the
 * open draft, then settles templates and saves. A failed save either asks for replacements of
 * statuses in use, after which `apply` runs again with targets, or shows an error, with the rows
 * renewed first if others changed them.
 */
import { DragDropContext } from '@hello-pangea/dnd'
import { useMemo, useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { usePersonalWorkflow } from '#client/core/tasks/usePersonalWorkflow.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { ApplyChanges } from '#client/tasks/workflows/ApplyChanges.tsx'
import { useText } from '#client/tasks/workflows/copy.ts'
import { readStatusesInUse, saveStatusScope, StatusesChanged } from '#client/tasks/workflows/saveStatusScope.ts'
import { StatusGroupSection } from '#client/tasks/workflows/StatusGroupSection.tsx'
import { StatusReplacement } from '#client/tasks/workflows/StatusReplacement.tsx'
import {
  applyDraft,
  arrangeRows,
  canInherit,
  findNamesake,
  hasOwnStatuses,
  inheritedStatuses,
  mergeStatusRows,
  moveStatusCard,
  normalizeStatusRows,
  STATUS_GROUPS,
  type StatusDraft,
  statusesInScope,
  statusListSignature,
  type StatusRow,
  type StatusScope,
  type StatusWorkflow,
} from '#client/tasks/workflows/statusRows.ts'
import { TemplateBar } from '#client/tasks/workflows/templates/TemplateBar.tsx'
import { useStatusTemplates } from '#client/tasks/workflows/templates/useStatusTemplates.ts'
import { WorkflowDialog } from '#client/tasks/workflows/WorkflowDialog.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import type { StatusInUse } from '#common/workflows/functions.ts'

interface StatusManagerProps {
  scope: StatusScope
  /** What the space, the folder or the list is called. */
  name: string
  /**
   * Called after saving if exactly one status is new, with the value of that status.
   */
  onAdd?: (status: string) => void
  onClose: () => void
}

/** Edits the statuses of a space, of a folder's lists, of one list, or of the person's own list. */
export default function StatusManager(props: StatusManagerProps) {
  const t = useText()
  const { base, error, reload } = useWorkflow(props.scope)
  // Another revision gives the editor a new key, so it starts afresh with rows from that base
  // instead of keeping state from the old one.
  return (
    <WorkflowDialog title={t('Edit statuses')} {...props} {...{ base, error, reload }}>
      {({ base, begin, cancel }) => (
        <StatusEditor key={base.status_workflow_revision} {...props} base={base} onChanged={begin} onCancel={cancel} />
      )}
    </WorkflowDialog>
  )
}

/**
 * Stands for a personal workflow of which nothing has been saved. It is one constant, so its
 * identity stays the same between renders.
 */
const unchanged: StatusWorkflow = {}

/**
 * Both hooks run at each render, as React requires, and `type` decides whose result counts. The
 * base stays undefined while a personal workflow is loading or has failed, so that `unchanged` is
 * not taken for the answer too early.
 */
function useWorkflow({ type, space_id }: StatusScope) {
  const isPersonal = type === 'personal'
  const space = useRecord('Space', isPersonal ? null : space_id)
  const { workflow, ...own } = usePersonalWorkflow({ isWanted: isPersonal })
  const { error, reload } = isPersonal ? own : space
  const base: StatusWorkflow | undefined = isPersonal
    ? (workflow ?? (own.isLoading || error ? undefined : unchanged))
    : space.record
  return { base, error, reload }
}

interface StatusEditorProps extends StatusManagerProps {
  base: StatusWorkflow
  onCancel: () => void
  onChanged: () => void
}

function StatusEditor({ scope, name, onAdd, onClose, onCancel, onChanged, ...props }: StatusEditorProps) {
  const t = useText()
  // Kept as state because a conflict puts a newer base in its place while the editor stays open.
  const [base, setBase] = useState(props.base)
  // The rows as last saved. They show which statuses are new, and are the common ground when the
  // changes of others are merged.
  const before = useMemo(() => normalizeStatusRows(statusesInScope(base, scope)), [base, scope])
  const [rows, setRows] = useState<StatusRow[]>(before)
  const [isOwn, setIsOwn] = useState(() => hasOwnStatuses(base, scope))
  const [draft, setDraft] = useState<StatusDraft | null>(null)
  const [used, setUsed] = useState<StatusInUse['affected_statuses'] | null>(null)
  const [error, setError] = useState('')
  const [isSaving, setIsSaving] = useState(false)
  const templates = useStatusTemplates(rows, name, scope.type === 'personal', finishEditing)

  // Each edit makes the statuses the scope's own, unless the caller says otherwise, and tells the
  // dialog that something has changed.
  function change(rows: StatusRow[], isOwn = true) {
    setRows(rows)
    setIsOwn(isOwn)
    onChanged()
  }
  const isTaken = !!draft && !!findNamesake(rows, draft)
  // A taken name keeps the present form open. A blank one is dropped, and any other goes into the
  // rows before the next form opens.
  function openForm(next: StatusDraft | null) {
    if (isTaken) return
    if (draft?.name.trim()) change(applyDraft(rows, draft))
    setDraft(next)
  }
  // Custom starts from the rows that show now, so inherited statuses can be adapted. Going back to
  // inherited replaces them, and an open draft is dropped either way.
  function changeMode(mode: string) {
    setDraft(null)
    change(mode === 'own' ? rows : normalizeStatusRows(inheritedStatuses(base, scope)), mode === 'own')
  }

  /** What was typed and not yet confirmed counts too. */
  function finishEditing() {
    // The result is returned because `rows` does not change until the next render, and the caller
    // needs the new ones now.
    const next = applyDraft(rows, draft)
    setRows(next)
    setDraft(null)
    setError('')
    return next
  }
  /** What others have done meanwhile shows beside the person's own changes, before these are applied to it. */
  function lookAgain(own: StatusRow[], latest: StatusWorkflow) {
    // `before` still belongs to the old base here, which the merge needs to tell own changes from
    // theirs. Whoever inherits gets the latest inherited rows instead.
    const theirs = normalizeStatusRows((isOwn ? statusesInScope : inheritedStatuses)(latest, scope))
    setRows(isOwn ? mergeStatusRows(before, own, theirs) : theirs)
    setBase(latest)
    setUsed(null)
  }
  async function apply(targets?: Record<string, string>) {
    if (isTaken) return
    const next = finishEditing()
    // The mode alone is not enough: a draft taken in just now leaves `isOwn` false but changes the
    // rows. The signatures then differ, and the rows are saved as own.
    const inherits = !isOwn && statusListSignature(next) === statusListSignature(inheritedStatuses(base, scope))
    // Templates are settled before anything is saved, and a falsy answer stops here. The second
    // run, with targets, does not ask again.
    if (!inherits && !targets && !(await templates.settle(next))) return
    setIsSaving(true)
    try {
      // Null in place of rows stands for inheriting.
      await saveStatusScope(scope, inherits ? null : next, { base, targets })
      // With a and b before, saving a, b and c reports c, while saving a, b, c and d reports
      // nothing.
      const [added, ...others] = next.filter(({ value }) => !before.some(row => row.value === value))
      if (added && !others.length) onAdd?.(added.value)
      onClose()
    } catch (error) {
      if (error instanceof StatusesChanged) lookAgain(next, error.latest)
      const inUse = readStatusesInUse(error)
      // The first refusal opens the replacement dialog. Once targets were sent, a further one
      // shows as an error, so the question does not start over.
      if (inUse?.length && !targets) setUsed(inUse)
      else setError(localizeUiError(error))
    }
    setIsSaving(false)
  }

  const editing = {
    draft,
    isTaken,
    openForm,
    // Typing counts as a change for the dialog, but closing the form does not.
    changeDraft(draft: StatusDraft | null) {
      setDraft(draft)
      if (draft) onChanged()
    },
    // The rows are arranged again after each change, since a new group can move a status to
    // another place.
    changeRow: (row: StatusRow) => change(arrangeRows(rows.map(each => (each.value === row.value ? row : each)))),
    removeRow: (row: StatusRow) => change(arrangeRows(rows.filter(each => each.value !== row.value))),
    isLast: rows.length === 1,
  }
  return (
    <>
      {canInherit(scope) && (
        <SegmentedControl
          ariaLabel={t('Which statuses')}
          className="mt-md"
          value={isOwn ? 'own' : 'inherit'}
          onValueChange={changeMode}
          options={[
            { value: 'inherit', label: t('Inherited') },
            { value: 'own', label: t('Custom') },
          ]}
        />
      )}
      <TemplateBar
        templates={templates}
        label={t('Status templates')}
        colorsOf={({ items }) => items.map(({ color }) => color)}
        noteOf={({ items }) => (items.length === 1 ? t('1 stage') : t('{0} stages', items.length))}
        onChoose={({ items }) => {
          // The draft may belong to a row that the template replaces, so it goes first.
          setDraft(null)
          change(normalizeStatusRows(items))
        }}
      />
      <DragDropContext
        onDragEnd={({ source, destination }) => destination && change(moveStatusCard(rows, source, destination))}
      >
        {STATUS_GROUPS.map(group => (
          <StatusGroupSection
            key={group.id}
            group={group}
            rows={rows.filter(row => row.group === group.id)}
            editing={editing}
          />
        ))}
      </DragDropContext>
      <ApplyChanges error={!used && error} isSaving={isSaving} apply={() => apply()} cancel={onCancel} />
      {used && (
        <StatusReplacement
          used={used}
          before={before}
          rows={rows}
          error={error}
          isSaving={isSaving}
          onCancel={() => {
            // The error is cleared too, or it would move to the notice above the buttons as soon
            // as `used` is null.
            setUsed(null)
            setError('')
          }}
          onReplace={targets => void apply(targets)}
        />
      )}
    </>
  )
}
