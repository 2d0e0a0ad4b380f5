import { useState } from 'react'
import { Link } from 'react-router'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { addSubtask } from '#client/tasks/addSubtask.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { RowCell } from '#client/tasks/rows/RowCell.tsx'
import { useText } from '#client/tasks/sections/checklists/copy.ts'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { placeOfSubtasks, useRequiredFields } from '#client/tasks/shared/useRequiredFields.ts'
import { useWhyAlone } from '#client/tasks/shared/useWhyAlone.ts'
import { TextInPlace } from '#client/ui/editors/TextInPlace.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaListTree } from '#client/ui/icons/RiridaListTree.ts'
import { RiridaUserPlus } from '#client/ui/icons/RiridaUserPlus.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { normalizeEmail } from '#common/access/principals.ts'
import type { ChecklistItem } from '#common/tasks/records.ts'
import { resolveStatusValue } from '#common/tasks/statusWorkflow.ts'

const PeopleMenu = lazyPage(() => import('#client/ui/editors/PeopleMenu.tsx'), 'PeopleMenu')

interface ChecklistRowProps {
  item: ChecklistItem
  /** Null takes it away. */
  onChange: (patch: Partial<ChecklistItem> | null, seen?: Partial<ChecklistItem>) => Promise<unknown>
}

export function ChecklistRow({ item, onChange }: ChecklistRowProps) {
  const t = useText()
  const { task, capabilities, statuses } = useTaskDetail()
  const { everybody } = useMemberDirectory()
  const whyAlone = useWhyAlone()
  const { text, done, assignee_email, created_task_id } = item
  const { known: subtask, isLoading, error } = useRecord('Task', created_task_id)
  const isGone = !subtask && !isLoading && !error
  const email = normalizeEmail(assignee_email)
  const [person] = email ? findProfiles(everybody, [email]) : []

  // The same one until the server has it, however often somebody presses.
  const [id, setId] = useState(() => newClientRequestId('subtask'))
  const addAll = useRequiredFields(placeOfSubtasks(task))
  const makeSubtask = () =>
    attempt(
      async () => {
        const assignee_emails = email ? [email] : []
        const status = resolveStatusValue(statuses)
        const [made] = addAll([text], (title, fields) =>
          addSubtask(task, title, { ...fields, id, status, priority: task.priority, assignee_emails }),
        )
        if (!(await made)) return
        await onChange({ created_task_id: id })
        setId(newClientRequestId('subtask'))
      },
      { failed: t('Could not add the subtask') },
    )

  return (
    <li className="task-checklist-item" data-done={done || undefined}>
      <Checkbox
        aria-label={text}
        checked={done}
        disabled={!capabilities.canCheckItems}
        onCheckedChange={done => void onChange({ done })}
      />
      <TextInPlace
        label={t('Text')}
        value={text}
        readOnly={!capabilities.canCheckItems}
        onSave={(text, seen) => onChange({ text }, { text: seen })}
      />
      {created_task_id && !isGone && (
        <Link
          to={taskAddress(created_task_id)}
          aria-label={t('Open subtask')}
          data-tooltip={t('Open subtask')}
          className="rd-icon-button rd-touch"
        >
          <RiridaListTree size={16} />
        </Link>
      )}
      {capabilities.canEdit && (!created_task_id || isGone) && (
        <RiridaIconButton label={t('Make it a subtask')} onClick={makeSubtask} className="task-checklist-tool">
          <RiridaListTree size={16} />
        </RiridaIconButton>
      )}
      {capabilities.canEdit && (
        <RiridaIconButton label={t('Remove {0}', text)} onClick={() => onChange(null)} className="task-checklist-tool">
          <RiridaClose size={16} />
        </RiridaIconButton>
      )}
      <RowCell
        layer={PeopleMenu}
        options={
          capabilities.canEdit
            ? {
                selected: email ? [email] : [],
                whyAlone: whyAlone(task),
                onToggle: (chosen, isChosen) => void onChange({ assignee_email: isChosen ? chosen : null }),
              }
            : null
        }
        aria-label={t('Assignee: {0}', person ? personName(person) : t('Unassigned'))}
        className={person ? 'rd-icon-button rd-touch' : 'rd-icon-button rd-touch task-checklist-tool'}
      >
        {person ? (
          <PersonAvatar profile={person} size={20} title={personName(person)} />
        ) : (
          capabilities.canEdit && <RiridaUserPlus size={16} />
        )}
      </RowCell>
    </li>
  )
}
