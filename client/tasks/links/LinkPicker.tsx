import './TaskLinks.css'
import { useState } from 'react'
import { useText } from '#client/tasks/links/copy.ts'
import { linkModes } from '#client/tasks/links/linkModes.ts'
import { focusSearch } from '#client/ui/destination/PickerDialog.tsx'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { TaskSearch } from '#client/ui/pickers/TaskSearch.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { findRivalLink, LINK_MODES, type LinkMode, type TaskLink } from '#common/links/taskLinks.ts'

type Task = RecordOf<'Task'>

interface LinkPickerProps {
  task: Pick<Task, 'id' | 'workspace_id'>
  links: readonly TaskLink[]
  onChoose: (other: Task, mode: LinkMode) => void
  onClose: () => void
}

/** Asks with which other task this one has to do. People find it by a word of its title, by its code or by its address. */
export default function LinkPicker({ task, links, onChoose, onClose }: LinkPickerProps) {
  const t = useText()
  const [mode, setMode] = useState<LinkMode>('WAITING_ON')
  const rivalOf = ({ id }: Task) => findRivalLink(links, id, mode)

  function choose(other: Task) {
    if (rivalOf(other)) return
    onClose()
    onChoose(other, mode)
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
