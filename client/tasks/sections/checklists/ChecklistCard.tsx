import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { draftKey } from '#client/core/device/drafts.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { ChecklistRow } from '#client/tasks/sections/checklists/ChecklistRow.tsx'
import { useText } from '#client/tasks/sections/checklists/copy.ts'
import type { Checklists } from '#client/tasks/sections/checklists/useChecklists.ts'
import { NewLines } from '#client/ui/editors/NewLines.tsx'
import { TextInPlace } from '#client/ui/editors/TextInPlace.tsx'
import { useRemovalConfirmation } from '#client/ui/feedback/useRemovalConfirmation.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { Checklist } from '#common/tasks/records.ts'

interface ChecklistCardProps {
  checklist: Checklist
  checklists: Checklists
  hidesDone?: boolean
  /** It is stored with its first item. */
  isNew?: boolean
}

export function ChecklistCard({ checklist, checklists, hidesDone, isNew }: ChecklistCardProps) {
  const t = useText()
  const { task, capabilities } = useTaskDetail()
  const { confirmRemoval } = useRemovalConfirmation()
  const { id, name, items } = checklist
  const done = items.filter(item => item.done).length

  async function remove() {
    if (!items.length || (await confirmRemoval(name))) await checklists.remove(id)
  }
  return (
    <section aria-label={name} className="task-checklist">
      {!isNew && (
        <header>
          <TextInPlace
            label={t('Checklist name')}
            value={name}
            readOnly={!capabilities.canEdit}
            onSave={(text, seen) => checklists.rename(id, text, seen)}
          />
          {items.length > 0 && <span className="task-checklist-count">{t('{0} of {1}', done, items.length)}</span>}
          {capabilities.canEdit && (
            <RiridaIconButton label={t('Remove {0}', name)} onClick={remove} className="task-checklist-tool">
              <RiridaTrash size={16} />
            </RiridaIconButton>
          )}
        </header>
      )}
      <ul>
        {items.map(
          item =>
            !(hidesDone && item.done) && (
              <ChecklistRow
                key={item.id}
                item={item}
                onChange={(patch, seen) => checklists.changeItem(id, item.id, patch, seen)}
              />
            ),
        )}
      </ul>
      {capabilities.canEdit && (
        <NewLines
          label={t('New item')}
          placeholder={t('Add an item')}
          draft={draftKey('checklist', task.id, id)}
          addsOnLeave
          onAdd={texts =>
            checklists.addItems(
              id,
              texts.map(text => ({ id: newClientRequestId('item'), text, done: false })),
            )
          }
        />
      )}
    </section>
  )
}
