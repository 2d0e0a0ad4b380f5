import { useState } from 'react'
import type { NewTask } from '#client/tasks/create/useNewTask.ts'
import { TaskProperty } from '#client/tasks/detail/TaskProperty.tsx'
import { useText } from '#client/tasks/links/copy.ts'
import { linkModes } from '#client/tasks/links/linkModes.ts'
import LinkPicker from '#client/tasks/links/LinkPicker.tsx'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

interface NewTaskLinksProps {
  task: NewTask
  onChange: (patch: Partial<NewTask>) => void
}

/** With which tasks a new one has to do. */
export function NewTaskLinks({ task, onChange }: NewTaskLinksProps) {
  const t = useText()
  const [isPicking, setIsPicking] = useState(false)
  const links = task.links ?? []
  return (
    <TaskProperty label={t('Relationships')}>
      <ul className="task-creation-links">
        {links.map(link => {
          const { icon: Icon, label } = linkModes[link.mode]
          return (
            <li key={`${link.mode} ${link.taskId}`}>
              <Icon size={14} aria-hidden />
              {t(label)}
              <bdi className="truncate">{link.title}</bdi>
              <RiridaIconButton
                label={t('Remove the link to {0}', link.title)}
                onClick={() => onChange({ links: links.filter(other => other !== link) })}
              >
                <RiridaClose size={14} />
              </RiridaIconButton>
            </li>
          )
        })}
      </ul>
      <RiridaIconButton label={t('Link a task')} onClick={() => setIsPicking(true)}>
        <RiridaPlus size={14} />
      </RiridaIconButton>
      {isPicking && (
        <LinkPicker
          task={task}
          links={links.map(link => ({ ...link, id: link.taskId }))}
          onChoose={({ id, title }, mode) => onChange({ links: [...links, { taskId: id, mode, title }] })}
          onClose={() => setIsPicking(false)}
        />
      )}
    </TaskProperty>
  )
}
