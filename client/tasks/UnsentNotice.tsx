import { useUnsentTaskEdits } from '#client/core/tasks/useUnsentTaskEdits.ts'
import { useText } from '#client/tasks/copy.ts'
import { RiridaCloud } from '#client/ui/icons/RiridaCloud.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'

/** Says so while changes of tasks wait for the connection. */
export function UnsentNotice() {
  const t = useText()
  const unsent = useUnsentTaskEdits()
  return (
    unsent && (
      <Notice tone="neutral" icon={RiridaCloud}>
        {unsent === 'device'
          ? t('Your changes are kept on this device and sent when the connection returns.')
          : t('This task change is waiting to be saved. Keep this page open while we retry.')}
      </Notice>
    )
  )
}
