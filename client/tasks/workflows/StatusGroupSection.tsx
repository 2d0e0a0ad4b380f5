/*
 * Draws one group of statuses as sortable cards, and puts the form in place of the card being
 * edited or below the cards for a new status. Rows and draft live with the owner and arrive
 * through `editing`, so the sections share one draft and at most one form is meant at a time.
 * Cards report changes through the same object, while drags are handled by the drag context around
 * the sections. The closed group is fixed: it offers no adding, moving or deleting.
 */
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/workflows/copy.ts'
import { StatusForm } from '#client/tasks/workflows/StatusForm.tsx'
import { STATUS_GROUPS, type StatusDraft, type StatusRow } from '#client/tasks/workflows/statusRows.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Count } from '#client/ui/kit/Count.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { SortableCard, SortableCards } from '#client/ui/kit/SortableCards.tsx'
import { ColorPicker } from '#client/ui/pickers/ColorPicker.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'

/**
 * All groups get the same object, so an action in one section can end the form that is open in
 * another.
 */
interface StatusEditing {
  /**
   * Null means that no form is open. A draft without a `value` is a new status, and one with a
   * `value` edits the row that has it.
   */
  draft: StatusDraft | null
  /** Another status has the name of the draft. */
  isTaken: boolean
  /** Takes what was typed before into the rows, and opens another form. */
  openForm: (draft: StatusDraft | null) => void
  /**
   * Passing null throws the typed text away, whereas `openForm(null)` keeps it.
   */
  changeDraft: (draft: StatusDraft | null) => void
  /**
   * The row is found by its `value`, so this has to stay the same while other fields change.
   */
  changeRow: (row: StatusRow) => void
  removeRow: (row: StatusRow) => void
  /** One status at least has to be there. */
  isLast: boolean
}

interface StatusGroupSectionProps {
  group: (typeof STATUS_GROUPS)[number]
  /**
   * Only the rows of this group, in order: a card's index counts within the group and not within
   * the whole list.
   */
  rows: StatusRow[]
  editing: StatusEditing
}

/** One group of statuses: people drag them within it and from one to the other. */
export function StatusGroupSection({ group: { id, label, color }, rows, editing }: StatusGroupSectionProps) {
  const t = useText()
  const name = t(label)
  const { draft, isTaken, openForm, changeDraft } = editing
  // The group has to match too, or each section would show the form for a new status.
  const isAdding = draft?.group === id && draft.value === undefined
  const isClosed = id === 'closed'
  // Saving goes through `openForm(null)`, which takes the draft into the rows before it closes.
  // Cancelling sets the draft to null and leaves the rows as they were.
  const form = draft && (
    <StatusForm
      draft={draft}
      isTaken={isTaken}
      group={name}
      onChange={changeDraft}
      onSave={() => openForm(null)}
      onCancel={() => changeDraft(null)}
    />
  )
  return (
    <section className="workflow-group">
      <h3>
        {name} <Count value={rows.length} />
      </h3>
      <SortableCards id={id} label={t('{0} statuses', name)} isFixed={isClosed}>
        {rows.map((row, at) => (
          <SortableCard
            key={row.value}
            id={row.value}
            index={at}
            label={isClosed ? row.name : t('{0}. Drag to reorder or move to another status group.', row.name)}
            role={isClosed ? undefined : t('sortable status')}
            isEdited={draft?.value === row.value}
          >
            {draft?.value === row.value ? form : <StatusCard row={row} editing={editing} />}
          </SortableCard>
        ))}
        {!rows.length && !isAdding && <p className="workflow-note">{t('Drag a status here or add one.')}</p>}
      </SortableCards>
      {isAdding && form}
      {isClosed && (
        <p className="workflow-note">{t('Edit this status if needed. It always remains last and closes the task.')}</p>
      )}
      {!isClosed && !isAdding && (
        <Button
          type="button"
          variant="ghost"
          size="sm"
          aria-label={t('Add {0} status', name)}
          onClick={() => openForm({ group: id, name: '', color })}
        >
          <RiridaPlus size={14} />
          {t('Add status')}
        </Button>
      )}
    </section>
  )
}

/**
 * A row when it is not being edited. Colour and group change at once through `changeRow`, while
 * the name and icon need the form.
 */
function StatusCard({ row, editing }: { row: StatusRow; editing: StatusEditing }) {
  const t = useText()
  const { language } = useLanguage()
  // The name in the reader's language, which is also what the form starts with when Edit is
  // chosen.
  const name = localizedStatusLabel(row, language)
  const { value, group, color, icon } = row
  // A closed status can go nowhere, and no other can become closed. If there were four groups
  // including the closed one, a status in one of the others would be offered two.
  const groups = STATUS_GROUPS.filter(({ id }) => group !== 'closed' && id !== 'closed' && id !== group)
  return (
    <div className="flex items-center gap-xs">
      <ColorPicker
        color={color}
        label={t('Change {0} color', name)}
        onChange={color => editing.changeRow({ ...row, color })}
      >
        <StatusProgressCircle status={row} size={16} aria-hidden />
      </ColorPicker>
      <span className="grow truncate">
        <bdi className="block truncate">{name}</bdi>
      </span>
      <DropdownMenu>
        <DropdownMenuTrigger>
          <RiridaIconButton label={t('More options for {0}', name)}>
            <RiridaMore size={16} />
          </RiridaIconButton>
        </DropdownMenuTrigger>
        <DropdownMenuContent>
          <DropdownMenuItem onSelect={() => editing.openForm({ value, group, name, color, icon })}>
            {t('Edit')}
          </DropdownMenuItem>
          {/* Arrow keys move a dragged one only within its group. */}
          {groups.map(({ id, label }) => (
            <DropdownMenuItem key={id} onSelect={() => editing.changeRow({ ...row, group: id })}>
              {t('Move to {0}', t(label))}
            </DropdownMenuItem>
          ))}
          <DropdownMenuItem disabled={group === 'closed' || editing.isLast} onSelect={() => editing.removeRow(row)}>
            {t('Delete')}
          </DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
    </div>
  )
}
