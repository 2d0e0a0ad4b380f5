import { useState } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { ClosedNotice } from '#client/crm/records/shared/ClosedNotice.tsx'
import { openFollowUpTask } from '#client/crm/records/shared/openFollowUpTask.ts'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import type { ConnectedWorkFormProps } from '#client/crm/records/work/ConnectedWorkForm.tsx'
import { useText } from '#client/crm/records/work/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'

const ConnectedWorkForm = lazyPage<ConnectedWorkFormProps>(
  () => import('#client/crm/records/work/ConnectedWorkForm.tsx'),
  'ConnectedWorkForm',
)

/** Makes a task that belongs to a record. If nobody knows whether the last one was made, it asks for that first. */
export function FollowUpTaskButton({ record, canEdit }: RecordSectionProps) {
  const t = useText()
  const { open } = useRequest('CONNECTED_WORK', record.id)
  if (!canEdit && !open) return null
  return (
    <Button variant="ghost" size="sm" onClick={() => openFollowUpTask({ record_id: record.id })}>
      {open ? t('Confirm previous task creation') : t('Create follow-up task')}
    </Button>
  )
}

/** All that can be said of a new task or meeting for a record, in one line until somebody opens it. */
export function NewWork({ record, canEdit }: RecordSectionProps) {
  const t = useText()
  const [isOpen, setIsOpen] = useState(false)
  if (!canEdit && !isOpen) return null
  return (
    <details className="pt-sm" open={isOpen} onToggle={({ currentTarget }) => setIsOpen(currentTarget.open)}>
      <summary className="max-md:flex max-md:min-h-touch max-md:items-center">{t('Create Task and meeting')}</summary>
      {isOpen && (
        <LateContent name="ConnectedWorkForm">
          <ClosedNotice record={record} className="mt-sm" />
          <ConnectedWorkForm record_id={record.id} onMade={() => setIsOpen(false)} />
        </LateContent>
      )}
    </details>
  )
}
