import './TaskLinks.css'
import { useState } from 'react'
import { taskAccess } from '#client/core/services/taskAccess.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { useText } from '#client/tasks/links/copy.ts'
import { linkModes } from '#client/tasks/links/linkModes.ts'
import { useTaskLinks } from '#client/tasks/links/useTaskLinks.ts'
import { TaskSearch } from '#client/tasks/shared/TaskSearch.tsx'
import { focusSearch } from '#client/ui/destination/PickerDialog.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { findRivalLink, LINK_MODES, type LinkMode } from '#common/links/taskLinks.ts'

type Task = RecordOf<'Task'>

/** Links the open task with another one, which people find by a word of its title, by its code or by its address. */
export default function LinkPicker({ onClose }: { onClose: () => void }) {
  const t = useText()
  const { task, showTab } = useTaskDetail()
  const links = useTaskLinks(task)
  const [mode, setMode] = useState<LinkMode>('WAITING_ON')
  const rivalOf = ({ id }: Task) => findRivalLink(links, id, mode)

  function choose(other: Task) {
    if (rivalOf(other)) return
    onClose()
    showTab('action') // where the link shows at once
    void attempt(() => taskAccess.saveRelationship(task, other.id, mode), { failed: t('The tasks were not linked') })
  }
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent className="task-link-picker" onOpenAutoFocus={focusSearch}>
        <DialogHeader>
          <DialogTitle>{t('Link a task')}</DialogTitle>
          <DialogDescription>{t(linkModes[mode].meaning)}</DialogDescription>
        </DialogHeader>
        <SegmentedControl
          ariaLabel={t('Kind of link')}
          value={mode}
          onValueChange={setMode}
          options={LINK_MODES.map(value => ({ value, label: t(linkModes[value].label) }))}
        />
        <TaskSearch
          label={t('Link a task')}
          workspaceId={task.workspace_id}
          leaveOut={[task.id]}
          noteOn={other => rivalOf(other) && t('Already linked')}
          onChoose={choose}
        />
      </DialogContent>
    </Dialog>
  )
}
