import { useState } from 'react'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { announceCases } from '#client/support/data.ts'
import { useText } from '#client/support/staff/copy.ts'
import { renameSharedTask } from '#client/support/staff/data.ts'
import { useRunner } from '#client/support/useRunner.ts'
import { TextInPlace } from '#client/ui/editors/TextInPlace.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { SharedTask } from '#common/support/staff/functions.ts'

interface SharedTaskRowProps {
  grantId: string
  task: SharedTask
  canEdit: boolean
  onSaved: (task: SharedTask) => void
}

/** A task of the customer, which staff may call something else if they were allowed to. */
export function SharedTaskRow({ grantId: grant_id, task, canEdit, onSaved }: SharedTaskRowProps) {
  const t = useText()
  const [isContested, setIsContested] = useState(false)
  const { run, error } = useRunner(() => {})
  const rename = (title: string, seen: string) =>
    run(async () => {
      const edit = { grant_id, task_id: task.id, revision: task.revision, seen, title }
      const { status, ...next } = await renameSharedTask({ ...edit, mutation_id: newClientRequestId('support') })
      setIsContested(status === 'CONFLICT')
      onSaved(next)
      announceCases()
    })
  return (
    <li className="border-b border-grid py-xs">
      <TextInPlace label={t('Title')} value={task.title} readOnly={!canEdit} onSave={rename} />
      {isContested && (
        <Notice tone="danger">
          {t('The task changed. Both versions were preserved for the customer to review in Conflict Center.')}
        </Notice>
      )}
      <ErrorNotice error={error} />
    </li>
  )
}
