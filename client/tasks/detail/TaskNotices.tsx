/*
 * Gathers what stands in the way of changing the open task, and offers next to each obstacle the
 * one step that lifts it, if the person may take that step. Trouble with loading or with checking
 * access comes in through the props, while the state of the task comes from `useTaskDetail`, which
 * throws outside an open task. The buttons write through `saveTaskPatch`, and a notice stays until
 * the task in that context has changed.
 */
import { useText } from '#client/tasks/detail/copy.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { RefusedNotice } from '#client/tasks/RefusedNotice.tsx'
import { UnsentNotice } from '#client/tasks/UnsentNotice.tsx'
import ChoiceMenu from '#client/ui/editors/ChoiceMenu.tsx'
import { Slot } from '#client/ui/frame/Slot.tsx'
import { RiridaArchive } from '#client/ui/icons/RiridaArchive.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { StatusPill } from '#client/ui/status/StatusPill.tsx'

interface TaskNoticesProps {
  /**
   * Only whether it is truthy counts. It is held back while `reload` is given, so a partly loaded
   * task shows one warning with a retry and not two.
   */
  capabilityError: unknown
  /** Given if only a part of the task could be read. */
  reload?: () => void
}

/** What somebody has to know before they change the task. */
export function TaskNotices({ capabilityError, reload }: TaskNoticesProps) {
  const t = useText()
  const { task, capabilities, statuses, isLocked, saveTaskPatch } = useTaskDetail()
  // A task can be closed and archived at once. The closed notice therefore also tests
  // `is_archived`: its status cannot change before the task is brought back, so only the archived
  // notice shows. Without the matching capability a notice still explains the state, just without
  // a button.
  return (
    <>
      <UnsentNotice />
      <RefusedNotice draftsOf={capabilities.canEdit ? undefined : task.id} />
      {reload && <Notice onRetry={reload}>{t('Only a part of this task could be loaded.')}</Notice>}
      {!!capabilityError && !reload && <Notice>{t('Edit access could not be verified.')}</Notice>}
      {task.is_archived && (
        <Notice
          tone="neutral"
          icon={RiridaArchive}
          action={
            capabilities.canArchive && (
              <Button variant="secondary" size="sm" onClick={() => saveTaskPatch({ is_archived: false })}>
                {t('Bring back')}
              </Button>
            )
          }
        >
          {t('This task is archived.')}
        </Notice>
      )}
      {isLocked && !task.is_archived && (
        <Notice
          tone="neutral"
          icon={RiridaLock}
          action={
            capabilities.canChangeStatus && (
              <ChoiceMenu
                value={task.status ?? ''}
                options={statuses.map(status => ({ value: status.value ?? '', look: <StatusPill status={status} /> }))}
                onChange={status => saveTaskPatch({ status })}
              >
                <Button variant="secondary" size="sm">
                  {t('Change status')}
                </Button>
              </ChoiceMenu>
            )
          }
        >
          {t('This task is closed. Change its status to edit it again.')}
        </Notice>
      )}
      <Slot name="TaskNotices" with={{}} />
    </>
  )
}
