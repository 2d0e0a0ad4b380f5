import './checklists.css'
import { useState } from 'react'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { ChecklistCard } from '#client/tasks/sections/checklists/ChecklistCard.tsx'
import { useText } from '#client/tasks/sections/checklists/copy.ts'
import { useChecklists } from '#client/tasks/sections/checklists/useChecklists.ts'
import { RiridaEye } from '#client/ui/icons/RiridaEye.ts'
import { RiridaEyeOff } from '#client/ui/icons/RiridaEyeOff.ts'
import { RiridaListPlus } from '#client/ui/icons/RiridaListPlus.ts'
import { Chip } from '#client/ui/kit/Chip.tsx'

/** What is to be done in a task, where each step is too small to be a task of its own. */
export default function TaskChecklists() {
  const t = useText()
  const { capabilities } = useTaskDetail()
  const checklists = useChecklists()
  const [hidesDone, setHidesDone] = useState(false)
  const shown = checklists.checklists
  const isAnyDone = shown.some(({ items }) => items.some(({ done }) => done))
  // The first item makes the first checklist. For two people at once that is the same one.
  const first = { id: 'checklist-1', name: t('Checklist'), items: [] }
  const isNew = !shown.length && capabilities.canEdit
  return (
    <div className="task-checklists">
      {/* One list: whoever types into the first card goes on typing when it is stored. */}
      {(isNew ? [first] : shown).map(checklist => (
        <ChecklistCard
          key={checklist.id}
          checklist={checklist}
          checklists={
            isNew ? { ...checklists, addItems: (_, items) => checklists.add({ ...first, items }) } : checklists
          }
          hidesDone={hidesDone}
          isNew={isNew}
        />
      ))}
      {!shown.length && !capabilities.canEdit && <p>{t('There are no action items.')}</p>}
      {shown.length > 0 && (
        <div className="task-checklists-tools">
          {capabilities.canEdit && (
            <Chip
              onClick={() => checklists.add({ id: newClientRequestId('checklist'), name: t('Checklist'), items: [] })}
            >
              <RiridaListPlus size={16} />
              {t('Add a checklist')}
            </Chip>
          )}
          {isAnyDone && (
            <Chip onClick={() => setHidesDone(!hidesDone)}>
              {hidesDone ? <RiridaEye size={16} /> : <RiridaEyeOff size={16} />}
              {hidesDone ? t('Show completed items') : t('Hide completed items')}
            </Chip>
          )}
        </div>
      )}
    </div>
  )
}
