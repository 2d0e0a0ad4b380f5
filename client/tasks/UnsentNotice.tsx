import { useSyncExternalStore } from 'react'
import { taskEditStore } from '#client/core/tasks/taskEditStore.ts'
import { subscribeToTaskEdits, useUnsentTaskEdits } from '#client/core/tasks/useUnsentTaskEdits.ts'
import { useText } from '#client/tasks/copy.ts'
import { RiridaCloud } from '#client/ui/icons/RiridaCloud.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'

/** Why the server takes nothing now, where no connection helps. */
const refusals = {
  DISK_FULL: 'The server has no room left. Please tell whoever runs it.',
  TOO_MUCH_WRITTEN: 'This is too much for one day. Please go on tomorrow.',
} as const
const codes = Object.keys(refusals) as (keyof typeof refusals)[]

function findRefusal() {
  const waiting = taskEditStore.pending().filter(({ state }) => state === 'PENDING')
  return codes.find(code => waiting.some(({ error_code }) => error_code === code))
}

/** Says so while changes of tasks wait for the connection, or for room on the server. */
export function UnsentNotice() {
  const t = useText()
  const unsent = useUnsentTaskEdits()
  const refusal = useSyncExternalStore(subscribeToTaskEdits, findRefusal)
  if (!unsent) return null
  const onDevice = refusal
    ? t('Your changes are kept on this device meanwhile.')
    : t('Your changes are kept on this device and sent when the connection returns.')
  return (
    <Notice tone={refusal ? 'warning' : 'neutral'} icon={RiridaCloud}>
      {refusal && t(refusals[refusal])}{' '}
      {unsent === 'device'
        ? onDevice
        : t('This task change is waiting to be saved. Keep this page open while we retry.')}
    </Notice>
  )
}
