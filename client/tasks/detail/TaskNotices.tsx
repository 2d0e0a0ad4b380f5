import { useUnsentTaskEdits } from '#client/core/tasks/useUnsentTaskEdits.ts'
import { useText } from '#client/tasks/detail/copy.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { RiridaCloud } from '#client/ui/icons/RiridaCloud.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'

/** What somebody has to know before they change the task. */
export function TaskNotices({ capabilityError }: { capabilityError: unknown }) {
  const t = useText()
  const { isLocked } = useTaskDetail()
  const unsent = useUnsentTaskEdits()
  return (
    <>
      {unsent > 0 && (
        <Notice tone="neutral" icon={RiridaCloud}>
          {t('Your changes are kept on this device and sent when the connection returns.')}
        </Notice>
      )}
      {!!capabilityError && !unsent && <Notice>{t('Edit access could not be verified.')}</Notice>}
      {isLocked && (
        <Notice tone="neutral" icon={RiridaLock}>
          {t('This task is closed. Change its status to edit it again.')}
        </Notice>
      )}
    </>
  )
}
