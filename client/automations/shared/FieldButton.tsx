import { useState } from 'react'
import { useText } from '#client/automations/shared/fieldButtonCopy.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaPlay } from '#client/ui/icons/RiridaPlay.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { pressFieldButton } from '#common/automations/runs/functions.ts'

const press = asRequest('AUTOMATION_RUN', callable({ pressFieldButton }).pressFieldButton, ({ task_id, field_id }) => ({
  subject: `${task_id} ${field_id}`,
}))

interface FieldButtonProps {
  name: string
  fieldId: string
  taskId: string
  disabled?: boolean
}

/** A field of a task that holds nothing: it runs an automation on the task. */
export function FieldButton({ name, fieldId, taskId, disabled }: FieldButtonProps) {
  const t = useText()
  const [isBusy, setIsBusy] = useState(false)
  async function run() {
    setIsBusy(true)
    await attempt(() => press({ task_id: taskId, field_id: fieldId }), {
      done: t('“{0}” has begun', name),
      failed: t('Could not run the automation'),
    })
    setIsBusy(false)
  }
  return (
    <Button variant="outline" size="sm" disabled={disabled} busy={isBusy} onClick={() => void run()}>
      <RiridaPlay size={14} />
      <bdi className="truncate">{name}</bdi>
    </Button>
  )
}
